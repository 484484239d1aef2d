import { choice } from '@/kit/draft'

/** Whether the city that has been picked lies abroad: its form then shows on the home below. */
export const pickedSide = choice<boolean>('pickedSide')
