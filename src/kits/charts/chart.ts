export interface ChartSeries {
  name: string
  /** One for each category. */
  data: readonly (number | string)[]
  /** The theme's, where none is given. */
  color?: string
  /** Columns pass into this colour towards their top. */
  shade?: string
}

export interface ChartLook {
  /** Px of a column and between those of one category, and its colour while it is touched. */
  columns?: { width: number; gap: number; touched?: string }
  /** Length of the dashes of the value lines; whole lines by default. */
  dash?: number
  /** Off: no names of the categories. */
  axis?: boolean
  padding?: { top?: number; right?: number; bottom?: number; left?: number }
}
