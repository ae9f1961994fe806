/** The chain scheme's flags have no fixed type: any truthy value except "0" counts as set. */
export const isSet = (flag: unknown) => Boolean(flag) && flag !== '0'
