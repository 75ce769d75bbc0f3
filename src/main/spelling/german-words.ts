/**
 * German words that the dictionary lacks in all their forms, beside one that it has and that is inflected alike:
 * what people do, wear and say in a novel.
 */
export const GERMAN_WORDS: Readonly<Record<string, string>> = {
  knurren: `
    befummeln begaffen beglotzen begrapschen bejammern beknien bekotzen bekritzeln belecken bepinkeln
    berappeln besabbern beschnüffeln beschnuppern beschummeln beschwatzen besprenkeln bezirzen blaffen
    blubbern brabbeln bröseln brutzeln checken dudeln entfleuchen erbetteln erbosen erschaudern feixen
    fiedeln fiepen flirren friemeln fuhrwerken gammeln glubschen grapschen grätschen greinen gurren
    hampeln haspeln hupfen irrlichtern japsen johlen juckeln keckern kieksen kiffen kippeln klacken
    klackern klauben knarzen knatschen knautschen knuffen knüllen knuspern kokeln krakeln kränkeln
    krauchen kraxeln krickeln kringeln kritzeln krümeln kungeln liken lohen lullen lüpfen lupfen mäkeln
    malmen malochen mampfen maßregeln maunzen metzeln moppern mucksen muffeln müffeln muhen mummeln
    mümmeln murksen nesteln nuckeln nuscheln pennen picheln pieksen piepsen pinkeln platschen ploppen
    plumpsen popeln prosten prusten quaken quäken quasseln rackern rangeln raspeln raunzen reihern rekeln
    ringeln ruckeln sabbeln schachern scharwenzeln schliddern schnibbeln schnipsen schunkeln schwofen
    sirren skypen staksen stöckeln streamen streunen striegeln stromern strubbeln süffeln suhlen tapern
    triezen tschilpen übermüden verbuddeln vergilben verknittern verkrallen vermiesen verpennen verpissen
    verquatschen verquirlen versacken verspachteln vertrampeln verulken verwanzen verwuscheln wabern
    wummern wurschteln wuscheln zappen zausen zerbeulen zerbröseln zerknautschen zerkrümeln zerraufen
    zerrupfen zerschlitzen zockeln zotteln zuckeln zurren`,
  marschieren: `
    dematerialisieren fabulieren hofieren lavieren levitieren materialisieren pürieren stolzieren
    teleportieren`,
  still: `
    abgründig allerwertest altersfleckig anheimelnd armdick aschblond aschgrau aufgeplustert ausgebufft
    ausgepowert baff bärbeißig bedröppelt bemoost bernsteinfarben bettreif bittersüß blaublütig
    blauschwarz bleichsüchtig blondgelockt blondiert blutlos brackig braunäugig braungebrannt braunrot
    breitkrempig brummelig brünstig brütendheiß buntscheckig butterweich dickbäuchig dienstbeflissen
    doppelzüngig dösig dreibeinig drucksend dunkeläugig dünnhäutig dünnlippig duster ebenmäßig ehern
    einbeinig eisblau eisgrau elfenbeinfarben engelsgleich entnervt erdfarben faltenlos feingliedrig feist
    fellig feuchtkalt feuchtwarm fistelnd flirrend fransig friedvoll fruchtig furchig fusselig gefurcht
    geheimniskrämerisch geviertelt gewieft gezackt glattrasiert glatzköpfig glühendheiß glupschäugig
    gottergeben graublau großäugig großgewachsen großkotzig großmäulig grußlos grummelig grünäugig
    hakennasig halbgeöffnet halbtaub halbverfallen härtest hartgesotten heißgeliebt herzallerliebst
    herzerwärmend hibbelig hilfesuchend hirnlos hitzköpfig hochhackig höckerig hohlwangig holzgetäfelt
    honigfarben honigsüß hüfthoh hüftlang hundeelend hundemüde hundsgemein hutzelig ingrimmig jammervoll
    jenseitig jovial kahlgeschoren kaltschweißig käseweiß käsig kehlig klapperdürr klobig knackig
    knallgelb knielang knubbelig knuddelig knuffig knurrig koboldhaft kopfscheu korpulent kotzübel
    krakelig kratzbürstig kratzig kriecherisch kringelig krümelig krummbeinig krustig kugelrund
    kurzangebunden kurzgeschnitten kurzgeschoren kuschelig lachhaft langgestreckt langgezogen langgliedrig
    langstielig lästerlich lausbubenhaft leichenhaft lethargisch lichtscheu liebestoll liebestrunken
    lindgrün löcherig markerschütternd marmorn maulfaul mausetot messingfarben mondlos moosig mordlustig
    muffelig mundfaul nachtaktiv nasal naseweis neckisch neunmalklug nimmersatt notgeil orangerot pampig
    patzig pausbackig pelzig petrolfarben pfeilgerade pfirsichfarben piepsig plüschig pockennarbig poltrig
    prallgefüllt pummelig quengelig quietschgelb rehbraun rotbackig rotblond rotgesichtig rotgeweint
    rotglühend rotwangig rotznäsig ruchlos rührselig rußverschmiert samtig samtweich sandfarben sattgrün
    saudumm saukalt saumselig schelmenhaft schiefergrau schmalschultrig schmuddelig schmutziggrau
    schneeverhangen schreckensstarr schulterlang schwärend schwärzest schwarzgekleidet schwarzhaarig
    schweißüberströmt schwerelos schwerverletzt seegrün sehnsuchtsvoll selbstgemacht silberhaarig silbrig
    smaragdfarben sonnenbeschienen sonnendurchflutet sonnenwarm speiübel spitzbärtig spitzbäuchig
    spitzzüngig splitterfasernackt sprachgewandt stachelig stahlgrau steifbeinig steingrau sterbenselend
    sternenlos stinkfaul stinkig stinklangweilig stinknormal stinkreich stinkwütend stocknüchtern
    stocksauer stocktaub stoppelbärtig strähnig strohdumm strubbelig struppig tattrig taubenblau teerig
    tiefliegend tiefrot todesmutig todunglücklich tränenblind tränenerstickt tränenreich tränenverschmiert
    tranig traumwandlerisch trutzig türkisblau übellaunig umtriebig unflätig ungeschlacht unheilschwanger
    unverfroren unverwandt unwirsch verheult verhuscht verkatert vermaledeit vermoost verpennt verpickelt
    verrotzt verrucht verrußt verschorft verspiegelt verstrubbelt verwunschen vollbärtig vollbeladen
    volltrunken vorwitzig wachsbleich wächsern wachsgelb waidwund wattig weißbärtig weibisch weißblond
    weißgekalkt weißgetüncht weißglühend weinselig willfährig windgepeitscht wohlgeformt
    wohlproportioniert wortgewaltig würdelos wuschelig wutverzerrt zähneklappernd zahnlückig zänkisch
    zartfühlend zartgliedrig zartrosa zerbeult zerrauft zerschlissen zitronig zornbebend zottelig
    zugedröhnt zwiegespalten`,
  Fee: `
    Akelei Alraune Backpfeife Chaiselongue Einsiedelei Epaulette Fensterritze Friedhofsmauer Frotzelei
    Funzel Grütze Gürtelschnalle Hellebarde Heulsuse Hummel Kalesche Kemenate Kieme Kinnlade Klause
    Lanzenspitze Latrine Loge Lorgnette Mähre Maulschelle Memme Muskete Ottomane Phiole Preiselbeere
    Pustel Rüsche Schecke Schießscharte Schlehe Töle Trulla`,
  Beil: `
    Axthieb Brustharnisch Däumling Estrich Exfreund Fuhrknecht Fuhrwerk Galan Gehrock Gehstock Halbling
    Harnisch Karfunkel Klaps Knuff Knutschfleck Korsar Kürassier Lausbub Lüstling Lustmolch Monokel
    Pfifferling Rapier Talar Tattergreis`,
  Ritter: `
    Babysitter Bestatter Einspänner Gerber Herumtreiber Heuler Humpen Kescher Kläffer Klepper Krapfen
    Lautenspieler Lover Profiler Rapper Retriever Schluchzer Schwerenöter Streuner Warmduscher Zweispänner`,
  Bote: 'Assassine Gassenjunge Schamane',
  Held: 'Elb Nekromant',
  Gräfin: 'Elfin Marketenderin Matrosin Närrin Navigatorin Werwölfin',
  Gemurmel: `
    Absinth Ale App Ärmchen Aussatz Bagel Baldachin Bällchen Bändchen Bärlauch Bärtchen Bauchkribbeln
    Blättlein Blazer Bourbon Bratenduft Brownie Brücklein Bübchen Burger Burnout Bürschchen Bürschlein
    Cape Cardigan Coach Cop Cupcake Dad Daddy Date Doc Donnergrollen Donut Dreitagebart Dreizack
    Dummerchen Dussel Einweckglas Einweckgläser Emoji Entermesser Exfrau Exfrauen Exmann Fältchen
    Farnwedel Fetzchen Filou Fischlein Flügelchen Flüsterton Follower Friedhofstor Fuhrmann Gardinchen
    Gärtlein Gate Gedrängel Gefluche Geklapper Geklirre Gekrächze Geratter Gerumpel Geschimpfe Geschluchze
    Geseufze Gestampfe Gesteck Getrampel Getropfe Getuschel Gewimmer Gewusel Gezwitscher Gin Gischt
    Glöcklein Gobelin Goblin Gram Granny Gräslein Grillenzirpen Grüppchen Gutenachtkuss Happen Häschen
    Hashtag Heerlager Herdfeuer Herzeleid Herzflattern Herzrasen Heuboden Hoodie Hostel Instagram iPhone
    Irrlicht Irrlichter Jacuzzi Jetlag Juckreiz Kajal Kämmerlein Kandelaber Kännchen Kettlein Kirchlein
    Klamauk Köfferchen Krokus Krönchen Labsal Lakritz Lämmlein Leckermaul Lehnsessel Lichtlein Lidschlag
    Liedlein Like Löckchen Loft Look Lounge Lumpenpack Mägdlein Makeup Mascara Met Mom Muffensausen Muffin
    Mum Mündchen Nachbargrundstück Nachtmahr Navi Nerd Netflix Nippes Obstler Öhrchen Ork Outfit Paketchen
    Paladin Pesto Pfännchen Pfeifchen Plagegeist Playlist Plunder Poltergeist Poltergeister Popcorn
    Prosecco Pünktchen Quälgeist Quälgeister Reetdach Rehlein Ringlein Roomservice Rosé Röslein Rührei
    Schächtelchen Schälchen Schankmagd Schankraum Schlummertrunk Schnäuzchen Schokoeis Schühchen
    Schürhaken Scooter Scotch Secondhandladen Seelchen Shirt Shopping Smoothie Sneaker Söckchen Spa
    Spätzchen Sternlein Stout Style Suff SUV Tablet Täschchen Tätzchen Täubchen Tonic Törtchen Türlein
    Turteltäubchen Tussi Twist Vespa Völkchen Wägelchen Wänglein Wehwehchen Weiblein WhatsApp Whiskey
    Workout Zähneknirschen Zehennagel Zehennägel`,
}
