/** The chain scheme's flags have no fixed type: any truthy value is set, except a 0 that comes as text. */
export const isSet = (flag: unknown) => Boolean(flag) && flag !== '0'
