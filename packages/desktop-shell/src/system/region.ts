/** Such as "GB". On Linux the formats have a locale of their own, of which `Intl` knows nothing. */
export function systemRegion(): string | undefined {
  const { LC_ALL, LC_TIME } = process.env
  const [, region] = /_([A-Z]{2})/.exec(LC_ALL || LC_TIME || '') ?? []
  const { locale } = Intl.DateTimeFormat().resolvedOptions()
  return region ?? new Intl.Locale(locale).maximize().region
}
