import { readdirSync } from 'node:fs'
import { resolve } from 'node:path'

const folder = 'hybrid/html'

/** The pages of the web view, each an entry of its own. The build keeps their paths, which are their addresses. */
export const webPages = readdirSync(resolve(import.meta.dirname, '..', folder)).map(file => `${folder}/${file}`)
