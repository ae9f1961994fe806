import { expect, it } from 'vitest'
import { drawNamedPicture } from '../../backend/pictures'
import { activityImages, images } from '../../src/common/images'
import { mapImages, marker } from '../../src/routes/map/mapImages'
import { taskImages } from '../../src/routes/task/taskImages'
import { namedPictures, picturesIn, sourceFiles } from './catalogue'

const catalogue = namedPictures()

it('lists pictures under the paths that the client requests', () => {
  const requested = [images, activityImages, mapImages, taskImages, { marker }].flatMap(table => Object.values(table))
  const paths = catalogue.map(({ path }) => path)
  expect(requested.filter(address => !paths.includes(new URL(address, 'https://host').pathname))).toEqual([])
})

it('has a drawing for every picture of every table', () => {
  const faulty = catalogue.filter(({ path }) => /NaN|undefined|\[object/.test(String(drawNamedPicture(path))))
  expect(faulty.map(({ table, name }) => `${table}: ${name}`)).toEqual([])
})

it('covers all requests to the image host: only the picture tables build its URLs', () => {
  const users = sourceFiles().filter(([, source]) => /img_url_service|IMAGE_HOST|\* as \w+ from '.*\/images'/.test(source))
  expect(users.map(([file]) => file)).toEqual(['common/images.ts', 'config/index.ts'])
})

it('reads tables in components and under another name, and refuses computed ones', () => {
  const source = (call: string) => `<script setup lang="ts">import { pictures as table } from '@/common/images'\n${call}</script>`
  expect(picturesIn('a.vue', source("const { b } = table('20260101', 'a', ['b'])")))
    .toEqual([{ name: 'b', table: 'a.vue', path: '/uploads/image/20260101/613a62.png' }])
  for (const call of ["table('20260101', 'a', [`tile_${n}`])", "table('20260101', 'a', names)", "table(day, 'a', ['b'])"]) {
    expect(() => picturesIn('a.vue', source(call)), call).toThrow('string literals only')
  }
})
