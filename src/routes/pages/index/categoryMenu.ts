import type { PageLink } from '@/common/links'
import type { Category } from '@/designer/categories'
import type { IconRecord } from '@/designer/OperatorIcon.vue'
import { listOf, parseElement, type Numeral } from '@/designer/settings'
import { stripLook, type StripColours, type StripStyle } from '@/designer/slideMenu'

interface Picture { url?: string }

export interface MenuTab {
  name: string
  /** Shown in the tab strip instead of the name. */
  img?: string
  /** Shown above the name in the panel of all tabs. */
  icon?: string
  /** The tab's content: the home page itself, a category, or the template with this id. With none of them, the tab is empty. */
  home?: boolean
  category?: Category
  templateId?: string | number
}

interface MoreControl {
  key?: Numeral
  /** 1 opens the panel of all tabs, anything else follows the link. */
  event?: Numeral
  link?: PageLink
  icon?: IconRecord
  icon_color?: string
}

/**
 * Parses the element that turns the home page into a pager. Its tabs are the home template, further templates, and goods and shop
 * categories.
 */
export function readCategoryMenu(data: string) {
  const { first_config: first, append_config, category_data, content_style, element_style } = parseElement<{
    first_config: { show_type: { title?: string; image?: Picture }; pop_text: string; pop_image: Picture }
    append_config: {
      append_config_arr: { show_type?: { title?: string; pop_text?: string; pop_image?: Picture; image?: Picture; link?: PageLink } }[]
    }
    category_data: { category_ori: Category[]; more_type: MoreControl }
    content_style: StripColours
    element_style: StripStyle
  }>(data)
  const more = category_data?.more_type
  const tabs: MenuTab[] = [
    { name: first?.show_type?.title || first?.pop_text || '', img: first?.show_type?.image?.url, icon: first?.pop_image?.url, home: true },
    ...listOf(append_config?.append_config_arr).map(({ show_type: type = {} }) => ({
      name: type.title || type.pop_text || '', img: type.image?.url, icon: type.pop_image?.url,
      templateId: (type.link?.params as { template_id?: string | number } | null | undefined)?.template_id,
    })),
    ...listOf(category_data?.category_ori).map(category => ({
      name: category.params?.title_name ?? '', icon: category.params?.category_image, category,
    })),
  ]
  return { tabs, more: Number(more?.key) === 1 ? more : undefined, look: stripLook(content_style, element_style, '-8px') }
}
