import { lists, type Blocks } from '../../block'

const phoneCards = () => import('./MobileCardList.vue')
const creditCards = () => import('./TaskCreditCardList.vue')
const bounties = () => import('./TaskSandBoxList.vue')

export default {
  MobileCardList: { view: phoneCards, hosts: lists, paged: true },
  TaskCreditCardList: { view: creditCards, hosts: lists, paged: true },
  TaskSandBoxList: { view: bounties, hosts: lists, paged: true },
  // The same lists for the tabs of a slide menu, which have no settings of their own.
  MobileCardListTwo: { view: phoneCards, hosts: ['slide'] },
  TaskCreditCardListTwo: { view: creditCards, hosts: ['slide'] },
  TaskSandBoxListTwo: { view: bounties, hosts: ['slide'] },
} satisfies Blocks
