/**
 * The settings of a Word file. docx would write them in an order that the file format does not allow.
 * A justified line that ends in a line break is not to be stretched over the whole width.
 */
export const settingsPart = (isHyphenated = false) => ({
  path: 'word/settings.xml',
  data: `<?xml version="1.0" encoding="UTF-8" standalone="yes"?>
<w:settings xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main">${isHyphenated ? '<w:autoHyphenation/>' : ''}<w:compat><w:doNotExpandShiftReturn/><w:compatSetting w:name="compatibilityMode" w:uri="http://schemas.microsoft.com/office/word" w:val="15"/></w:compat></w:settings>`,
})
