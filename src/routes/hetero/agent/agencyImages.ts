import { pictures } from '@/common/images'

/** The publicity picture, the head and the card of amounts on the agent's page, the ground of an area. */
export const agencyImages = pictures('20260101', 'shared', ['agent_bg', 'agent_bg_one', 'agent_bg_two', 'agent_bg_three'])
