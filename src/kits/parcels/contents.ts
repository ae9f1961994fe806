/** A category of parcel contents. */
export interface Contents { id: string; name: string }

/** Services send the categories as a map from number to name. */
export const kindsOf = (names: Record<string, string>): Contents[] => Object.entries(names).map(([id, name]) => ({ id, name }))
