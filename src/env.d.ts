/// <reference types="vite/client" />

interface ImportMetaEnv extends Record<import('../settings').SettingName, string> {}
