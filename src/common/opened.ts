import { computed } from 'vue'

/** Whether something has been open yet. Most of what a page can open never is, and needn't be built. */
export const useOpened = (isOpen: () => boolean) => computed<boolean>(before => before || isOpen())
