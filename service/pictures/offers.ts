/** The drawings that the home page's offer cards use too. */
const scenes = import.meta.glob<string>('../../public/static/offers/*.svg', { query: '?raw', import: 'default', eager: true })

/**
 * The texts that the picture kinds below draw on; each kind uses only some of them.
 */
interface Advert {
  /**
   * File name of a drawing in the offers folder, without ".svg". It can differ from the advert's
   * own code: "qyhy" uses "hyhz".
   */
  scene: string
  title: string
  slogan: string
  /**
   * Each takes a row of 150 in a picture 560 high that starts its rows at 100, so there is room
   * for three.
   */
  cases: string[]
}

/**
 * The keys are the codes that end a picture's address, such as "grzby" in "bg_grzby.png".
 */
const adverts: Record<string, Advert> = {
  grzby: { scene: 'zby', title: '周边游', slogan: '周五出发，周日回来', cases: ['莫干山 竹海民宿两日', '千岛湖 环湖骑行三日', '乌镇 水乡慢游两日'] },
  grjty: { scene: 'jty', title: '家庭游', slogan: '老人不累，孩子不闷', cases: ['青岛 赶海亲子四日', '成都 熊猫基地五日', '厦门 海岛度假四日'] },
  grqz: { scene: 'qz', title: '签证', slogan: '材料有人审，进度随时查', cases: ['日本 多次往返', '欧洲 申根旅游', '新加坡 电子签证'] },
  grcjy: { scene: 'cjy', title: '出境游', slogan: '小团慢行，中文陪同', cases: ['新加坡 花园城市五日', '瑞士 湖光雪山八日', '日本 关西赏枫六日'] },
  qytj: { scene: 'tj', title: '团建', slogan: '把同事变成队友', cases: ['安吉 山野露营 60人', '崇明 龙舟挑战 120人', '舟山 海岛徒步 45人'] },
  qynh: { scene: 'nh', title: '年会', slogan: '一年的辛苦，一晚的掌声', cases: ['江畔科技 年度盛典 300人', '云栖设计 颁奖晚宴 80人', '长宁贸易 客户答谢 150人'] },
  qydzy: { scene: 'dzly', title: '定制旅游', slogan: '路线由您来画', cases: ['云南 茶山寻访六日', '敦煌 丝路考察七日', '广州 岭南美食四日'] },
  qyhy: { scene: 'hyhz', title: '会议', slogan: '场地、住宿、接送一次办妥', cases: ['上海 产品发布会 200人', '杭州 季度经营会 40人', '北京 行业论坛 500人'] },
}

/**
 * Rows are 62 apart, so the fourth text stands at 137 + 3 * 62 = 323 of 380; a fifth would just
 * fit at 385 only in a taller picture.
 */
const advantages = ['专属顾问一对一', '报价清楚无附加', '行程随时可调整', '发票合同都齐全']

/**
 * Nests a drawing in the picture by rewriting the text of its opening tag. The drawing must
 * contain exactly width="160" height="120": a replacement that finds nothing leaves the text as it
 * is, and the drawing would keep its own size. A name without a file throws here, since the lookup
 * is taken to succeed.
 */
const scene = ({ scene }: Advert, x: number, y: number, width: number) => scenes[`../../public/static/offers/${scene}.svg`]!
  .replace('<svg ', `<svg x="${x}" y="${y}" `)
  .replace('width="160" height="120"', `width="${width}" height="${width * 0.75}"`)
/**
 * The last argument is a string of further attributes. Without a fill among them, the text takes
 * the dark colour set on the outer svg element.
 */
const text = (x: number, y: number, size: number, content: string, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" ${more}>${content}</text>`
const heading = (content: string) => text(40, 68, 36, content, 'font-weight="600"')
const faint = 'fill="#595f69"'

/** Height and content of each kind of picture; all are 750 wide. */
const pictures: Record<string, (advert: Advert) => [number, ...string[]]> = {
  // At a width of 750 the scene is 562.5 high, so the white panel that starts at 520 covers its
  // lowest strip and the texts stand clear of it.
  bg: advert => [
    660,
    scene(advert, 0, 0, 750),
    '<path d="M0 520h750v140H0Z" fill="#fff"/>',
    text(40, 592, 52, advert.title, 'font-weight="600"'),
    text(40, 638, 28, advert.slogan, faint),
  ],
  intro: ({ title }) => [
    220,
    heading('服务介绍'),
    text(40, 126, 28, '告诉我们人数、日期和预算，', faint),
    text(40, 172, 28, `顾问在一个工作日内给出您的${title}方案。`, faint),
  ],
  // A scene 170 wide is 127.5 high, which leaves a gap of 22.5 between rows. The third row ends at
  // 400 + 127.5 = 527.5.
  case: advert => [
    560,
    heading('精选案例'),
    ...advert.cases.map((name, place) => scene(advert, 40, 100 + place * 150, 170) + text(236, 172 + place * 150, 30, name)),
  ],
  adv: () => [
    380,
    heading('我们的优势'),
    ...advantages.map((name, place) =>
      `<circle cx="54" cy="${126 + place * 62}" r="8" fill="#057bff"/>${text(84, 137 + place * 62, 30, name)}`),
  ],
  info: advert => [562, scene(advert, 0, 0, 750)],
}

/** The travel agency's adverts: "app/home/market/bg_grzby.png" */
export function offerPicture(path: string): string | undefined {
  // Splits the address into kind and code: "bg_grzby.png" gives "bg" and "grzby". An address of
  // another form leaves both empty, and neither table has an empty key, so the result is
  // undefined.
  const [, kind = '', code = ''] = /^app\/home\/market\/([a-z]+)_([a-z]+)\.png$/.exec(path) ?? []
  const advert = adverts[code]
  const draw = pictures[kind]
  if (!advert || !draw) return undefined
  // The first element is the height and the rest is content, so a kind must put its number first.
  const [height, ...parts] = draw(advert)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="${height}" viewBox="0 0 750 ${height}" `
    + `font-family="PingFang SC, Noto Sans CJK SC, sans-serif" fill="#1f2329">`
    + `<path d="M0 0h750v${height}H0Z" fill="#fff"/>${parts.join('')}</svg>`
}
