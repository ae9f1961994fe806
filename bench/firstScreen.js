// Injected into both home pages: records when the first screen is complete, including its pictures.
const texts = ['我的', '会员', '今日好价']

function look() {
  const pictures = [...document.images].filter(picture => {
    const { top, left, width } = picture.getBoundingClientRect()
    return width && top < innerHeight && left >= 0 && left < innerWidth
  })
  const stands = pictures.length > 15 && pictures.every(picture => picture.complete && picture.naturalWidth)
    && texts.every(text => document.body.textContent.includes(text))
  if (stands) window.standsAt = performance.now()
  else requestAnimationFrame(look)
}
document.addEventListener('DOMContentLoaded', look)
