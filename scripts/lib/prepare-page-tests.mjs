/*
 * While hundreds of tests run at once, a page may take longer to draw than the second that the testing
 * library waits for it. What a test has rendered is removed after it, or its timers would go on without a page.
 */
if ('document' in globalThis) {
  const [{ cleanup, configure }, { afterEach }] = await Promise.all([
    import('@testing-library/react'),
    import('vitest'),
  ])
  configure({ asyncUtilTimeout: 30_000 })
  afterEach(cleanup)
}
