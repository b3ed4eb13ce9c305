import type { Component } from 'vue'
import { start } from '@/start'

/*
 * The whole app, with extra pages that show the shared components in all their states: to look at while building them,
 * and for tests and measurements.
 */

const files = import.meta.glob<{ default: Component }>('./pages/*.vue')
const nameOf = (file: string) => file.replace('./pages/', '').replace('.vue', '')

/** Pages with parts of designed pages, which scale with the window. */
const SCALED = ['blocks', 'cards', 'pop-ups', 'prices', 'waterfall']

void start({
  routes: Object.keys(files).map((file) => ({
    path: `workshop/${nameOf(file)}`,
    title: nameOf(file),
    layout: SCALED.includes(nameOf(file)) ? 'scaled' : undefined,
  })),
  loadFile: (route) => files[`./pages/${route.replace('workshop/', '')}.vue`]?.(),
})
