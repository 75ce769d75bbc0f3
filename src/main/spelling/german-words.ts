/**
 * German words that the dictionary lacks in all their forms, beside one that it has and that is inflected alike:
 * what people do, wear and say in a novel.
 */
export const GERMAN_WORDS: Readonly<Record<string, string>> = {
  knurren: `
    begaffen begrapschen beknien bekritzeln bepinkeln berappeln besabbern beschnuppern beschwatzen
    bezirzen blaffen blubbern brabbeln brutzeln checken dudeln duseln düsen entfleuchen feixen
    fetzen fiedeln fiepen flirren friemeln fuhrwerken gammeln geifern glubschen grapschen
    grätschen greinen gurren hampeln haspeln hupfen irrlichtern japsen johlen juckeln kalauern
    keckern kieksen kiffen kippeln klacken klackern klauben klotzen knarzen knatschen knautschen knicksen
    knospen knuffen knüllen knuspern kokeln krakeln kränkeln krauchen kraxeln krickeln kringeln kungeln leiern
    liken linsen lohen luchsen lullen lüpfen lupfen mailen mäkeln malmen malochen mampfen maßregeln
    maunzen metzeln miefen mimen moppern mucksen müffeln muffeln muhen mümmeln mummeln murksen nesteln
    nuckeln nuscheln orakeln orgeln patschen pennen picheln pieksen piepsen pinkeln pinnen platschen
    ploppen plumpsen popeln posten prosten prusten puffen pulen quaken quäken quasseln quirlen rackern
    rangeln raspeln ratschen raunzen reihern rekeln ringeln ruckeln rucken rußen sabbeln schachern
    scharwenzeln schliddern schlitzen schnibbeln schnipsen schunkeln schwofen simsen sirren skypen staksen
    stöckeln streamen streunen striegeln stromern strubbeln süffeln suhlen tapern tigern triezen
    tschilpen verknittern verpissen versacken verspachteln verulken verwuscheln wabern watschen wummern
    wurschteln wuscheln zappen zausen zechen zerknautschen zerraufen zerschlitzen zicken zockeln zotteln
    zuckeln zurren`,
  marschieren: `
    dematerialisieren fabulieren hofieren lavieren levitieren materialisieren pürieren stolzieren
    teleportieren`,
  still: `
    allerwertest armdick aschblond aschgrau ausgebufft ausgepowert baff bärbeißig bernsteinfarben bettreif
    bittersüß blaublütig braunäugig braungebrannt brütendheiß butterweich dickbäuchig doppelzüngig
    dreibeinig drucksend dunkeläugig duster ehern einbeinig eisblau elfenbeinfarben entnervt feist fellig
    feuchtkalt fistelnd flirrend friedvoll fruchtig geviertelt gewieft gezackt glattrasiert glatzköpfig
    glühendheiß graublau großäugig großgewachsen grußlos grummelig grünäugig hakennasig halbgeöffnet
    halbtaub halbverfallen härtest hibbelig hohlwangig honigfarben honigsüß hüfthoh hüftlang hundeelend
    hundemüde ingrimmig jenseitig käseweiß käsig kehlig klapperdürr knielang knubbelig knuddelig knuffig
    korpulent kotzübel krummbeinig kugelrund kuschelig langgestreckt langgezogen lausbubenhaft lindgrün
    löcherig markerschütternd marmorn maulfaul messingfarben mondlos moosig muffelig nasal naseweis
    neckisch neunmalklug orangerot pampig patzig pelzig petrolfarben piepsig pockennarbig pummelig
    rehbraun rotblond rotwangig rußverschmiert samtig samtweich sandfarben saudumm saukalt schiefergrau
    schmalschultrig schmuddelig schneeverhangen schulterlang schwärend schwärzest schweißüberströmt
    schwerelos seegrün silbrig sonnenbeschienen speiübel spitzbäuchig spitzzüngig splitterfasernackt
    sterbenselend sternenlos stinkig stinkwütend stocknüchtern stocksauer stocktaub stoppelbärtig strähnig
    strohdumm strubbelig struppig todunglücklich türkisblau übellaunig unverfroren unverwandt unwirsch
    verheult verkatert verpennt verrucht verschorft verstrubbelt volltrunken wachsbleich weißblond
    wohlgeformt wohlproportioniert wuschelig zähneklappernd zerrauft zerschlissen zottelig zugedröhnt`,
  Fee: `
    Akelei Alraune Backpfeife Chaiselongue Funzel Hellebarde Kalesche Kemenate Kinnlade Lorgnette Mähre
    Maulschelle Memme Ottomane Phiole Preiselbeere Pustel Rüsche Schecke Schießscharte Schlehe Töle Trulla`,
  Beil: `
    Exfreund Fuhrknecht Fuhrwerk Galan Gehstock Halbling Harnisch Klaps Knuff Knutschfleck Lüstling
    Monokel Pfifferling Rapier Talar Tattergreis`,
  Ritter: `
    Babysitter Einspänner Humpen Kläffer Klepper Lover Profiler Rapper Retriever Schluchzer Schwerenöter
    Streuner Warmduscher Zweispänner`,
  Bote: 'Assassine Schamane',
  Held: 'Elb Nekromant',
  Gräfin: 'Elfin Marketenderin Matrosin Närrin Werwölfin',
  Gemurmel: `
    Absinth Ale App Ärmchen Aussatz Bagel Baldachin Bällchen Bändchen Bärlauch Bärtchen Bauchkribbeln
    Blättlein Blazer Bourbon Bratenduft Brownie Brücklein Bübchen Burger Burnout Bürschchen Cape Cardigan
    Coach Cop Cupcake Dad Daddy Date Doc Donnergrollen Donut Dreitagebart Dreizack Dummerchen Dussel
    Einweckglas Einweckgläser Emoji Entermesser Exfrau Exfrauen Exmann Fältchen Farnwedel Fetzchen Filou
    Fischlein Flügelchen Follower Gardinchen Gärtlein Gate Gedrängel Gefluche Geklapper Geklirre Gekrächze
    Geratter Gerumpel Geschimpfe Geschluchze Geseufze Gestampfe Getrampel Getuschel Gewimmer Gewusel
    Gezwitscher Gin Gischt Glöcklein Goblin Granny Gräslein Grüppchen Gutenachtkuss Häschen Hashtag
    Herzflattern Herzrasen Hoodie Hostel Instagram iPhone Irrlicht Irrlichter Jacuzzi Jetlag Kajal
    Kämmerlein Kandelaber Kännchen Kettlein Kirchlein Köfferchen Krokus Krönchen Lämmlein Lehnsessel
    Lichtlein Lidschlag Liedlein Like Löckchen Loft Look Lounge Mägdlein Makeup Mascara Met Mom
    Muffensausen Muffin Mum Mündchen Nachtmahr Navi Nerd Netflix Nippes Obstler Öhrchen Ork Outfit
    Paketchen Paladin Pesto Pfännchen Pfeifchen Plagegeist Playlist Plunder Poltergeist Poltergeister
    Popcorn Prosecco Pünktchen Quälgeist Quälgeister Reetdach Rehlein Ringlein Roomservice Rosé Röslein
    Schächtelchen Schälchen Schankmagd Schankraum Schlummertrunk Schnäuzchen Schokoeis Schühchen
    Schürhaken Scooter Scotch Secondhandladen Seelchen Shirt Shopping Smoothie Sneaker Söckchen Spa
    Spätzchen Sternlein Stout Style Suff SUV Tablet Täschchen Tätzchen Täubchen Tonic Törtchen Türlein
    Turteltäubchen Tussi Twist Vespa Völkchen Wägelchen Wänglein Wehwehchen Weiblein WhatsApp Whiskey
    Workout Zähneknirschen Zehennägel Zehennagel`,
}
