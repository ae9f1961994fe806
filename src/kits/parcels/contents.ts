/** A kind of goods that couriers carry. */
export interface Contents { id: string; name: string }

/** Services name their kinds by number. */
export const kindsOf = (names: Record<string, string>): Contents[] => Object.entries(names).map(([id, name]) => ({ id, name }))
