import { platformDefaultConfig } from '@/common/settings'
import { drawPoster, openPicture } from '@/kits/media/poster'

/** Canvas pixels per CSS px. High, because the poster is printed for the counter. */
const density = 3

/** Draws the poster with the shop's payment code, for customers to scan. */
export async function drawPaymentPoster(name: string, codeAddress: string): Promise<string> {
  const logoAddress = platformDefaultConfig()?.platform_project_logo
  const [code, logo] = await Promise.all([
    openPicture(codeAddress), logoAddress ? openPicture(logoAddress).catch(() => undefined) : undefined,
  ])
  return drawPoster(300 * density, 380 * density, context => {
    const box = (colour: string, ...area: [x: number, y: number, width: number, height: number]) => {
      context.fillStyle = colour
      context.fillRect(...area)
    }
    const write = (text: string, y: number, size: number, colour: string) => {
      context.fillStyle = colour
      context.font = `${size}px ${getComputedStyle(document.body).fontFamily}`
      context.fillText(text, 150, y, 284)
    }
    context.scale(density, density)
    context.textAlign = 'center'
    box('#fd7816', 0, 0, 300, 380)
    box('#fff', 0, 0, 300, 50)
    if (name.length > 10) write(name, 32, 16, '#111')
    else write(name, 38, 28, '#111')
    box('#fff', 10, 70, 280, 40)
    write('官方APP/官方小程序/微信/支付宝扫一扫', 95, 14, '#fd7816')
    write('欢迎光临 谢谢惠顾', 360, 20, '#fff')
    box('#fff', 50, 130, 200, 200)
    context.drawImage(code, 60, 140, 180, 180)
    if (!logo) return
    box('#fff', 132, 212, 36, 36)
    context.drawImage(logo, 135, 215, 30, 30)
  })
}
