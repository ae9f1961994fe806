import { bothLooks } from '../../sampleLists'

export default { MeiTuanList: bothLooks, WikeyunList: bothLooks }
