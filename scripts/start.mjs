// Installs what is missing, then serves the app and its travel service until Ctrl-C.
import { installPackages, root } from './install.mjs'

installPackages()
const { createServer } = await import('vite')
const server = await createServer({ root })
await server.listen()

const { people } = await server.ssrLoadModule('/service/subjects/members/people.ts')
const address = server.resolvedUrls.local[0]
console.log(`
The app   ${address}
The desk  ${address}desk  SMS codes, and calls that fail on demand

Members to sign in as; the code appears here and on the desk
${Object.values(people).map(({ phone, name, about }) => `  ${phone}  ${name.padEnd(3, '　')}  ${about}`).join('\n')}
`)
