import { pictures } from '@/common/images'

/** The promotional image, the header and the amounts card of the agent page, and the background of an area. */
export const agencyImages = pictures('20260101', 'shared', ['agent_bg', 'agent_bg_one', 'agent_bg_two', 'agent_bg_three'])
