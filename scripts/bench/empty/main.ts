/*
 * Mounts a bare page of one field and one button; its route matches any path, so the page renders
 * at whatever address it is served from.
 */
import { QBtn, QInput, QLayout, QPageContainer, Quasar } from 'quasar'
import { createApp, h } from 'vue'
import { createRouter, createWebHistory, RouterView } from 'vue-router'
import '../../../src/Styles/quasar.sass'

const form = () => [h(QInput, { modelValue: '', label: 'Email or ID' }), h(QBtn, { label: 'Next' })]
const page = { render: () => h(QLayout, () => h(QPageContainer, form)) }
const router = createRouter({ history: createWebHistory(), routes: [{ path: '/:any(.*)*', component: page }] })

createApp(RouterView).use(router).use(Quasar).mount('#app')
