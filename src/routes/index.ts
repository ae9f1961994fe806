import type { Component } from 'vue'
import type { PagePackage } from '@/stack/pages'
import mainPackage from './pages/pages'

/** The main package's route table is bundled; the others are lazy-loaded on the first visit. */
const packages = import.meta.glob<PagePackage>(['./*/pages.ts', '!./pages/pages.ts'], { import: 'default' })

export async function findPage(route: string): Promise<Component | undefined> {
  const slash = route.indexOf('/')
  const folder = route.slice(0, slash)
  const pages = folder === 'pages' ? mainPackage : await packages[`./${folder}/pages.ts`]?.()
  const load = pages?.get(route.slice(slash + 1))
  return (await load?.())?.default
}
