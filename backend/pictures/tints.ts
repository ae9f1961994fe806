import { numberOf, pick } from './paint'

/** The colours of one picture: the thing itself, a second colour on it, the wall behind it. */
export interface Tint { main: string; accent: string; wall: string }

export const tints: readonly Tint[] = [
  { main: '#ef6f59', accent: '#ffc56e', wall: '#fde6dd' },
  { main: '#2f9d93', accent: '#ffb08f', wall: '#dbf0ec' },
  { main: '#5d70d9', accent: '#ffc95c', wall: '#e2e7fb' },
  { main: '#c8996a', accent: '#5f8577', wall: '#f5eadc' },
  { main: '#e4869e', accent: '#8d74d3', wall: '#fbe5ec' },
  { main: '#434b5e', accent: '#ff8c5e', wall: '#e5e9f0' },
  { main: '#7ca578', accent: '#f2a85d', wall: '#e6f0e0' },
  { main: '#489bdb', accent: '#ff9f78', wall: '#deeefa' },
]

export const tintOf = (name: string, variant = 0) => pick(tints, numberOf(name) + variant * 3)
