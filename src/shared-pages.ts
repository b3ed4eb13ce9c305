import type { Component } from 'vue'

/** The pages that shared links open most. They don't wait for the long table of all pages. */
export const sharedPages: Record<string, () => Promise<{ default: Component }>> = {
  'pages/goods/goods-detail/index': () => import('./pages/goods/goods-detail/index.vue'),
  'pages/micro-page/index': () => import('./pages/micro-page/index.vue'),
  'pages/shop/shop-detail/index': () => import('./pages/shop/shop-detail/index.vue'),
}
