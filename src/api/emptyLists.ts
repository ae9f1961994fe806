import type { EndpointKey } from './endpoints'

/**
 * Backends may send an empty list as null or "". These tables say where a response has a list that can be empty, and the request client
 * puts `[]` there, so that no page has to check.
 */

/** Fields that are lists in every response. `tag`, `image` and `images` are strings in some, so their readers must check. */
const listFields = new Set([
  'activity_awards', 'activity_slides', 'alternatePolicies', 'annual_card', 'avatars', 'chargeTagList', 'child', 'children', 'codes', 'company_list',
  'contribution_user', 'coupons_list', 'current_list', 'cut_info', 'date_list', 'dates', 'detail_images', 'directPolicies', 'evaluate_list',
  'extend_business_name', 'films', 'goodsGalleryUrls', 'goods_exts', 'goods_form', 'goods_list', 'goods_tags', 'grade_control', 'history_per_yj',
  'history_team_yj', 'img_list', 'itemDescUrls', 'itemList', 'list', 'locations', 'merchants', 'messages', 'msg_text', 'newbie_task',
  'next_interests', 'not_use', 'operate_record', 'orderUser', 'orders', 'other_evaluate', 'param_form', 'payType', 'period_list', 'pictures',
  'planActivityInfoList', 'poiList', 'product', 'products', 'rebate_list', 'recharge_package', 'refund_detail', 'reward_list',
  'reward_number', 'roll_content', 'self_rebate', 'ship_info', 'shop_list', 'shopinfo', 'slider_image', 'small_images', 'spec',
  'spec_info', 'spec_param', 'spec_values', 'specifications', 'specs', 'stationInfos', 'statistics', 'storages', 'store_other_picture',
  'subs', 'task_cat_content', 'task_content', 'task_types', 'tasks', 'teams', 'tops', 'use', 'user_list', 'user_roles', 'users',
  'virtual_cards', 'visitor_details_list', 'visitor_list', 'visitor_trend_list',
])

/** Endpoints whose `data` is a list. Paged ones needn't be here: `usePagedList` and `findRow` treat null as no rows. */
const bareLists = new Set<string>([
  'getAd_List', 'getFa_screenWhere', 'getHe_agentList', 'getMer_emailType', 'getMer_getTags', 'getOt_bankType', 'getPr_categoryProduct',
  'getQButton', 'getRec_gasList', 'getRec_products', 'getSea_getGoods', 'getSea_hotClick', 'getSea_newgetRecord', 'getSec_list',
  'getSh_canCoupons', 'getSpe_groupBuyingList', 'getSu_cats', 'getTa_mtCats', 'getTa_sqTaskGetCat', 'getTa_utTaskDefaultTypes',
  'getTk_getChanelss', 'getTo_getList', 'getUs_calendarList', 'postCa_list', 'postEx_checkChannel', 'postEx_messageRemark',
  'postEx_queryDeliverPrice', 'postEx_queryTrance', 'postHe_addonsList', 'postIn_drawProduct', 'postIn_getRecord', 'postIn_pointCategory',
  'postLa_rankList', 'postMa_TaskList', 'postOt_Business', 'postOt_NearBy', 'postOt_preCreate', 'postRec_region', 'postSe_address',
  'postSh_expressCompanyList', 'postSh_personEvaluate', 'postSh_protectReasons', 'postTa_TaskCategory', 'postTK_tipGetLink', 'postTk_getScreen',
  'postTk_goodsCats', 'postTo_getRecord', 'postTo_travelCategory',
] satisfies EndpointKey[])

/** Endpoints whose `data` is `{ list }`, or nothing if the list is empty. */
const wrappedLists = new Set<string>([
  'getCategoryButtonGroupData', 'getDataButtonGroupData', 'getMa_TagsList', 'getPro_feeList', 'getPro_houseList', 'getSh_index',
  'getTK_feedCategory', 'postMa_CategoryList', 'postMa_MapRed', 'postMa_ReceiveUserList', 'postMer_storeCategory', 'postOt_ApplyIndex',
  'postOt_storeCategory', 'postRecTr_products',
] satisfies EndpointKey[])

function fillFields(value: unknown) {
  if (!value || typeof value !== 'object') return
  const record = value as Record<string, unknown>
  for (const name in record) {
    if ((record[name] === null || record[name] === '') && listFields.has(name)) record[name] = []
    else fillFields(record[name])
  }
}

/** Whether a response's `data` says that there is nothing. Some backends write an empty record as `[]`. */
export const isNothing = (data: unknown): boolean => data === null || data === '' || Array.isArray(data) && !data.length

/** Returns the `data` of a successful response with `[]` for each empty list. Mutates `data`. */
export function withEmptyLists(key: string, data: unknown): unknown {
  if (!data && bareLists.has(key)) return []
  if ((!data || isNothing(data)) && wrappedLists.has(key)) return { list: [] }
  fillFields(data)
  return data
}

const isObject = (value: unknown) => typeof value === 'object'

/**
 * Removes the null entries from `data`'s lists of objects, such as a deleted user's like. Mutates `data`. Not for paged lists, whose end is
 * known from the length of a page.
 */
export function withoutGaps<Data>(data: Data): Data {
  if (!data || !isObject(data)) return data
  if (Array.isArray(data) && data.includes(null) && data.every(isObject)) data.splice(0, data.length, ...data.filter(Boolean))
  Object.values(data).forEach(withoutGaps)
  return data
}
