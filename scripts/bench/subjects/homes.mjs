import { member, visit } from '../tools.mjs'

const homes = {
  'First home': 'pages/index/index',
  'Home 2.0': 'pages/index2.0/index',
  'Home 3.0': 'pages/index3.0/index',
  'Line index': 'pages/product2.0/lineIndex',
}

/** Has points and no unpaid ride, whose reminder would load the library of popups after the home. */
const pointsSaver = '13800000008'

export const rows = Object.entries(homes).map(([name, route]) => ({
  name: `${name}: script and style`,
  unit: 'KB',
  goal: 130,
  measure: async () => (await visit(route, await member({}, pointsSaver))).size,
}))
