/** For a button that makes something: the second click of a double click would make another. */
export const onFirstClick =
  (press: () => unknown) =>
  ({ detail }: { readonly detail: number }): void => {
    if (detail < 2) press()
  }
