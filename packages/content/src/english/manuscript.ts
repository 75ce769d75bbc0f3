export const manuscriptTexts = {
  manuscript: {
    read: 'Read',
    readFullScreen: 'Read in full screen',
    cover: {
      title: 'Cover',
      add: 'Add cover',
    },
    preview: {
      empty: 'Create a manuscript to start organising your draft.',
      paginatedEmpty: 'Add a segment to see your pages here.',
    },
    format: {
      fontWeights: {
        light: 'Light',
        regular: 'Regular',
        medium: 'Medium',
        semibold: 'Semibold',
        bold: 'Bold',
      },
    },
    panel: {
      label: 'Manuscript',
      pin: 'Keep manuscript open',
      close: 'Close manuscript',
      name: 'Manuscript name',
      toggleSection: 'Show or hide {{section}}',
      emptySection: 'Drop a segment here',
      dragGhost: 'Insert segment',
      sections: {
        front_matter: 'Front matter',
        body: 'Body',
        back_matter: 'Back matter',
      },
      meta: {
        words: '{{words}} words',
        titlePage: 'Title page',
        titleHidden: 'Title hidden',
      },
      space: {
        quarter_1: 'Quarter page of space',
        quarter_2: 'Half page of space',
        quarter_3: 'Three quarters page of space',
        page_break: 'Page break',
      },
      empty: {
        title: 'No manuscript yet',
      },
    },
    export: {
      unsavedText:
        'Some of your text is not saved yet, and would be missing. Save it, then export again.',
      customFontsInWord:
        'This document uses custom fonts. DOCX cannot currently include those font files, so Word may substitute fonts on computers where they are not installed. Continue exporting?',
    },
    reader: {
      mode: 'Reader mode',
      switchManuscript: 'Switch manuscript',
      scroll: 'Scroll',
      page: 'Page',
      missing: 'This manuscript no longer exists.',
      loading: 'Loading manuscript…',
    },
  },
} as const
