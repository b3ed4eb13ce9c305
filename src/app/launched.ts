let release = () => {}

/** The theme step of the launch is over, well or not: the designed tabs can look for their pages. */
export const $onLaunched = new Promise<void>((resolve) => {
  release = resolve
})

export const $isResolve = () => release()
