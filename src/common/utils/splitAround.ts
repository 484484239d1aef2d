/** The text in pieces: the words, wherever they occur, and what lies between. */
export const splitAround = (text: string, words: string[]) => words.filter(Boolean).reduce(
  (pieces, word) => pieces.flatMap(piece =>
    words.includes(piece) ? piece : piece.split(word).flatMap((rest, index) => index ? [word, rest] : rest)),
  [text],
)
