/** How a button is tracked: by this name, and by an id that has "_btn" behind it. */
export const track = (name: string, content: string) => ({ id: `${name}_btn`, name, content })
