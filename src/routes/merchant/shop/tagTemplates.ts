import { reactive, shallowReactive, type Ref } from 'vue'
import { get } from '@/api'
import { readTemplate, type PageTemplate, type TemplateReply } from '@/designer/template'

/** Names one of the pages that a merchant has laid out. */
export interface StoreTag {
  id: number | string
  tag_name: string
}

/** The pages behind a store's tags, by the tag's place. Each is loaded once, and again after it got lost. */
export function useTagTemplates(spid: string, tags: Readonly<Ref<readonly StoreTag[] | undefined>>) {
  const moduleList = shallowReactive<Record<number, PageTemplate>>({})
  const lostTags = reactive(new Set<number>())
  const asked = new Set<number>()

  function loadTag(index: number) {
    if (moduleList[index] || asked.has(index)) return
    asked.add(index)
    lostTags.delete(index)
    const call = get<TemplateReply>('getMer_getTagTemplate', { spid, tag_id: tags.value![index]!.id })
    void call.then(({ code, data }) => {
      const template = code === 200 && readTemplate(data)
      if (template) moduleList[index] = template
    })
    void call.ended.then(async () => {
      await Promise.resolve() // Lets the reply go first.
      asked.delete(index)
      if (!moduleList[index]) lostTags.add(index)
    })
  }

  return { moduleList, lostTags, loadTag }
}
