/**
 * Holds the English wording for arranging, previewing, exporting and reading a manuscript. Double
 * braces such as {{section}} are slots filled when a text is looked up, while the single-brace
 * {page} and {title} in rules.placeholders are shown to the user literally, because they are what
 * one types into a running header or footer; doubling them would turn them into slots. The keys
 * front_matter, body and back_matter occur under both panel and rules with different capitals, so
 * a renamed section must change in both. Export's leftOut chooses its form by count, whereas meta
 * has a separate oneWord key that the caller must choose itself.
 */
export const manuscriptTexts = {
  manuscript: {
    read: 'Read',
    readFullScreen: 'Read in full screen',
    cover: {
      title: 'Cover',
      add: 'Add cover',
      clear: 'Clear cover',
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
      tableOfContents: 'Table of Contents',
      contentsInTrash:
        'This manuscript’s contents page is in the trash. Restore it, and it returns to its place here.',
      sections: {
        front_matter: 'Front matter',
        body: 'Body',
        back_matter: 'Back matter',
      },
      meta: {
        words: '{{words}} words',
        oneWord: '1 word',
        title: 'Title',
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
    rules: {
      label: 'Rules',
      title: '{{section}} rules',
      sections: { front_matter: 'Front Matter', body: 'Body', back_matter: 'Back Matter' },
      newPages: 'Start chapters on a new page',
      start: {
        label: 'Start section',
        about: 'About start section',
        explanation:
          'Choose whether this section continues on the current page or starts on the next, right, or left page.',
        field: '{{section}} start rule',
        continuous: 'Continuous',
        next_page: 'Next page',
        recto: 'Right page',
        verso: 'Left page',
      },
      header: {
        label: 'Running header',
        text: 'Running header text',
        align: 'Align running header {{side}}',
      },
      footer: {
        label: 'Running footer',
        text: 'Running footer text',
        align: 'Align running footer {{side}}',
      },
      placeholders: '{page} stands for the page number, {title} for the name of the manuscript.',
      numbering: {
        label: 'Page numbering',
        field: '{{section}} page-number sequence',
        restart: 'Restart',
        continue: 'Continue',
      },
      numberFormat: { label: 'Number format', field: '{{section}} page-number style' },
      startAt: 'Start at',
    },
    export: {
      leftOut_one: 'A picture could not be read and was left out',
      leftOut_other: '{{count}} pictures could not be read and were left out',
      leftOutIn: 'Look at {{titles}}.',
      moreTitles: '{{count}} more',
      missingFont: 'A font of this book is missing',
      missingFontHelp:
        'Another font took the place of {{fonts}}. Add it again in the settings under “Appearance”, or choose another one for your text.',
      otherPageBreaks: 'Lines and pages break elsewhere until then.',
      unsavedText:
        'Some of your text is not saved yet, and would be missing. Save it, then export again.',
      confirm: 'Export',
      customFontsTitle: 'Custom fonts',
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
