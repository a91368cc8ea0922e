/// <reference types="vite/client" />
interface ImportMetaEnv {
  readonly VITE_VERSION?: string
}
