// Runs in both lists of goods: notes how long after a touch the buy button is laid out.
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
