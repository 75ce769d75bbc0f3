import { readIcons } from './icon-modules.mjs'

/** Before the first test, for among hundreds that run at once it would take minutes instead of seconds. */
export default async function prepareIcons() {
  await readIcons()
}
