/*
 * While hundreds of tests run at once, a page may take longer to draw than the second that the testing
 * library waits for it.
 */
if ('document' in globalThis) {
  const { configure } = await import('@testing-library/react')
  configure({ asyncUtilTimeout: 30_000 })
}
