import { post } from '@/api'
import { globalEvents } from '@/common/events'
import { showToast, textOf } from '@/common/feedback'
import type { Loaded } from '@/common/loaded'
import { askForLogin } from '@/common/navigation'
import { isLogin } from '@/common/session'
import type { GoodsLink } from './GoodsActions.vue'

/**
 * A link that toggles the goods as a favourite, for the mall, the points mall and the tourism section. For guests it calls `logIn` instead.
 */
export function favouriteLink<Goods extends { is_collect?: number | string }>(
  goods: Pick<Loaded<Goods>, 'value'> & { id: string }, logIn = askForLogin,
): GoodsLink {
  const kept = Number(goods.value?.is_collect) === 1

  async function toggle() {
    if (!isLogin()) return logIn()
    const reply = await post(kept ? 'postSh_cancelCollect' : 'postSh_userCollect', { good_id: goods.id })
    showToast(textOf(reply))
    if (reply.code === 200) globalEvents.emit('goodsKept', { id: goods.id, kept: !kept })
  }
  return { icon: kept ? 'star' : 'star-o', label: '收藏', lit: kept, open: toggle }
}
