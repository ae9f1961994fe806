import { envelopes } from './envelopes'
import { people } from './people'
import { posts } from './posts'
import { earning } from './tasks'
import { territories } from './territories'

export { mapBooks } from './books'

export default [posts, envelopes, people, territories, earning]
