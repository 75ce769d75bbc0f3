/** One line for a step that takes a while, so that nobody wonders what the program is doing. */
export function say(line) {
  process.stderr.write(`larkspine: ${line}\n`)
}

/** Ends a command with one sentence that says what to do. */
export function giveUp(line) {
  say(line)
  process.exit(1)
}
