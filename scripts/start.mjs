/*
 * Builds the app, serves it and prints the address with the accounts to sign in with. The port is
 * tried out first, so that a taken one is reported before the long install and build.
 */
import { createServer } from 'node:net'
import { install } from './install.mjs'

const port = Number(process.env.PORT ?? 8080)
/**
 * Resolves only once the probe has closed, so the port is free again for the real server.
 */
const isFree = await new Promise(resolve => {
  const probe = createServer().once('error', () => resolve(false))
  probe.listen(port, () => probe.close(() => resolve(true)))
})
if (!isFree) {
  console.error(`Port ${port} is taken. Another one: PORT=${port + 1} npm start`)
  process.exit(1)
}

install()
const { buildAndServe } = await import('./serve.mjs')
await buildAndServe(port)
/**
 * This module is itself built by `buildAndServe`, so it can't be imported earlier.
 */
const { accounts } = await import('../build/main.js')
const people = accounts.map(({ job, login, password }) => `  ${login.padEnd(9)}${password.padEnd(12)}${job}`)
console.log(`
  http://localhost:${port}

  Sign in as
${people.join('\n')}
`)
