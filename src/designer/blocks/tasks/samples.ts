import { bothLooks } from '../../sampleLists'

export default { MobileCardList: bothLooks, TaskCreditCardList: bothLooks, TaskSandBoxList: bothLooks }
