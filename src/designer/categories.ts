/** A category chosen by the operator. It can belong to any vertical. */
export interface Category {
  name?: string
  /** Contains the vertical between underscores: "goods_cls_mall_12". */
  link_id?: string
  params?: {
    title_name?: string
    category_image?: string
    category_id?: string | number
    /** For mall categories: 2 points mall, 3 tourism. */
    goods_type?: string | number
  }
}

/** 1 Taobao, 2 JD, 3 Pinduoduo, 4 Vipshop, 5 mall, 6 local shops, 7 points mall or tourism, 8 supply chain; 0 none of them. */
export type CategorySource = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8

/** If a `link_id` contains several marks, the last in this list wins. */
const marks: [mark: string, source: CategorySource][] =
  [['_tb_', 1], ['_jd_', 2], ['_pdd_', 3], ['_wph_', 4], ['_mall_', 5], ['_o2o_', 6], ['_supply_', 8]]

export function categorySource({ link_id = '', params }: Category): CategorySource {
  const source = marks.findLast(([mark]) => String(link_id).includes(mark))?.[1] ?? 0
  return source === 5 && [2, 3].includes(Number(params?.goods_type)) ? 7 : source
}
