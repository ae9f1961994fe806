import { everywhere, type Block, type Blocks, type Host } from './block'

const groups = import.meta.glob<Blocks>('./blocks/*/index.ts', { eager: true, import: 'default' })
const blocks: Blocks = Object.assign({}, ...Object.values(groups))

/** The block for an element key; undefined if the key is unknown or this host doesn't support it. */
export function blockFor(key: string, host: Host): Block | undefined {
  const block = Object.hasOwn(blocks, key) ? blocks[key] : undefined
  return block && (block.hosts ?? everywhere).includes(host) ? block : undefined
}
