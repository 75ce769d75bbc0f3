export const capitalized = <Text extends string>(text: Text) =>
  `${text.charAt(0).toUpperCase()}${text.slice(1)}` as Capitalize<Text>

export const uncapitalized = (text: string) => `${text.charAt(0).toLowerCase()}${text.slice(1)}`
