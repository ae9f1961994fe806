/** What the group-buy zone takes besides money. */
export const greenPass = '通行证'
