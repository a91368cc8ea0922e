import { install } from './install.mjs'

install()
const { buildAndServe } = await import('./serve.mjs')
const port = Number(process.env.PORT ?? 8080)
await buildAndServe(port)
console.log(`
  http://localhost:${port}

  销售员 demo / demo123    经理 boss / boss123
`)
