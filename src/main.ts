import { createApp, type Component } from 'vue'
import App from './App.vue'
import { pages } from './pages'
import { followAddress } from './platform/address'
import { setUpScreens } from './platform/screens'
import './styles/tokens.css'
import './styles/base.css'

const screenFiles = import.meta.glob<Component>('./pages/**/*.vue', { import: 'default' })

setUpScreens(pages, (route) => screenFiles[`./${route}.vue`])
followAddress()
createApp(App).mount('#app')
