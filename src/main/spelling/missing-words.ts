/**
 * Ordinary words that the dictionaries lack, or have only with a full stop. Most are heard in dialogue, or stand before
 * a name; others stand only beside a hyphen ("kind-hearted"), whose sides are checked one by one.
 */
const MISSING_WORDS: Readonly<Record<string, string>> = {
  en: `
    browed doored engined fisted hearted hilted limbed natured prowed raftered spectacled spired
    throated trousered waisted
    de neo pre proto tri un von
    annum au brûlée cetera donna déjà hanky helter higgledy hocus hoity hurly lait mâché namby nilly pamby
    panky pell mell piggledy pocus prima skelter sotto tête toity topsy turvy vis voce
    aargh ahh argh aww brrr c'mon cap'n d'you erm grr hah haha hee heh hm hoo mhm mmm ohh ok pff pfft
    pst s'pose t'other tis tisn't tsk twere twould yay
    coulda hafta oughta shoulda woulda
    accoutrement accoutrements ahold bannister bannisters bosun cartwright chimneypot chimneypots
    coppice curtsey curtseyed curtseys daren't doorframe factly gaieties gaslit ghostlike gooseflesh
    heartedly heartedness hoofbeat hoofbeats hullo lamplit lurcher midafternoon midmorning naturedly
    redshank sakes sniggered sniggering tain't tideline trancelike tricorn unfelt unmoored unslept
    unslung unspool unspooled untethered wifi woodsmoke
    badass badasses barstool barstools bedsheet bedsheets bloodlust buzzcut cabbie cabbies chokehold
    crosshairs cufflink cufflinks damnit dipshit donut donuts duffel duffels dumbass eyeroll
    fingerless flatlined gangly gaslighting goddamnit goosebump gramps hardass hellscape homie
    homies hotline houseguest houseguests imposter imposters keychain kickass lightbulb lightbulbs
    loveseat lovestruck midsentence midstride nametag nana nutjob offscreen openmouthed playdate
    ponytailed seatbelt seatbelts shithole shitshow shoebox showerhead sightline smartass snuck
    sonofabitch stovetop sunburnt toolbelt trainwreck trenchcoat twentysomething unexplainable
    weatherbeaten windchime windchimes wingback wingman woodstove workboots
    countertop countertops geez hitman hitmen nuh prosecco ribcage ribcages sheesh
    dwarven elven fae firelit halfling halflings hatchling hatchlings kirtle longsword longswords m'lady
    m'lord milord shapeshifter shapeshifters sigil sigils surcoat tabard torchlit undead wyvern wyverns`,
  'en-GB':
    'acknowledgment grandad harbourmaster judgment judgments leant nan storeyed unbeknownst whiskey Pte Revd',
  'en-US': 'amidst amongst briar briars dreamt flyer flyers okayed oversized whisky',
  es: `
    Mr Mrs Sir Uds Vds
    hmm mami ok okay papi solita solito
    ADN app apps elfa elfas email emails fregona masajear masajeaba masajeó`,
  'es-AR': `
    boluda boludez boludo boludos bondi guita laburar laburo pelotudo pelotudos piba pibas pibe pibes
    quilombo`,
  fr: 'ok okay pfff',
  de: `
    Chr Dr Frl Hr Jh Madame Mademoiselle Monsieur Mrs Nr Prof Signora Signore St
    bzw ca etc evtl inkl med usw vgl
    ach aha aua autsch brr bumm ciao ey haha herrje herrjemine hey hm hmm hoppla huch hui hups hä igitt
    jaja jep krach moin na naja nanu nee nix nope nö oha oje ojemine ok okey pah peng pff pst psst puh
    ratzfatz ruckzuck rums servus sorry tja uff ups wow wumm yep zack äh ähm
    Comtesse JVA Käpt'n LKA Mylady Mylord Nu SEK
    biste bissl gell kannste mei siehste weißte willste
    draus drum ne nem nen ner rauf rüber rum sowas überm unters zuhause
    beeil freu geb gehn grad heut hätt kenn nehm nich seh sehn stehn wär würd
    ausflippen ausgeflippt hierbleiben hingekriegt scheißegal schiefgehen schiefging
    stirnrunzelnd wehgetan wiederhaben
    dagelegen dagesessen erklungen ersoffen gedroschen gedurft geduzt gefingert gefochten geglitten
    geglommen gekniffen gekrallt gekramt geplätschert geschoren gestoben gestunken gewoben mitgeholfen
    verloschen zugelächelt
    befiel befielen beschritt dunkelte düste düsten eingenässt entstieg entstiegen erwuchs fingerte
    fingerten gedüst geifernd geiferte geiferten gemailt genas gepinnt gepostet gerann glomm glommen
    herzte herzten knickste knicksten leierte leierten linste linsten mailte mailten miefte mimte mimten
    nässte orakelte patschte patschten pinnte pinnten posten postet postete posteten puffte pufften
    quirlte quoll rann ruckte ruckten simste stob stoben tigerte tigerten troff troffen übelnahm übelnahmen verlosch
    wiedersah wiedersahen zechte zechten zickte
    augenzwinkernd händeringend heimwärts hüfthoch kniehoch schulterzuckend spätabends stockfinster talwärts
    Äuglein Bergfried Getrappel Hufgetrappel Jäckchen Kutschbock Lämmchen Wäldchen Wölkchen
    Beeilung Cord Freundchen Hurensohn Jungs Kakerlake Mami Mamis Miststück Mistkerl Mistkerle Omi Omis
    Opi Opis Pfefferminztee Thermoskanne Valentinstag Wiederhören`,
  'de-CH': 'Grüezi Natel Velo Velos Znüni Zvieri parkieren parkiert parkierte',
  it: 'Avv Dott Lady Mr Mrs Sig Sigg avv boh dott hmm ra sig ssa',
  nb: `
    Dr St bl dr frk kl prof
    di faen mi stemma
    noe noen noens noensinne noensteds poeng poenget poengene pysjamas pysjamasen
    hmm hæ jepp oi oj okei øh åh`,
  pt: `
    Dra Drs Lady Mr Mrs Prof Profa Sir Sra Sras Srs Srta Sto
    bah camião camiões connosco dir emos hmm mamã ok okay ô`,
}

/** "en-GB" and "en": what is kept for a country stands beside what is kept for its language. */
export const codesOf = (language: string): string[] => [
  ...new Set([language, language.slice(0, 2)]),
]

export const missingWords = (language: string): string[] =>
  codesOf(language)
    .flatMap(code => MISSING_WORDS[code]?.split(/\s+/) ?? [])
    .filter(Boolean)
