/*
 * Checks drawPicture through the addresses that the picture builders produce and through malformed
 * ones made by hand. The three tests cover sound output for known pictures, escaping of text
 * carried in an address, and a complete SVG for names that lead nowhere.
 */
import { expect, it } from 'vitest'
import { avatarPicture, bannerPicture, detailPicture, drawPicture, goodsKinds, goodsPicture, iconNames, iconPicture, logoPicture, packPicture, sharedPictureNames, tilePicture } from './index'

/**
 * Encodes words as hex in the address format the first test expects, which lets a test reach names
 * that no builder would produce.
 */
const fileNamed = (words: string) => `/uploads/image/20260101/${Buffer.from(words).toString('hex')}.png`

it('renders every picture with valid numbers and colours', () => {
  const addresses = [
    ...goodsKinds.flatMap(kind => [0, 1, 2].flatMap(n => [goodsPicture(kind, n), detailPicture(kind, n)])),
    ...iconNames.map(name => iconPicture(name)), ...sharedPictureNames.map(name => fileNamed(`shared:${name}`)),
    ...[0, 7, 23].map(avatarPicture), logoPicture(''), packPicture(''), packPicture('会员礼包', 'gift', '雾蓝'), bannerPicture({ title: '' }), tilePicture({ title: '' }),
  ]
  for (const address of addresses) {
    expect(address).toMatch(/^\/uploads\/image\/\d{8}\/[0-9a-f]+\.png$/)
    const drawn = drawPicture(address)
    expect(drawn).toMatch(/^<svg [^>]*width="\d+" height="\d+"/)
    // Catches failed arithmetic and missing table entries, which template strings would otherwise
    // print silently into the SVG.
    expect(drawn).not.toMatch(/NaN|undefined|Infinity|\[object/)
  }
})

it('escapes text taken from the URL', () => {
  const hostile = '<script>alert(1)</script>&"'
  for (const address of [bannerPicture({ title: hostile, subtitle: hostile }), tilePicture({ title: hostile }), logoPicture(hostile), packPicture(hostile, hostile, hostile), iconPicture(hostile)]) {
    expect(drawPicture(address)).not.toMatch(/<script|&"/)
  }
})

it('renders a placeholder for unknown names', () => {
  // Names such as "constructor" and "toString" exist on every plain object, so a lookup that
  // ignores ownership would find a function here.
  for (const address of ['', '/x.png', '/uploads/image/20260101/00ff.png', fileNamed('goods:["constructor",1]'), fileNamed('goods:[null]'), fileNamed('banner:{}'), fileNamed('banner:["a",1,2,3,1e99,-5]'), fileNamed('shared:toString'), fileNamed('icon:["constructor"]'), fileNamed('icon:["tab-constructor"]'), fileNamed('task:cd_banner')]) {
    expect(drawPicture(address), address).toMatch(/^<svg .*<\/svg>$/s)
  }
})
