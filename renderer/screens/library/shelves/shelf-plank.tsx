import './shelves.css'

/** The board under a row of books that stand `bottom` pixels above the foot of `.shelf-rows`. */
export const ShelfPlank = ({ bottom }: { readonly bottom: number }) => (
  <div className="shelf-plank" style={{ bottom }} />
)
