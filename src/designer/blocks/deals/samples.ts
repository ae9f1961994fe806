import { bothLists } from '../../sampleStyles'

export default { MeiTuanList: bothLists, WikeyunList: bothLists }
