import { routes, type RouteSettings } from './routes'

/** These say nothing about a page's looks. */
const NO_STYLE = ['path', 'layout', 'backTo']

/** A route that sets nothing has no style record: analytics then names the page by other means. */
const hasStyle = (settings: RouteSettings) => Object.keys(settings).some((key) => !NO_STYLE.includes(key))

/** The style record of a route in its page-stack form, or undefined when the route has none or is no page. */
export const findPageStyle = (route: string) =>
  routes.find((settings) => settings.path === route && hasStyle(settings))
