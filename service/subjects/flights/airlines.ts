import { route, svgReply } from '../../machinery/routes'

export const airlines = [
  { code: 'MU', name: '东方航空', shortName: '东航', colour: '#2a4b9b' },
  { code: 'CA', name: '中国国际航空', shortName: '国航', colour: '#d8362f' },
  { code: 'CZ', name: '南方航空', shortName: '南航', colour: '#0a93d1' },
  { code: 'HU', name: '海南航空', shortName: '海航', colour: '#e08a12' },
  { code: 'FM', name: '上海航空', shortName: '上航', colour: '#b8336a' },
  { code: 'NV', name: '诺万航空', shortName: '诺万', colour: '#00a383' },
]
export type Airline = typeof airlines[number]

export const airlineOf = (flightNo: string) => airlines.find(({ code }) => flightNo.startsWith(code))!
export const logoOf = ({ code }: Airline) => `/images/airlines/${code}`

/** One made-up tail fin, in each airline's colour. */
route('GET', '/images/airlines/:code', (context) => {
  const airline = airlines.find(({ code }) => code === context.req.param('code'))
  return svgReply(airline && `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">`
    + `<circle cx="16" cy="16" r="16" fill="${airline.colour}"/>`
    + '<path d="M6 22 19 8h5l-3 14z" fill="#fff"/></svg>', { cached: true })
})
