const shownTokens = ['shell-background', 'secondary-sidebar', 'foreground', 'primary']

/** A theme's own colours, whatever theme the page around it has. */
export const ThemeSwatch = ({ themeId }: { themeId: string }) => (
  <span data-theme={themeId} aria-hidden="true" className="theme-swatch">
    {shownTokens.map(token => (
      <i key={token} className="size-2 rounded-full" style={{ background: `var(--${token})` }} />
    ))}
  </span>
)
