/**
 * Pairs each item with a key for `v-for` that is unique whatever the backend sends: the item itself, one of its fields or what `by`
 * returns, numbered where it repeats. Equal keys would leave stale elements behind when the list changes.
 *
 *     <ShopRow v-for="[key, shop] in keyed(shops, 'id')" :key :shop />
 */
export function keyed<Item>(
  items: readonly Item[] | null | undefined, by?: keyof Item | ((item: Item) => unknown),
): [key: string, item: Item][] {
  const counts = new Map<string, number>()
  return (items ?? []).map(item => {
    const name = String(typeof by === 'function' ? by(item) : by === undefined ? item : item[by])
    const count = counts.get(name) ?? 0
    counts.set(name, count + 1)
    return [`${count}:${name}`, item]
  })
}
