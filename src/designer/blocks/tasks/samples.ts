import { bothLists } from '../../sampleStyles'

export default { MobileCardList: bothLists, TaskCreditCardList: bothLists, TaskSandBoxList: bothLists }
