// The least that a page of this kind needs: Vue, a store, and a stack of pages that load when they are opened.
import { createPinia } from 'pinia'
import { createApp, h, shallowReactive } from 'vue'

const stack = shallowReactive([])
createApp(() => stack.map((page, index) => h(page, { key: index }))).use(createPinia()).mount('#app')

import('./BarePage.vue').then(page => stack.push(page.default))
