/** Stands in for Vant's PickerGroup, of which its Picker needs only this key: see `resolve.alias` in vite.config.ts. */
export const PICKER_GROUP_KEY = Symbol('picker-group')
