/** Photos of a phone come without a type where the system doesn't know theirs. */
export const isPicture = ({ name, type }: Pick<File, 'name' | 'type'>) =>
  type.startsWith('image/') || /\.hei[cf]$/i.test(name)
