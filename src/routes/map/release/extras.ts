import { askText, askTexts } from '@/kits/forms/askText'
import { plainAccount } from '@/kits/forms/digits'

type Field = 'address' | 'phone' | 'wechat' | 'url_link' | 'url_title'

/** A post's optional fields: the author's contact details and a link. */
export function useExtras(form: Record<Field, string>) {
  async function write(field: Field, title: string, label: string, placeholder: string) {
    form[field] = plainAccount(await askText(placeholder, { title, label, text: form[field] }) ?? form[field])
  }

  async function writeLink() {
    const [link, title] = await askTexts([
      { label: '请输入网址', placeholder: '输入或粘贴http://开头的正确网址', text: form.url_link },
      { label: '请输入标题', placeholder: '如点击下载、点击购买', text: form.url_title },
    ], '添加网址链接') ?? [form.url_link, form.url_title]
    // Without a scheme nobody could open it.
    Object.assign(form, { url_link: !link || /^https?:\/\//i.test(link) ? link : `http://${link}`, url_title: title })
  }

  return [
    { name: '店铺地址', icon: 'location-o', ask: () => write('address', '店铺地址', '使用店铺地址', '请输入店铺地址') },
    { name: '网址链接', icon: 'link-o', ask: writeLink },
    { name: '手机号', icon: 'phone-o', ask: () => write('phone', '手机号', '请填你的手机号', '请输入手机号') },
    { name: '微信号', icon: 'wechat', ask: () => write('wechat', '编辑微信号', '让别人快速添加你的微信号', '输入你的微信号') },
  ]
}
