import { ask, elsewhere } from './panel'
import { tellPaid } from './payment'

/** Shows an installed app in front of the client. */
export function open(name: string, address: string): Promise<boolean> {
  const pays = name.startsWith('alipay') && address.includes('order=')
  return elsewhere(async () => {
    const paid = await ask<boolean>({
      title: `已打开 ${name}`, text: address, choices: pays ? [['支付成功', true], ['返回应用', false]] : [['返回应用', false]],
    })
    if (paid) await tellPaid(address)
    return true
  })
}
