import { choice, gift } from '@/kit/draft'

/** For which of its opener's rows a page chooses, and what stands there. */
export const askedRow = gift<{ row: string, current?: unknown }>('askedRow')
export const chosenFor = <Answer = unknown>(row: string) => choice<Answer>(`chosen for ${row}`)
