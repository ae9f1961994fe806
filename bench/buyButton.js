// Injected into both goods lists: records the time from a touch until the buy button is laid out.
const stands = () => [...document.querySelectorAll('button')].some(({ textContent, offsetWidth }) =>
  textContent.trim() === '立即购买' && offsetWidth)

addEventListener('pointerdown', ({ timeStamp }) => {
  if (stands()) return
  const look = () => {
    if (stands()) window.stoodAfter = performance.now() - timeStamp
    else requestAnimationFrame(look)
  }
  look()
}, true)
