/* Delays whatever can wait until the first page's pictures have loaded, so that nothing competes with them. */

/** The longest delay, for a first page that has no pictures or waits long for its data. */
const TIMEOUT = 1000

/** The delayed tasks; undefined when nothing is delayed. */
let due: (() => void)[] | undefined

function letGo() {
  const tasks = due ?? []
  due = undefined
  for (const task of tasks) task()
}

/** From now on `afterFirstPictures` waits. */
export function putPicturesFirst() {
  due ??= []
  setTimeout(letGo, TIMEOUT)
}

/** Runs a task once the first pictures are on screen: at once, except while the app starts. */
export function afterFirstPictures(task: () => void) {
  if (due) due.push(task)
  else task()
}

const settled = (picture: HTMLImageElement) =>
  new Promise((resolve) => {
    picture.addEventListener('load', resolve, { once: true })
    picture.addEventListener('error', resolve, { once: true })
  })

/** Tells that the first page has rendered `box`, whose pictures are being fetched. */
export async function firstPicturesIn(box: Element) {
  if (!due) return
  await Promise.all(
    [...box.querySelectorAll('img')]
      .filter(({ complete, loading }) => !complete && loading !== 'lazy')
      .map(settled),
  )
  // A picture that has loaded is painted with the next frame or the one after it.
  requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(letGo)))
}
