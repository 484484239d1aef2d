// Installs what is missing, then makes the web app for a deployment in dist/.
import { installPackages, run } from './install.mjs'

installPackages()
run('npx', 'vite', 'build')
