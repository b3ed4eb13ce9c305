import { shops, type ShopKey } from '../shops'
import { art } from './art'
import { backgrounds } from './goods'
import { lookOf } from './looks'
import { box, gradient, picture, text } from './shapes'

/* The pictures that every shop has, in its own look. */

export function drawPoster(shop: string) {
  const look = lookOf(shop)
  return (
    look &&
    picture(
      634,
      900,
      gradient('ground', ...look.colours),
      box(0, 0, 634, 900, 'url(#ground)'),
      '<circle cx="400" cy="640" r="330" fill="#fff" opacity=".14"/>',
      text(shops[shop as ShopKey].name, 56, 104, { size: 32, colour: 'rgb(255 255 255 / 70%)', spacing: 6 }),
      text(look.title, 52, 196, { size: 76, colour: '#fff', bold: true, spacing: 2 }),
      text(look.line, 56, 262, { size: 36, colour: 'rgb(255 255 255 / 85%)' }),
      art(look.art[2], 410, 330, 170, 12),
      art(look.art[0], 70, 410, 380, -6),
      art(look.art[1], 380, 620, 210, 8),
    )
  )
}

export function drawDoor(shop: string) {
  const look = lookOf(shop)
  return (
    look &&
    picture(
      240,
      280,
      box(8, 8, 224, 264, '#fff', 24),
      text(shops[shop as ShopKey].name, 120, 56, { size: 28, bold: true, anchor: 'middle' }),
      text(look.title, 120, 90, { size: 21, colour: look.colours[1], anchor: 'middle' }),
      box(24, 108, 192, 148, backgrounds[shop as ShopKey], 16),
      art(look.art[1], 134, 166, 72, 8),
      art(look.art[0], 42, 124, 116, -6),
    )
  )
}

export function drawFront(shop: string) {
  const look = lookOf(shop)
  return (
    look &&
    picture(
      400,
      400,
      gradient('ground', look.colours[1], look.colours[2]),
      box(0, 0, 400, 400, 'url(#ground)'),
      art(look.art[0], 138, 20, 124),
    )
  )
}
