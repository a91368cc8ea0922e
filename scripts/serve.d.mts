/*
 * Types `serve.mjs` for TypeScript; the caller gets the running server to close.
 */
import type { Server } from 'node:http'
export function buildAndServe(port: number, folder?: string): Promise<Server>
