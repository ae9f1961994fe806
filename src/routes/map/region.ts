/** A region code starts with its parents' codes: two characters for the province, four for the city, six for the district. */
export const regionOf = (code: string) => ({ province: code.slice(0, 2), city: code.slice(0, 4), area: code.slice(0, 6) })
export type RegionCodes = ReturnType<typeof regionOf>
