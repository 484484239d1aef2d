/** The rows of one page; the first has the index 1. */
export const pageOf = <Row>(rows: Row[], index: number, size: number) => rows.slice((index - 1) * size, index * size)
