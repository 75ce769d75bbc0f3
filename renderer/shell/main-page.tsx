import '@pages/foundation/data/window-api'
import { queryKeys } from '@pages/foundation/data/query-keys'
import { useQuery } from '@tanstack/react-query'
import { showPage } from './show-page'

function MainPage() {
  const { data } = useQuery({ queryKey: queryKeys.setup(), queryFn: () => window.api.getSetup() })
  return (
    <main className="grid h-full place-content-center bg-background text-foreground">
      <h1 className="font-serif text-2xl">{data?.projectPath}</h1>
    </main>
  )
}

showPage(<MainPage />)
