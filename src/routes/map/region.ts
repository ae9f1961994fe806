/** Region codes begin with those of what lies around them: two characters a province, four a city, six a district. */
export const regionOf = (code: string) => ({ province: code.slice(0, 2), city: code.slice(0, 4), area: code.slice(0, 6) })
export type RegionCodes = ReturnType<typeof regionOf>
