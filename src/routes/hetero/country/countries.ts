/** A country or region with its dial code. */
export interface Country {
  code: number
  /** Its names in simplified and traditional Chinese and in English. */
  zh: string
  tw: string
  en: string
  /** Two-letter region code, or a no-break space if there is none. */
  locale: string
}

const none = '\u00a0'

/* Name, dial code and region code, in display order. */
const table = `
  安哥拉 244 AO, 阿富汗 93 AF, 阿尔巴尼亚 355 AL, 安道尔共和国 376 AD, 安圭拉岛 1264 AI, 安提瓜和巴布达 1268 AG,
  阿根廷 54 AR, 亚美尼亚 374 AM, 澳大利亚 61 AU, 奥地利 43 AT, 阿塞拜疆 994 AZ, 阿拉伯联合酋长国 971 AE,
  巴哈马 1242 BS, 巴林 973 BH, 孟加拉国 880 BD, 巴巴多斯 1246 BB, 白俄罗斯 375 BY, 比利时 32 BE, 伯利兹 501 BZ,
  贝宁 229 BJ, 百慕大群岛 1441 BM, 玻利维亚 591 BO, 博茨瓦纳 267 BW, 巴西 55 BR, 文莱 673 BN, 保加利亚 359 BG,
  布基纳法索 226 BF, 布隆迪 257 BI,
  中国 86 CN, 喀麦隆 237 CM, 加拿大 1 CA, 中非共和国 236 CF, 智利 56 CL, 哥伦比亚 57 CO, 刚果 242 CG,
  库克群岛 682 CK, 哥斯达黎加 506 CR, 古巴 53 CU, 塞浦路斯 357 CY, 捷克 420 CZ, 瑞士 41 CH,
  阿尔及利亚 213 DZ, 丹麦 45 DK, 吉布提 253 DJ, 多米尼加共和国 1809 DO, 德国 49 DE,
  厄瓜多尔 593 EC, 埃及 20 EG, 爱沙尼亚 372 EE, 埃塞俄比亚 251 ET, 西班牙 34 ES,
  斐济 679 FJ, 芬兰 358 FI, 法国 33 FR,
  法属圭亚那 594 GF, 加蓬 241 GA, 冈比亚 220 GM, 格鲁吉亚 995 GE, 加纳 233 GH, 直布罗陀 350 GI, 希腊 30 GR,
  格林纳达 1473 GD, 关岛 1671 GU, 危地马拉 502 GT, 几内亚 224 GN, 圭亚那 592 GY, 英国 44 GB,
  海地 509 HT, 洪都拉斯 504 HN, 匈牙利 36 HU,
  冰岛 354 IS, 印度 91 IN, 印度尼西亚 62 ID, 伊朗 98 IR, 伊拉克 964 IQ, 爱尔兰 353 IE, 以色列 972 IL, 意大利 39 IT,
  牙买加 1876 JM, 日本 81 JP, 约旦 962 JO,
  柬埔寨 855 KH, 哈萨克斯坦 7 KZ, 肯尼亚 254 KE, 韩国 82 KR, 科威特 965 KW, 吉尔吉斯坦 996 KG, 朝鲜 850 KP,
  老挝 856 LA, 拉脱维亚 371 LV, 黎巴嫩 961 LB, 莱索托 266 LS, 利比里亚 231 LR, 利比亚 218 LY, 列支敦士登 423 LI,
  立陶宛 370 LT, 卢森堡 352 LU, 圣卢西亚 1758 LC, 斯里兰卡 94 LK, 圣卢西亚 1758 LC,
  缅甸 95 MM, 马达加斯加 261 MG, 马拉维 265 MW, 马来西亚 60 MY, 马尔代夫 960 MV, 马里 223 ML, 马耳他 356 MT,
  毛里求斯 230 MU, 墨西哥 52 MX, 摩尔多瓦 373 MD, 摩纳哥 377 MC, 蒙古 976 MN, 蒙特塞拉特岛 1664 MS, 摩洛哥 212 MA,
  莫桑比克 258 MZ,
  纳米比亚 264 NA, 瑙鲁 674 NR, 尼泊尔 977 NP, 荷兰 31 NL, 新西兰 64 NZ, 尼加拉瓜 505 NI, 尼日尔 227 NE,
  尼日利亚 234 NG, 挪威 47 NO,
  阿曼 968 OM,
  巴基斯坦 92 PK, 巴拿马 507 PA, 巴布亚新几内亚 675 PG, 巴拉圭 595 PY, 秘鲁 51 PE, 菲律宾 63 PH, 波兰 48 PL,
  法属玻利尼西亚 689 PF, 葡萄牙 351 PT, 波多黎各 1787 PR,
  卡塔尔 974 QA,
  罗马尼亚 40 RO, 俄罗斯 7 RU,
  萨尔瓦多 503 SV, 圣马力诺 378 SM, 圣多美和普林西比 239 ST, 沙特阿拉伯 966 SA, 塞内加尔 221 SN, 塞舌尔 248 SC,
  塞拉利昂 232 SL, 新加坡 65 SG, 斯洛伐克 421 SK, 斯洛文尼亚 386 SI, 所罗门群岛 677 SB, 索马里 252 SO, 苏丹 249 SD,
  苏里南 597 SR, 斯威士兰 268 SZ, 瑞典 46 SE, 叙利亚 963 SY,
  乍得 235 TD, 塔吉克斯坦 992 TJ, 坦桑尼亚 255 TZ, 泰国 66 TH, 多哥 228 TG, 汤加 676 TO, 特立尼达和多巴哥 1868 TT,
  突尼斯 216 TN, 土耳其 90 TR, 土库曼斯坦 993 TM,
  乌干达 256 UG, 乌克兰 380 UA, 美国 1 US, 乌拉圭 598 UY, 乌兹别克斯坦 998 UZ,
  圣文森特岛 1784 VC, 圣文森特 1784 VC, 委内瑞拉 58 VE, 越南 84 VN,
  也门 967 YE, 南斯拉夫 381 YU,
  南非 27 ZA, 津巴布韦 263 ZW, 扎伊尔 243 ZR, 赞比亚 260 ZM,
  阿森松 247, 开曼群岛 1345, 科特迪瓦 225, 马里亚那群岛 1670, 马提尼克 596, 荷属安的列斯 599, 留尼旺 262,
  东萨摩亚(美) 1684, 西萨摩亚 685,
`

