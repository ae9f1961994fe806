import { onScopeDispose, shallowReactive } from 'vue'
import { post, settled, type ReplyEnvelope } from '@/api'
import { reasonOf, showToast } from '@/common/feedback'
import { useWriteLock } from '@/common/writeLock'
import { useCodeRest } from '@/kits/forms/codeRest'

const pause = 2100
/** About two minutes. */
const mostChecks = 60
const failure = '提交校验验证码失败'

const isEmpty = (data: unknown) => !data || typeof data === 'object' && !Object.keys(data).length

/**
 * Verifies with one or two SMS codes that the number to be topped up belongs to the user. The second code is sent once a third party has
 * checked the first, which takes a while.
 */
export function useAccountProof(named: () => { gid: string | number; mobile: string }) {
  const rest = useCodeRest(999)
  const lock = useWriteLock()
  let timer: ReturnType<typeof setTimeout> | undefined
  /** Incremented on reset, to ignore responses for a face value that is no longer selected. */
  let round = 0

  const proof = shallowReactive({
    rest,
    lock,
    first: '',
    second: '',
    /** The id of the SMS with the first code. */
    ordersn: '',
    checking: false,
    asksSecond: false,
    send, submit,
    reset() {
      round++
      clearTimeout(timer)
      rest.stop()
      Object.assign(proof, { first: '', second: '', ordersn: '', checking: false, asksSecond: false })
    },
  })
  onScopeDispose(proof.reset)

  const codes = () => ({ ...named(), code: proof.first, sms_order_sn: proof.ordersn })

  function send() {
    const asked = round
    const call = lock.send(() => post<{ ordersn: string } | null>('postPr_sendDx', { op: 'send', ...named() }))
    void call?.then(reply => {
      if (asked !== round) return
      if (reply.code !== 200) return showToast(reasonOf(reply))
      if (isEmpty(reply.data)) return showToast('检测到手机号归属地非本区域，无法充值')
      proof.ordersn = reply.data!.ordersn
      rest.start()
    })
  }

  /** Submits the first code. `asksSecond` becomes true once the second one has been sent. */
  function submit() {
    const asked = round
    const call = lock.send(() => post<{ code: number | string } | null>('postPr_sendDx', { op: 'submit', ...codes() }))
    void call?.then(reply => {
      if (asked !== round) return
      if (reply.code !== 200 || Number(reply.data?.code) !== 1) return fail(reply)
      proof.second = ''
      proof.checking = true
      timer = setTimeout(check, pause, 1)
    })
  }

  async function check(times: number) {
    const asked = round
    const { reply } = await settled(post<{ state?: Code } | null>('postPr_sendDx', { op: 'check', ...codes() }, { warning: false }))
    if (asked !== round) return
    const waits = !reply || reply.code === 200 && (isEmpty(reply.data) || Number(reply.data!.state) === 0)
    if (waits && times < mostChecks) return void (timer = setTimeout(check, pause, times + 1))
    proof.checking = false
    if (reply?.code === 200 && Number(reply.data?.state) === 1) proof.asksSecond = true
    else fail(reply)
  }

  const fail = (reply?: ReplyEnvelope) => showToast(reply && reply.code !== 200 ? reasonOf(reply, failure) : failure)

  return proof
}
