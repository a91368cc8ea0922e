import { createServer } from 'node:net'
import { install } from './install.mjs'

const port = Number(process.env.PORT ?? 8080)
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
console.log(`
  http://localhost:${port}

  销售员 demo / demo123    经理 boss / boss123
`)
