import { computed } from 'vue'

/** Becomes true the first time `isOpen` is, and stays true. For rendering pop-ups lazily: most are never opened. */
export const useOpened = (isOpen: () => boolean) => computed<boolean>(before => before || isOpen())
