export interface ChartSeries {
  name: string
  /** One value per category. */
  data: readonly (number | string)[]
  /** Defaults to the theme's colour. */
  color?: string
  /** Columns fade to this colour at the top. */
  shade?: string
}

export interface ChartLook {
  /** Column width and the gap within a category in px, and the colour of a touched column. */
  columns?: { width: number; gap: number; touched?: string }
  /** Dash length of the value grid lines; solid by default. */
  dash?: number
  /** If false, the category labels are hidden. */
  axis?: boolean
  padding?: { top?: number; right?: number; bottom?: number; left?: number }
}
