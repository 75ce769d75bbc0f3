const LOADED_FILES = /^ *<(?:script type="module"|link rel="(?:modulepreload|stylesheet)").*\n/gm

/**
 * The browser drops every key that is pressed before a page is painted for the first time, and paints none whose
 * head still loads styles. Below the body's first element they hold back the scripts, which draw all else, and the
 * browser looks no further than to the first of them until it has come: so all are asked for before.
 */
export const paintAtOnce = () => ({
  name: 'paint-at-once',
  transformIndexHtml: {
    order: 'post',
    handler: (html, { bundle }) => {
      if (!bundle) return html
      const files = html.match(LOADED_FILES)?.join('') ?? ''
      const styles = files.match(/^.*rel="stylesheet".*\n/gm)?.join('') ?? ''
      const early = styles.replaceAll('rel="stylesheet"', 'rel="preload" as="style"')
      return html.replace(LOADED_FILES, '').replace(/^ *<\/body>/m, end => early + files + end)
    },
  },
  // Screens load their own styles later, and those have to follow the shared ones: in the head they would come first,
  // and the reset would take the spacing from every screen.
  transform: {
    filter: { id: /vite\/preload-helper/ },
    handler: code => code.replace('document.head.appendChild(', 'document.body.appendChild('),
  },
})
