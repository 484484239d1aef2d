/*
 * Makes a row for each of five built HTML pages, adding up the gzipped scripts and styles that the
 * page names.
 */
import { entrySize } from '../tools.mjs'

const pages = {
  'Hotel map': 'addressDetail',
  'Face check': 'face_id',
  'Car hailing': 'tc_car',
  'Chat': 'online_service',
  'Agents\' panel': 'online_service_template',
}

export const rows = Object.entries(pages).map(([title, file]) => ({
  name: `${title}: script and style`,
  unit: 'KB',
  goal: file === 'tc_car' ? 90 : 70,
  measure: () => entrySize(`hybrid/html/${file}.html`),
}))
