import { adverts } from './adverts'
import { agency } from './agency'
import { dividends } from './dividends'
import { report } from './report'

export { advertBooks } from './adverts'
export { agencyBooks } from './agency'
export { dividendBooks } from './dividends'

export default [agency, dividends, report, adverts]
