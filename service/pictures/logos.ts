/**
 * Builds the logos as SVG from pieces that know their own size. `arrange` and `scale` turn pieces
 * into a new piece, so signs, words and rules can be nested freely, and `logoPicture` wraps the
 * finished one for a path. The logos are made while the module loads, so `letters` and the helpers
 * must stand above them.
 */
interface Piece {
  width: number
  height: number
  svg: string
}

/** Pieces beside or below each other, centred on one line. */
function arrange(along: 'width' | 'height', space: number, pieces: Piece[]): Piece {
  const across = along === 'width' ? 'height' : 'width'
  const breadth = Math.max(...pieces.map(piece => piece[across]))
  // Lets the first piece start at 0: with a space of 14, widths of 44 and 20 start at 0 and 58,
  // and `end` finishes at 78.
  let end = -space
  const placed = pieces.map((piece) => {
    const start = end + space
    end = start + piece[along]
    const side = (breadth - piece[across]) / 2
    return `<g transform="translate(${along === 'width' ? `${start} ${side}` : `${side} ${start}`})">${piece.svg}</g>`
  })
  // The type checker cannot follow the computed names, hence the cast.
  return { [along]: end, [across]: breadth, svg: placed.join('') } as unknown as Piece
}

/**
 * The size grows with the drawing, so that `arrange` can go on reckoning with it.
 */
const scale = (factor: number, { width, height, svg }: Piece): Piece => ({
  width: width * factor,
  height: height * factor,
  svg: `<g transform="scale(${factor})">${svg}</g>`,
})

/** Capital letters of one stroke, 24 high: width and path. */
const letters: Record<string, [number, string]> = {
  A: [20, 'M0 24 10 0 20 24M4 15.500H16'],
  D: [19, 'M0 0V24H7A12 12 0 0 0 7 0Z'],
  E: [14, 'M14 0H0V24H14M0 12H11'],
  L: [13, 'M0 0V24H13'],
  N: [17, 'M0 24V0L17 24V0'],
  O: [24, 'M12 0A12 12 0 1 1 12 24 12 12 0 1 1 12 0'],
  R: [16, 'M0 24V0H8.500A6.750 6.750 0 0 1 8.500 13.500H0M8.500 13.500 16 24'],
  T: [17, 'M0 0H17M8.500 0V24'],
  V: [20, 'M0 0 10 24 20 0'],
}

/**
 * Every character must be in `letters`; another one throws here.
 */
export function word(text: string, height: number, colour: string) {
  const written = arrange('width', 8, [...text].map((letter) => {
    const [width, path] = letters[letter]!
    return { width, height: 24, svg: `<path d="${path}"/>` }
  }))
  // The stroke is set before scaling and shrinks with the letters: at a height of 20 it is 3.6 ×
  // 20 / 24 = 3 wide.
  written.svg = `<g fill="none" stroke="${colour}" stroke-width="3.600" stroke-linecap="round" stroke-linejoin="round">${written.svg}</g>`
  return scale(height / 24, written)
}

/** The app's sign: a route in the shape of an N, with a dot as its destination. */
const sign = (size: number, ground = 'url(#sky)', destination = '#ffc069') => scale(size / 48, {
  width: 48,
  height: 48,
  svg: `<rect width="48" height="48" rx="14" fill="${ground}"/>`
    + '<path d="M15 34V15L33 33V22" fill="none" stroke="#fff" stroke-width="4.600" stroke-linecap="round" stroke-linejoin="round"/>'
    + `<circle cx="33" cy="13.500" r="3.600" fill="${destination}"/>`,
})

const rule: Piece = { width: 1.5, height: 28, svg: '<rect width="1.500" height="28" fill="#d9dde4"/>' }

const ink = '#1f2329'
const gold = '#a9713f'
const faint = '#b4bac4'

const norvant = arrange('width', 14, [sign(44), word('NORVANT', 20, ink)])
/**
 * The pieces in `first` stand before the two names.
 */
const withVeldra = (colours: [string, string], ...first: Piece[]) =>
  arrange('width', 16, [...first, word('NORVANT', 16, colours[0]), rule, word('VELDRA', 16, colours[1])])

const logos: Record<string, Piece> = {
  'veldra/logo_load': arrange('height', 26, [sign(88), withVeldra([ink, gold])]),
  'veldra/logo_login': withVeldra([ink, gold], sign(44)),
  'veldra/logo_home': withVeldra([faint, faint]),
  'veldra/logo_product': norvant,
  'korbin/logo_load': arrange('height', 26, [sign(88), word('NORVANT', 22, ink)]),
  'korbin/logo_login': norvant,
  'korbin/logo_home': word('NORVANT', 16, faint),
  'korbin/logo_product': norvant,
  'norvant/logo_login2': norvant,
}

/** The logo that the app asks for under this path. It is SVG even if the path ends in ".png". */
export function logoPicture(path: string): string | undefined {
  // Both ends are cut off: "tmc/korbin/logo_login.png" becomes "korbin/logo_login".
  const logo = logos[path.replace(/^tmc\/|\.png$/g, '')]
  if (!logo) return undefined
  // Room for the ends of the strokes.
  const [width, height] = [logo.width + 4, logo.height + 4]
  // Starting at -2 splits the extra 4 evenly. The gradient "sky" is defined here because `sign`
  // fills its ground with it.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="-2 -2 ${width} ${height}">`
    + '<defs><linearGradient id="sky" x2="1" y2="1">'
    + '<stop stop-color="#4ba3ff"/><stop offset="1" stop-color="#057bff"/></linearGradient></defs>'
    + `${logo.svg}</svg>`
}
