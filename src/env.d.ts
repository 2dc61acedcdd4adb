/// <reference types="vite/client" />

interface ImportMetaEnv extends Record<import('../settings').SettingName, string> {}

declare module '*.vue' {
  import type { DefineComponent } from 'vue'
  const component: DefineComponent
  export default component
}
