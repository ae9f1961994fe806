/** The operator's public notices, newest first. */
export const seedNotices = () => ([
  ['春日焕新季开启', '<p>3 月 1 日至 31 日，全场每满 300 元减 50 元，上不封顶。</p>'],
  ['部分地区发货延迟说明', '<p>受天气影响，部分地区的包裹可能晚到 1 至 2 天，我们正在全力配送。</p>'],
  ['积分抵现规则更新', '<p>即日起，带有积分抵现标签的商品，结算时可直接用积分抵扣部分金额。</p>'],
] as const).map(([title, content], index) => ({ id: 3 - index, title, content, created_at: 1772500000 - index * 604_800 }))
