/** Pixels by which the strip of regulations is scrolled, so that the chosen one shows. */
export function stripPosition(count: number, chosen: number, chipWidth: number) {
  if (count - (chosen + 1) < 3) return (chipWidth + 10) * (count - 3)
  return chosen < 3 ? 0 : chipWidth * chosen
}