const nameIn = (language: string) => {
  const names = new Intl.DisplayNames(language, { type: 'region', fallback: 'none' })
  return (locale: string) => (locale === none ? undefined : names.of(locale))
}

export function listCountries(): Country[] {
  const [inTraditional, inEnglish] = [nameIn('zh-Hant'), nameIn('en')]
  return table.trim().split(/,\s*/).filter(Boolean).map(row => {
    const [zh = '', code, locale = none] = row.split(' ')
    return { zh, code: Number(code), locale, tw: inTraditional(locale) ?? zh, en: inEnglish(locale) ?? zh }
  })
}

export interface CountryGroup {
  key: string
  countries: Country[]
}

const popular = ['CN', 'US', 'RU', 'GB', 'FR', 'DE', 'JP', 'KR', 'CA']

/** Popular countries first, then grouped by the first letter of the region code. */
export function groupCountries(): CountryGroup[] {
  const all = listCountries()
  const letters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ'].map(key => ({
    key, countries: all.filter(({ locale }) => locale.startsWith(key)),
  }))
  return [
    { key: '热门', countries: popular.map(locale => all.find(country => country.locale === locale)!) },
    ...letters.filter(({ countries }) => countries.length),
    { key: '其他', countries: all.filter(({ locale }) => locale === none) },
  ]
}
