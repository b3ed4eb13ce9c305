/* Until the app's first page shows its pictures, nothing that can wait competes with them. */

/** For a page that gets no pictures, or waits for its data for long. */
const TIMEOUT = 1000

/** What waits; undefined when nothing has to. */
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
