import type { Component } from 'vue'

/** The chunk of every page but the home tab. The table is long, so it is a chunk of its own. */
export const pageFiles = import.meta.glob<{ default: Component }>([
  './pages/**/*.vue',
  '!./pages/**/components/**',
  '!./pages/home/index.vue',
])
