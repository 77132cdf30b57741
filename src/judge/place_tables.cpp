// The data of the index of places. All names are in NormText form. A line contains a name and what belongs to it; a
// line that begins with blanks continues the one before.
#include "judge/place_tables_internal.h"

namespace quillon::judge {

// The main name of each place with its other spellings. The states of Brazil are treated as the whole country, because
// nobody looks for a job in all of a state.
const std::string_view placeAliases = R"(
united states: usa, us, u s, u s a, united states of america, estados unidos, estados unidos da america, estados
  unidos de america, eua, ee uu, eeuu, vereinigte staaten, etats unis, stati uniti, verenigde staten, stany
  zjednoczone
united kingdom: uk, u k, great britain, britain, england, scotland, wales, northern ireland, reino unido, gra
  bretanha, gran bretana, inglaterra, escocia, grossbritannien, vereinigtes konigreich, royaume uni, verenigd
  koninkrijk, regno unito, wielka brytania, storbritannien, storbritannia
brazil: brasil, br, parana, santa catarina, rio grande do sul, minas gerais, bahia, goias, pernambuco, ceara, espirito
  santo, mato grosso, mato grosso do sul, maranhao, piaui, paraiba, alagoas, sergipe, tocantins, rondonia, roraima,
  amapa, rio grande do norte, bresil, brasilien, brasile, brazilie, brazylia
el salvador: san salvador, salwador
sao paulo: sp, sampa
rio de janeiro: rj
belo horizonte: bh
mexico: mx, mexiko, mexique, messico, meksyk
mexico city: cdmx, ciudad de mexico, miguel hidalgo
china: prc, cn, people s republic of china, mainland china, chine, cina, chiny, kina
vietnam: viet nam, vn, vietna, wietnam
turkey: turkiye, turquia, turkei, turquie, turchia, turkije, turcja, turkiet, tyrkiet, tyrkia
ho chi minh city: ho chi minh, hcmc, saigon
bonifacio global city: bgc
petah tikva: petah tiqva, petach tikva
the hague: den haag
antwerp: antwerpen
kyiv: kiev
xian: xi an
ivory coast: cote d ivoire, costa do marfim, costa d avorio, ivoorkust, elfenbenskusten, elfenbenskysten
turin: torino
seville: sevilla
germany: deutschland, alemanha, alemania, allemagne, duitsland, germania, niemcy, tyskland, nemecko, saksa
netherlands: the netherlands, holland, nl, holanda, paises baixos, paises bajos, nederland, niederlande, pays bas,
  paesi bassi, holandia, nederlanderna, nederlandene, nizozemsko, alankomaat, hollanti
spain: espana, espanha, spanien, espagne, spanje, spagna, hiszpania, spania, spanelsko, espanja
switzerland: schweiz, suisse, suica, suiza, svizzera, zwitserland, szwajcaria, sveits, svycarsko, sveitsi
czechia: czech republic, tchequia, chequia, republica tcheca, republica checa, tschechien, tchequie, cesko, cechia,
  tsjechie, czechy, tjeckien, tjekkiet, tsjekkia, tsekki
south korea: korea, republic of korea, coreia do sul, corea del sur, sudkorea, coree du sud, corea del sud, zuid
  korea, korea poludniowa, sydkorea, sor korea
united arab emirates: uae, emirados arabes unidos, emiratos arabes unidos, emirados arabes, vereinigte arabische
  emirate, emirats arabes unis, emirati arabi uniti, verenigde arabische emiraten, zjednoczone emiraty arabskie,
  forenade arabemiraten, de forenede arabiske emirater, de forente arabiske emirater
new york: ny, nyc, new york city
san francisco: sf
bay area: sf bay, sf bay area, san francisco bay area
washington dc: dc, district of columbia
munich: munchen, muenchen
cologne: koln, koeln
nuremberg: nurnberg, nuernberg
vienna: wien
zurich: zuerich
geneva: geneve, genf
lisbon: lisboa
prague: praha
warsaw: warszawa
krakow: cracow
milan: milano
rome: roma
copenhagen: kobenhavn
bengaluru: bangalore
mumbai: bombay
gurugram: gurgaon
latam: latin america, latinoamerica, america latina, south america, america do sul, america del sur, sudamerica,
  latinoamerica y el caribe
apac: asia pacific, asia
eu: european union, uniao europeia, union europea
nordics: nordic countries, scandinavia, paises nordicos
austria: osterreich, autriche, oostenrijk, osterrike, ostrig, rakousko, itavalta
france: franca, francia, frankreich, frankrijk, francja, frankrike, frankrig, francie, ranska
italy: italia, italien, italie, wlochy
japan: japao, japon, giappone, japonia
sweden: suecia, sverige, schweden, zweden, suede, svezia, szwecja, svedsko, ruotsi
norway: noruega, norge, noreg, norwegen, norvege, norvegia, noorwegen, norwegia, norsko, norja
denmark: dinamarca, danmark, danemark, danimarca, denemarken, dansko, tanska
finland: finlandia, suomi, finnland, finlande, finsko
iceland: islandia, islande, islanda, ijsland
ireland: irlanda, irland, irlande, ierland, irlandia, irsko, irlanti
belgium: belgica, belgie, belgique, belgien, belgio, belgia
luxembourg: luxemburgo, luxemburg, lussemburgo, luksemburg
poland: polonia, polska, pologne, polen, polsko, puola
hungary: hungria, ungarn, hongrie, ungheria, hongarije, wegry, madarsko, unkari
romania: romenia, rumania, rumanien, roumanie, roemenie, rumunia, rumaenien, rumunsko
greece: grecia, griechenland, grece, griekenland, grecja, grekland, graekenland, recko, kreikka
croatia: croacia, kroatien, hrvatska, croatie, croazia, kroatie, chorwacja, kroatia, chorvatsko
slovakia: eslovaquia, slowakei, slovensko, slovaquie, slovacchia, slowakije, slowacja, slovakien, slovakiet
slovenia: eslovenia, slowenien, slovenija, slovenie, slowenia, slovenien
latvia: letonia, lettland, lettonie, lettonia, letland, lotwa
lithuania: lituania, litauen, lituanie, litouwen, litwa
ukraine: ucrania, ucraina, oekraine, ukraina, ukrajina
cyprus: chipre, zypern, chypre, cipro, cypr, cypern, kypros
saudi arabia: arabia saudita, saudi arabien, arabie saoudite, saoedi arabie, arabia saudyjska, saudiarabien, arabia
  saudi
egypt: egito, egipto, agypten, egypte, egitto, egipt, egypten
morocco: marrocos, marruecos, maroc, marokko, marocco, maroko, marocko
south africa: africa do sul, sudafrica, sudafrika, afrique du sud, zuid afrika, republika poludniowej afryki,
  sydafrika, sor afrika
kenya: quenia, kenia
mozambique: mocambique, mosambik, mozambico, mozambik
singapore: singapura, singapur, singapour
new zealand: nova zelandia, nueva zelanda, neuseeland, nouvelle zelande, nuova zelanda, nieuw zeeland, nowa zelandia,
  nya zeeland
philippines: filipinas, philippinen, filippine, filipijnen, filipiny, filippinerna, filippinerne, filippinene
thailand: tailandia, thailande, thailandia, tajlandia
malaysia: malasia, malaisie, maleisie, malezja
ecuador: equador, equateur, ekwador
uruguay: uruguai, urugwaj
paraguay: paraguai, paragwaj
dominican republic: republica dominicana, dominikanische republik, republique dominicaine, repubblica dominicana,
  dominicaanse republiek, dominikana, dominikanska republiken, den dominikanske republik, den dominikanske republikk
puerto rico: porto rico, portorico, portoryko
portugal: portogallo, portugalia, portugalsko, portugali
bulgaria: bulgarien, bulgarie, bulgarije, bulharsko
serbia: serbien, serbie
bosnia and herzegovina: bosnien und herzegowina, bosnie herzegovine, bosnia ed erzegovina, bosnie en herzegovina,
  bosnia i hercegowina, bosnien och hercegovina, bosnien hercegovina, bosnia hercegovina, bosnia e herzegovina, bosnia
  y herzegovina
estonia: estland, estonie, estonsko, viro
albania: albanien, albanie
north macedonia: nordmazedonien, macedoine du nord, macedonia del nord, noord macedonie, macedonia polnocna,
  nordmakedonien, nord makedonia, macedonia do norte, macedonia del norte
montenegro: czarnogora
moldova: republik moldau, moldavie, moldavia, moldawia, moldavien
israel: israele, izrael
qatar: katar
bahrain: bahrein, bahrajn, barein
kuwait: koweit, koeweit, kuwejt
jordan: jordanien, jordanie, giordania, jordania
lebanon: libanon, liban, libano
tunisia: tunesien, tunisie, tunesie, tunezja, tunisien, tunez
armenia: armenien, armenie
azerbaijan: aserbaidschan, azerbaidjan, azerbaigian, azerbeidzjan, azerbejdzan, azerbajdzjan, aserbajdsjan,
  azerbaijao, azerbaiyan
iraq: irak, iraque
algeria: algerien, algerie, algerije, algieria, algeriet, argelia
mauritius: mauricio
ethiopia: athiopien, ethiopie, etiopia, etiopien
uganda: ouganda, oeganda
tanzania: tansania, tanzanie
cameroon: kamerun, cameroun, camerun, kameroen, camaroes
zambia: sambia, zambie
zimbabwe: simbabwe, zimbabue
botswana: botsuana
namibia: namibie
argentina: argentinien, argentine, argentinie, argentyna
colombia: kolumbien, colombie, kolumbia
chile: cile
peru: perou
bolivia: bolivien, bolivie, boliwia
venezuela: wenezuela
costa rica: kostaryka
guatemala: gwatemala
nicaragua: nikaragua
jamaica: jamaika, jamaique, giamaica, jamajka
trinidad and tobago: trinidad und tobago, trinite et tobago, trinidad e tobago, trinidad en tobago, trynidad i tobago,
  trinidad och tobago, trinidad og tobago, trinidad y tobago
bahamas: bahamy
barbados: barbade
canada: kanada
australia: australien, australie
indonesia: indonesien, indonesie, indonezja
taiwan: tajwan
pakistan: paquistao
bangladesh: bangladesch, bangladesz, banglades
cambodia: kambodscha, cambodge, cambogia, cambodja, kambodza, kambodja, kambodsja, camboja, camboya
mongolia: mongolei, mongolie, mongoliet
bermuda: bermudes, bermudy, bermudas
cayman islands: kaimaninseln, iles caimans, isole cayman, kaaimaneilanden, kajmany, caymanoarna, caymanoerne,
  caymanoyene, ilhas cayman, islas caiman
europe: europa
north america: america do norte, america del norte, norteamerica, norte america)";

// Countries by region, each under the name that stands first in its row of placeAliases: "czechia"
// here, not "czech republic". A country without other spellings, such as malta or oman, has no row
// there and appears under its single name. regionParents puts europe into emea, so emea lists just
// the countries outside europe, and americas holds just bermuda and cayman islands because latam
// and north america hang below it. A new European country therefore goes into the europe row and
// not into emea as well. Read without regionParents, the two wide rows look far too short.
const std::string_view regionCountries = R"(
europe: united kingdom, ireland, france, germany, spain, portugal, italy, netherlands, belgium, luxembourg,
  switzerland, austria, poland, czechia, slovakia, hungary, romania, bulgaria, greece, croatia, slovenia, serbia,
  bosnia and herzegovina, estonia, latvia, lithuania, sweden, norway, denmark, finland, iceland, ukraine, malta,
  cyprus, albania, north macedonia, montenegro, moldova
eu: ireland, france, germany, spain, portugal, italy, netherlands, belgium, luxembourg, austria, poland, czechia,
  slovakia, hungary, romania, bulgaria, greece, croatia, slovenia, estonia, latvia, lithuania, sweden, denmark,
  finland, malta, cyprus
emea: israel, turkey, united arab emirates, saudi arabia, qatar, bahrain, kuwait, oman, jordan, lebanon, egypt,
  morocco, tunisia, south africa, nigeria, kenya, ghana, armenia, azerbaijan, iraq, algeria, senegal, mauritius,
  ethiopia, uganda, tanzania, rwanda, cameroon, ivory coast, zambia, zimbabwe, botswana, namibia, mozambique,
  angola
latam: brazil, mexico, argentina, colombia, chile, peru, uruguay, paraguay, bolivia, ecuador, venezuela,
  costa rica, panama, guatemala, honduras, el salvador, nicaragua, dominican republic, cuba, puerto rico, jamaica,
  trinidad and tobago, bahamas, barbados
north america: united states, canada, mexico
apac: india, china, japan, south korea, singapore, australia, new zealand, indonesia, philippines, vietnam,
  thailand, malaysia, taiwan, hong kong, pakistan, bangladesh, sri lanka, myanmar, nepal, cambodia, mongolia,
  macau
dach: germany, austria, switzerland
nordics: sweden, norway, denmark, finland, iceland
benelux: belgium, netherlands, luxembourg
americas: bermuda, cayman islands)";

// Regions that lie in larger regions.
const std::string_view regionParents = R"(
europe: emea
dach: europe
nordics: europe
benelux: europe
latam: americas
north america: americas)";

// Cities and areas, and the places in them.
const std::string_view metroAreas = R"(
bay area: san francisco, south san francisco, palo alto, mountain view, oakland, san jose, menlo park, sunnyvale,
  santa clara, redwood city, san mateo, berkeley, cupertino, fremont, emeryville, burlingame, foster city,
  san bruno, los gatos, milpitas, san ramon, pleasanton, walnut creek, san leandro, daly city, san rafael, san carlos,
  hayward ca, campbell ca, newark ca
new york: brooklyn, manhattan, queens, bronx, staten island, long island city
los angeles: playa vista, van nuys, woodland hills)";

// Large cities, and the towns nearby from which people go to work there. None of them lies in another. If a name is
// ambiguous, its state stands behind it.
const std::string_view suburbs = R"(
new york: jersey city, hoboken, newark, weehawken, secaucus, white plains, yonkers, new rochelle, bayonne nj,
  fort lee nj, paramus, great neck
seattle: bellevue, redmond, kirkland, renton wa, bothell, issaquah, tacoma, everett wa, tukwila, mercer island
los angeles: santa monica, culver city, pasadena, burbank, long beach, glendale ca, torrance ca, el segundo,
  inglewood ca, beverly hills, west hollywood, manhattan beach, redondo beach, calabasas, santa clarita
austin: round rock, cedar park, pflugerville, georgetown tx, leander tx, san marcos tx, lakeway tx, kyle tx
dallas: fort worth, plano, irving, frisco tx, richardson tx, arlington tx, garland tx, mckinney tx, allen tx,
  carrollton tx, addison tx, grapevine tx, southlake, denton tx, lewisville, coppell, farmers branch, grand prairie,
  westlake tx, mesquite tx, flower mound, las colinas
houston: sugar land, the woodlands, katy tx, pearland, pasadena tx, league city, missouri city, spring tx, baytown
boston: cambridge ma, somerville ma, waltham ma, newton ma, burlington ma, lexington ma, quincy ma, framingham ma,
  needham ma, woburn, brookline ma, watertown ma, natick, medford ma, braintree ma, wellesley, bedford ma
chicago: evanston, naperville, schaumburg, oak brook, rosemont il, deerfield il, northbrook, skokie, lisle il,
  downers grove, oak park il, aurora il, arlington heights, des plaines, lake forest il, hoffman estates, oakbrook
denver: aurora co, lakewood co, englewood co, littleton co, centennial co, westminster co, broomfield, golden co,
  greenwood village, lone tree, arvada, highlands ranch, thornton co
atlanta: alpharetta, marietta ga, sandy springs, roswell ga, duluth ga, norcross, decatur ga, kennesaw, dunwoody,
  johns creek, smyrna ga, peachtree corners
miami: fort lauderdale, miami beach, coral gables, doral fl, hialeah, boca raton, hollywood fl, aventura fl,
  pompano beach, weston fl, plantation fl, sunrise fl, miramar fl, miami lakes
philadelphia: king of prussia, conshohocken, malvern pa, camden nj, cherry hill, bala cynwyd, radnor pa, horsham pa,
  mount laurel
washington dc: reston, herndon, mclean, tysons, tysons corner, arlington va, alexandria va, bethesda md,
  silver spring, rockville md, gaithersburg, fairfax va, vienna va, chantilly va, falls church, ashburn va,
  sterling va, college park md, chevy chase
phoenix: scottsdale, tempe, mesa az, chandler az, gilbert az, glendale az, peoria az
minneapolis: st paul, saint paul, bloomington mn, eden prairie, minnetonka, edina mn, plymouth mn, maple grove
detroit: dearborn, troy mi, southfield mi, warren mi, auburn hills, farmington hills, royal oak, livonia mi, novi mi
san diego: la jolla, carlsbad ca, chula vista, oceanside ca
portland: beaverton, hillsboro or, gresham or, tigard, lake oswego, tualatin
tampa: st petersburg fl, clearwater fl, brandon fl
orlando: winter park, lake mary, kissimmee, maitland fl
raleigh: durham nc, cary nc, chapel hill, research triangle, research triangle park, morrisville nc
charlotte: fort mill, concord nc, huntersville
nashville: franklin tn, brentwood tn, murfreesboro
salt lake city: lehi, draper ut, south jordan, west valley city, sandy ut, cottonwood heights, murray ut
st louis: chesterfield mo, clayton mo, st charles mo
kansas city: overland park, lenexa, olathe, leawood
baltimore: towson, columbia md, hunt valley
las vegas: henderson nv, north las vegas
sacramento: folsom ca, roseville ca, rancho cordova, elk grove ca
indianapolis: carmel in, fishers in
columbus: dublin oh, westerville, new albany
cleveland: beachwood oh, independence oh
cincinnati: blue ash, mason oh
pittsburgh: cranberry township, canonsburg
milwaukee: brookfield wi, wauwatosa, waukesha
sao paulo: guarulhos, osasco, santo andre, sao bernardo do campo, sao caetano do sul, barueri, jandira, diadema sp,
  maua sp, taboao da serra, cotia sp, carapicuiba, itaquaquecetuba, mogi das cruzes, suzano sp, embu das artes,
  itapecerica da serra, santana de parnaiba, itapevi, ferraz de vasconcelos, aruja, cajamar, caieiras,
  ribeirao pires, franco da rocha, francisco morato, alphaville sp
rio de janeiro: niteroi, sao goncalo, duque de caxias, nova iguacu, belford roxo, sao joao de meriti, nilopolis,
  mesquita rj, queimados rj, itaborai, marica rj, mage rj, itaguai
belo horizonte: contagem, betim, nova lima, ribeirao das neves, santa luzia mg, sabara mg, vespasiano mg,
  lagoa santa, ibirite
recife: olinda, jaboatao, jaboatao dos guararapes, paulista pe, cabo de santo agostinho, camaragibe, igarassu,
  ipojuca, abreu e lima
porto alegre: canoas, gravatai, viamao, novo hamburgo, sao leopoldo, cachoeirinha, alvorada rs, esteio rs,
  sapucaia do sul, guaiba
curitiba: sao jose dos pinhais, colombo pr, pinhais, araucaria pr, campo largo pr, fazenda rio grande,
  almirante tamandare, piraquara
fortaleza: caucaia, maracanau, eusebio ce, aquiraz, maranguape
salvador: lauro de freitas, camacari, simoes filho
vitoria es: vila velha, cariacica, serra es
natal rn: parnamirim
florianopolis: sao jose sc, palhoca, biguacu
goiania: aparecida de goiania, trindade go, senador canedo
belem: ananindeua, marituba
joao pessoa: cabedelo, bayeux
sao luis: sao jose de ribamar, paco do lumiar
brasilia: taguatinga, ceilandia, aguas claras df, valparaiso de goias, luziania
campinas: vinhedo, valinhos, hortolandia, sumare, paulinia, indaiatuba, americana sp, jaguariuna
santos: sao vicente sp, praia grande sp, cubatao, guaruja
sao jose dos campos: jacarei, taubate, cacapava
sorocaba: votorantim sp)";

// The cities of Brazil by state; the towns around them are in the same state. In some states the first city has the
// state's name. Behind another city that name means the state: "Campinas, São Paulo, Brazil".
const std::string_view brazilCities = R"(
sp: sao paulo, campinas, ribeirao preto, sao jose dos campos, sorocaba, santos, jundiai, piracicaba,
  sao jose do rio preto
rj: rio de janeiro
mg: belo horizonte, uberlandia, juiz de fora
pr: curitiba, londrina, maringa, ponta grossa, cascavel, foz do iguacu
sc: florianopolis, joinville, blumenau, itajai, balneario camboriu, chapeco, criciuma
rs: porto alegre, caxias do sul, pelotas
pe: recife
ba: salvador
ce: fortaleza
es: vitoria es
rn: natal rn
df: brasilia
go: goiania
am: manaus
pa: belem
pb: joao pessoa
al: maceio
se: aracaju
pi: teresina
ma: sao luis
ms: campo grande
mt: cuiaba)";

// Further towns of Brazil by state. They aren't places of their own: for people who live there, only the state must be
// known.
const std::string_view brazilTowns = R"(
sp: bauru, sao carlos
rj: campos dos goytacazes, petropolis, volta redonda, macae
mg: uberaba, montes claros, governador valadares, ipatinga, divinopolis, sete lagoas, pouso alegre, pocos de caldas,
  itajuba
pr: guarapuava
sc: jaragua do sul
rs: santa maria rs, passo fundo, bento goncalves
pe: caruaru, petrolina
ba: feira de santana, vitoria da conquista, ilheus, itabuna, juazeiro, porto seguro
ce: sobral, juazeiro do norte
rn: mossoro
go: anapolis
pa: santarem pa, maraba
pb: campina grande
al: arapiraca
ma: imperatriz
ms: dourados
mt: varzea grande, rondonopolis
to: palmas to, araguaina
ro: porto velho, ji parana
ac: rio branco
ap: macapa
rr: boa vista rr)";

// Cities by country, in the main spelling: "munich" and "the hague", not "munchen" or "den haag".
// Brazil has no row because brazilCities lists its cities by state. The united states row names
// bay area in place of san francisco, so the way from that city to its country goes through
// metroAreas: san francisco, bay area, united states. Names that occur twice are kept apart by an
// addition: "san jose costa rica" here against "san jose" in the bay area, "dublin" here against
// "dublin oh" near columbus, "colombo" here against "colombo pr" near curitiba. Some entries are
// regions, such as jalisco, guangdong and kanagawa.
const std::string_view countryCities = R"(
mexico: mexico city, guadalajara, monterrey, nuevo leon, jalisco, zapopan, queretaro, tijuana, cancun
costa rica: heredia, escazu, alajuela, san jose costa rica
dominican republic: santo domingo
argentina: buenos aires
colombia: bogota, medellin
chile: santiago
peru: lima
uruguay: montevideo
united kingdom: london, manchester, edinburgh, bristol, glasgow, leeds, belfast, liverpool, sheffield, nottingham,
  cardiff, newcastle upon tyne
ireland: dublin, galway, limerick
france: paris, lyon, toulouse, nantes, lille, bordeaux, grenoble, marseille, puteaux, rueil malmaison,
  sophia antipolis
germany: berlin, munich, hamburg, frankfurt, cologne, stuttgart, nuremberg, dusseldorf, leipzig, dresden,
  karlsruhe, hannover, heilbronn, aachen, kleinmachnow, hoppegarten, bonn
netherlands: amsterdam, rotterdam, utrecht, eindhoven, nijmegen, the hague, groningen, delft, leiden
belgium: brussels, antwerp, ghent
portugal: lisbon, porto, braga
spain: madrid, barcelona, malaga, seville, bilbao
italy: milan, rome, turin, bologna, campobasso
austria: vienna, salzburg, graz
switzerland: zurich, geneva, lausanne, adliswil
sweden: stockholm
norway: oslo
denmark: copenhagen
finland: helsinki
poland: warsaw, krakow, wroclaw, gdansk, poznan, katowice, lodz
czechia: prague, brno
hungary: budapest
romania: bucharest, cluj napoca, iasi, timisoara
greece: athens
estonia: tallinn
latvia: riga
lithuania: vilnius, kaunas
slovakia: bratislava
croatia: zagreb
serbia: belgrade, novi sad
bulgaria: sofia
ukraine: kyiv, lviv, kharkiv
turkey: istanbul, ankara
israel: tel aviv, jerusalem, haifa, herzliya, yokneam, petah tikva, raanana, netanya, ramat gan, rehovot
united arab emirates: dubai, abu dhabi
saudi arabia: riyadh, jeddah, dammam
qatar: doha
jordan: amman
egypt: cairo
south africa: johannesburg, cape town, durban, pretoria
nigeria: lagos
kenya: nairobi
senegal: dakar
armenia: yerevan
canada: toronto, vancouver, montreal, ottawa, calgary, edmonton, winnipeg, mississauga, kitchener, mount royal,
  rexdale
india: bengaluru, hyderabad, pune, chennai, mumbai, gurugram, noida, new delhi, delhi, ahmedabad, kolkata, jaipur,
  kochi, coimbatore, indore, chandigarh, thiruvananthapuram, nagpur, vadodara, gandhinagar, gift city, haridwar,
  pondicherry, assam
pakistan: islamabad, karachi, lahore
bangladesh: dhaka
sri lanka: colombo
nepal: kathmandu
myanmar: yangon
china: shanghai, beijing, shenzhen, guangzhou, hangzhou, suzhou, nanjing, chengdu, wuhan, xian, jiangsu,
  guangdong, zhejiang, dalian, tianjin
taiwan: taipei, hsinchu, taichung, kaohsiung
japan: tokyo, osaka, kyoto, yokohama, kanagawa, fukuoka
south korea: seoul, busan, pangyo
philippines: manila, makati, taguig, bonifacio global city, quezon city, pasig, cebu
indonesia: jakarta, bandung, surabaya, karawang
malaysia: kuala lumpur, penang, cyberjaya, petaling jaya
vietnam: ho chi minh city, hanoi, da nang
thailand: bangkok
australia: sydney, melbourne, canberra, brisbane, adelaide, perth, hobart, gold coast, north rocks
new zealand: auckland, wellington
united states: new york, bay area, seattle, los angeles, austin, boston, chicago, denver, atlanta, miami, dallas,
  houston, philadelphia, san diego, portland, phoenix, salt lake city, pittsburgh, minneapolis, nashville,
  raleigh, washington dc, ann arbor, detroit, columbus, cincinnati, cleveland, indianapolis, charlotte, baltimore,
  tampa, orlando, jacksonville, las vegas, sacramento, irvine, st louis, kansas city, milwaukee, madison, omaha,
  new orleans, louisville, memphis, boulder, longmont, provo, hartford, stamford, princeton, moonachie, runnemede,
  boise, honolulu)";

// Regions of other countries that people write behind a town: "Otley, West Yorkshire", "Naas, Co. Kildare".
const std::string_view countryParts = R"(
gb: north yorkshire, south yorkshire, west yorkshire, east yorkshire, east riding of yorkshire, yorkshire, lancashire,
  cheshire, hampshire, derbyshire, nottinghamshire, leicestershire, lincolnshire, northamptonshire, warwickshire,
  staffordshire, worcestershire, gloucestershire, oxfordshire, buckinghamshire, hertfordshire, bedfordshire,
  cambridgeshire, wiltshire, shropshire, herefordshire, berkshire, devon, cornwall, dorset, somerset, east sussex,
  west sussex, sussex, kent, essex, surrey, suffolk, norfolk, cumbria, northumberland, tyne and wear, merseyside,
  greater manchester, west midlands, east midlands, greater london, durham, isle of wight, aberdeenshire, lanarkshire,
  ayrshire, renfrewshire, antrim, down, armagh, tyrone, fermanagh
ie: carlow, cavan, clare, cork, donegal, dublin, galway, kerry, kildare, kilkenny, laois, leitrim, limerick, longford,
  louth, mayo, meath, monaghan, offaly, roscommon, sligo, tipperary, waterford, westmeath, wexford, wicklow
de: baden wurttemberg, bayern, bavaria, brandenburg, hessen, hesse, mecklenburg vorpommern, niedersachsen,
  lower saxony, nordrhein westfalen, north rhine westphalia, nrw, rheinland pfalz, rhineland palatinate, saarland,
  sachsen anhalt, sachsen, saxony, schleswig holstein, thuringen, thuringia
at: steiermark, styria, oberosterreich, upper austria, niederosterreich, lower austria, tirol, tyrol, vorarlberg,
  karnten, carinthia, burgenland
ch: aargau, thurgau, graubunden, appenzell, ticino
nl: noord holland, zuid holland, noord brabant, gelderland, overijssel, friesland, flevoland, drenthe
fr: ile de france, auvergne rhone alpes, nouvelle aquitaine, occitanie, hauts de france, grand est,
  provence alpes cote d azur, pays de la loire, bretagne, normandie, bourgogne franche comte, centre val de loire
es: andalucia, andalusia, cataluna, catalunya, catalonia, comunidad valenciana, comunitat valenciana,
  comunidad de madrid, galicia, pais vasco, euskadi, castilla y leon, castilla la mancha, extremadura, asturias,
  cantabria, navarra, islas baleares, islas canarias
pt: algarve, alentejo, aveiro, coimbra, evora, faro, leiria, santarem, setubal, viana do castelo, vila real, viseu
it: lombardia, lombardy, piemonte, piedmont, toscana, tuscany, lazio, veneto, emilia romagna, liguria, puglia, sicilia,
  sicily, sardegna, sardinia, friuli venezia giulia, trentino alto adige
au: new south wales, nsw, queensland, qld, western australia, south australia, tasmania, northern territory,
  australian capital territory)";

// Unlike the tables with colons, this one is a single list parted by commas. In each entry the
// code ends at the first blank and the rest is the name, so "nc north carolina" means nc and
// "north carolina". The names are the row names of stateCities, and the codes are the endings that
// tell towns apart in suburbs, as in "arlington tx" and "arlington va". The fifty states are
// joined by dc, whose name is that of the city, "washington dc", while plain "washington" is the
// state of wa. For ny, state and city share the name "new york". Puerto rico is treated as a
// country and stands in countryCodes2.
const std::string_view usStates = R"(
ak alaska, al alabama, ar arkansas, az arizona, ca california, co colorado, ct connecticut, dc washington dc,
  de delaware, fl florida, ga georgia, hi hawaii, ia iowa, id idaho, il illinois, in indiana, ks kansas,
  ky kentucky, la louisiana, ma massachusetts, md maryland, me maine, mi michigan, mn minnesota, mo missouri,
  ms mississippi, mt montana, nc north carolina, nd north dakota, ne nebraska, nh new hampshire, nj new jersey,
  nm new mexico, nv nevada, ny new york, oh ohio, ok oklahoma, or oregon, pa pennsylvania, ri rhode island,
  sc south carolina, sd south dakota, tn tennessee, tx texas, ut utah, va virginia, vt vermont, wa washington,
  wi wisconsin, wv west virginia, wy wyoming)";

// Well-known cities of these states. Most other towns share their names with towns in other states.
const std::string_view stateCities = R"(
california: bay area, los angeles, san diego, sacramento, irvine
washington: seattle
texas: austin, dallas, houston, plano, irving
massachusetts: boston
illinois: chicago
colorado: denver, boulder, longmont
georgia: atlanta
florida: miami, tampa, orlando, jacksonville
pennsylvania: philadelphia, pittsburgh
oregon: portland
arizona: phoenix, scottsdale, tempe
utah: salt lake city, lehi, provo
minnesota: minneapolis
tennessee: nashville, memphis
north carolina: raleigh, charlotte
michigan: ann arbor, detroit
ohio: columbus, cincinnati, cleveland
indiana: indianapolis
maryland: baltimore
nevada: las vegas
missouri: st louis, kansas city
wisconsin: milwaukee, madison
nebraska: omaha
louisiana: new orleans
kentucky: louisville
virginia: reston, herndon, mclean, tysons, tysons corner
connecticut: hartford, stamford
new jersey: jersey city, hoboken, princeton, newark, moonachie, runnemede
idaho: boise
hawaii: honolulu
ontario: toronto, ottawa, mississauga, kitchener, rexdale
quebec: montreal, mount royal
british columbia: vancouver
alberta: calgary, edmonton
manitoba: winnipeg)";

// The ten provinces and three territories of Canada, written like usStates. No code here occurs in
// usStates, so a two-letter ending such as "on" or "tx" fits at most one of these two tables.
// Against other tables the codes do clash: nl is also netherlands, pe is peru and sk is slovakia
// in countryCodes2, and nt is also northern territory in auStates. The country must therefore be
// settled before this table is used. Names have no accents, so that "quebec" here equals the row
// name in stateCities, which holds provinces next to the American states.
const std::string_view caProvinces = R"(
on ontario, qc quebec, bc british columbia, ab alberta, mb manitoba, sk saskatchewan, ns nova scotia,
  nb new brunswick, nl newfoundland and labrador, pe prince edward island, nt northwest territories, nu nunavut,
  yt yukon)";

// Six states and two territories, with codes of two or three letters, so the length of a code
// doesn't tell whether it belongs here. The code wa is western australia in this table and
// washington in usStates: "Perth, WA" and "Seattle, WA" differ only by the city, and a caller has
// to know the country to choose the table. In the same way sa is south australia here and saudi
// arabia in countryCodes2. The name victoria is ambiguous too, because townRegions also has it as
// a city of British Columbia.
const std::string_view auStates = R"(
nsw new south wales, vic victoria, qld queensland, wa western australia, sa south australia, tas tasmania,
  act australian capital territory, nt northern territory)";

// Each province has the name of its capital, or of its two capitals.
const std::string_view itProvinces = R"(
ag Agrigento, al Alessandria, an Ancona, ao Aosta, ap Ascoli Piceno, aq L'Aquila, ar Arezzo, at Asti, av Avellino,
  ba Bari, bg Bergamo, bi Biella, bl Belluno, bn Benevento, bo Bologna, br Brindisi, bs Brescia,
  bt Barletta-Andria-Trani, bz Bolzano, ca Cagliari, cb Campobasso, ce Caserta, ch Chieti, cl Caltanissetta, cn Cuneo,
  co Como, cr Cremona, cs Cosenza, ct Catania, cz Catanzaro, en Enna, fc Forlì-Cesena, fe Ferrara, fg Foggia,
  fi Firenze, fm Fermo, fr Frosinone, ge Genova, go Gorizia, gr Grosseto, im Imperia, is Isernia, kr Crotone, lc Lecco,
  le Lecce, li Livorno, lo Lodi, lt Latina, lu Lucca, mb Monza e Brianza, mc Macerata, me Messina, mi Milano,
  mn Mantova, mo Modena, ms Massa-Carrara, mt Matera, na Napoli, no Novara, nu Nuoro, or Oristano, pa Palermo,
  pc Piacenza, pd Padova, pe Pescara, pg Perugia, pi Pisa, pn Pordenone, po Prato, pr Parma, pt Pistoia,
  pu Pesaro e Urbino, pv Pavia, pz Potenza, ra Ravenna, rc Reggio Calabria, re Reggio Emilia, rg Ragusa, ri Rieti,
  rm Roma, rn Rimini, ro Rovigo, sa Salerno, si Siena, so Sondrio, sp La Spezia, sr Siracusa, ss Sassari,
  su Sud Sardegna, sv Savona, ta Taranto, te Teramo, tn Trento, to Torino, tp Trapani, tr Terni, ts Trieste, tv Treviso,
  ud Udine, va Varese, vb Verbano-Cusio-Ossola, vc Vercelli, ve Venezia, vi Vicenza, vr Verona, vt Viterbo,
  vv Vibo Valentia)";

// The regions of countries with their larger towns, as forms in these countries list them.
const std::string_view townRegions = R"(
au New South Wales: sydney, wollongong, parramatta, coffs harbour, wagga wagga
au Victoria: melbourne, geelong, ballarat, bendigo
au Queensland: brisbane, gold coast, sunshine coast, townsville, cairns, toowoomba
au Western Australia: perth, fremantle
au South Australia: adelaide
au Tasmania: hobart, launceston
au Australian Capital Territory: canberra
au Northern Territory: darwin, alice springs
ca Ontario: toronto, ottawa, mississauga, brampton, hamilton, kitchener, waterloo, markham, oakville
ca Quebec: montreal, quebec, quebec city, laval, gatineau, sherbrooke, longueuil
ca British Columbia: vancouver, victoria, burnaby, surrey, richmond, kelowna
ca Alberta: calgary, edmonton
ca Manitoba: winnipeg
ca Saskatchewan: saskatoon, regina
ca Nova Scotia: halifax
de Baden-Württemberg: stuttgart, karlsruhe, mannheim, freiburg, freiburg im breisgau, heidelberg, ulm, heilbronn,
  pforzheim, reutlingen, tubingen, konstanz, friedrichshafen, ravensburg
de Bayern: munchen, munich, nurnberg, nuremberg, augsburg, regensburg, ingolstadt, wurzburg, furth, erlangen, bamberg,
  bayreuth, lindau, kempten, passau, rosenheim
de Berlin: berlin
de Brandenburg: potsdam, cottbus
de Bremen: bremen, bremerhaven
de Hamburg: hamburg
de Hessen: frankfurt, frankfurt am main, wiesbaden, kassel, darmstadt, offenbach, giessen, marburg, fulda
de Mecklenburg-Vorpommern: rostock, schwerin, greifswald, stralsund
de Niedersachsen: hannover, braunschweig, oldenburg, osnabruck, wolfsburg, gottingen, hildesheim
de Nordrhein-Westfalen: koln, cologne, dusseldorf, dortmund, essen, duisburg, bochum, wuppertal, bielefeld, bonn,
  munster, monchengladbach, gelsenkirchen, aachen, krefeld, oberhausen, hagen, paderborn, leverkusen, siegen
de Rheinland-Pfalz: mainz, ludwigshafen, koblenz, trier, kaiserslautern
de Saarland: saarbrucken
de Sachsen: leipzig, dresden, chemnitz, zwickau, gorlitz
de Sachsen-Anhalt: magdeburg, halle, halle saale, dessau
de Schleswig-Holstein: kiel, lubeck, flensburg
de Thüringen: erfurt, jena, gera, weimar
at Wien: wien, vienna
at Steiermark: graz
at Oberösterreich: linz, wels
at Tirol: innsbruck
at Kärnten: klagenfurt, villach
at Vorarlberg: bregenz, dornbirn, feldkirch
at Niederösterreich: st polten
nl Noord-Holland: amsterdam, haarlem, alkmaar, hilversum
nl Zuid-Holland: rotterdam, den haag, the hague, leiden, delft, dordrecht
nl Noord-Brabant: eindhoven, tilburg, breda, den bosch, s hertogenbosch
nl Gelderland: nijmegen, arnhem, apeldoorn
nl Overijssel: enschede, zwolle, deventer
nl Limburg: maastricht, venlo
nl Flevoland: almere, lelystad
nl Friesland: leeuwarden
pt Porto: porto, vila nova de gaia, matosinhos, gondomar, maia, valongo, povoa de varzim
pt Lisboa: lisboa, lisbon, sintra, cascais, amadora, oeiras, loures, odivelas, vila franca de xira
pt Setúbal: setubal, almada, seixal, barreiro, montijo, palmela
pt Braga: braga, guimaraes, vila nova de famalicao, barcelos
pt Aveiro: aveiro, santa maria da feira, ovar, espinho, agueda
pt Faro: faro, portimao, loule, albufeira, olhao, lagos
pt Coimbra: coimbra, figueira da foz
pt Leiria: leiria, caldas da rainha, marinha grande
es Asturias: oviedo, gijon
es Pontevedra: vigo, pontevedra
es A Coruña: a coruna, la coruna, santiago de compostela
es Bizkaia: bilbao, barakaldo
es Gipuzkoa: san sebastian, donostia
es Navarra: pamplona
es Madrid: madrid, mostoles, alcala de henares, getafe, leganes, alcorcon, alcobendas
es Barcelona: barcelona, badalona, terrassa, sabadell, l hospitalet de llobregat
es Alicante: alicante, elche
es Cádiz: cadiz, jerez de la frontera, algeciras
es Málaga: malaga, marbella
in Karnataka: bengaluru, bangalore, mysuru, mysore, mangaluru
in Maharashtra: mumbai, pune, nagpur, nashik, thane, navi mumbai
in Tamil Nadu: chennai, coimbatore, madurai
in Telangana: hyderabad
in West Bengal: kolkata
in Gujarat: ahmedabad, surat, vadodara, gandhinagar
in Uttar Pradesh: noida, lucknow, kanpur, ghaziabad
in Haryana: gurugram, gurgaon, faridabad
in Kerala: kochi, thiruvananthapuram, kozhikode
in Rajasthan: jaipur, udaipur, jodhpur
in Madhya Pradesh: indore, bhopal
mx Jalisco: guadalajara, zapopan
mx Nuevo León: monterrey
mx Ciudad de México: ciudad de mexico, mexico city, cdmx
mx Baja California: tijuana, mexicali
mx Yucatán: merida
mx Quintana Roo: cancun)";

// Two-letter country codes as in ISO 3166-1, which is why the United Kingdom is gb; the everyday
// "uk" is one of its other spellings in placeAliases. The rows of countryParts and townRegions
// begin with codes from this table, so a code that is changed here must be changed there too.
// Several codes also mean American states: ca is canada or california, de is germany or delaware,
// in is india or indiana, co is colombia or colorado. A bare "CA" is therefore no proof of Canada,
// and the caller's choice of table decides what the code means.
const std::string_view countryCodes2 = R"(
us united states, ca canada, mx mexico, br brazil, ar argentina, cl chile, co colombia, pe peru, uy uruguay,
  py paraguay, bo bolivia, ec ecuador, ve venezuela, cr costa rica, pa panama, gt guatemala,
  do dominican republic, pr puerto rico, gb united kingdom, ie ireland, fr france, de germany, es spain,
  pt portugal, it italy, nl netherlands, be belgium, lu luxembourg, ch switzerland, at austria, pl poland,
  cz czechia, sk slovakia, hu hungary, ro romania, bg bulgaria, gr greece, hr croatia, si slovenia, rs serbia,
  ee estonia, lv latvia, lt lithuania, se sweden, no norway, dk denmark, fi finland, is iceland, ua ukraine,
  mt malta, cy cyprus, il israel, tr turkey, ae united arab emirates, sa saudi arabia, qa qatar, eg egypt,
  ma morocco, za south africa, ng nigeria, ke kenya, ao angola, mz mozambique, in india, cn china, jp japan,
  kr south korea, sg singapore, au australia, nz new zealand, id indonesia, ph philippines, vn vietnam, th thailand,
  my malaysia, tw taiwan, hk hong kong, pk pakistan, bd bangladesh, lk sri lanka)";

// Three-letter codes of ISO 3166-1, with the same country names as in the other tables, so that
// "de" and "deu" both lead to "germany". They can't be made from the two-letter codes or from the
// English names: switzerland is che, croatia is hrv, and china is cn in the one table and chn in
// the other. The two tables don't cover the same countries. Jordan has a code just here, as jor,
// and peru just in countryCodes2, as pe, so finding nothing in one table doesn't mean that the
// country is unknown. The code can is also an English word, which makes this table unfit for
// scanning running text.
const std::string_view countryCodes3 = R"(
usa united states, can canada, mex mexico, bra brazil, arg argentina, chl chile, col colombia, ury uruguay,
  pry paraguay, ecu ecuador, cri costa rica, gtm guatemala, dom dominican republic, gbr united kingdom,
  irl ireland, fra france, deu germany, esp spain, prt portugal, ita italy, nld netherlands, bel belgium,
  lux luxembourg, che switzerland, aut austria, pol poland, cze czechia, svk slovakia, hun hungary, rou romania,
  bgr bulgaria, grc greece, hrv croatia, svn slovenia, srb serbia, lva latvia, ltu lithuania, swe sweden,
  nor norway, dnk denmark, ukr ukraine, cyp cyprus, mlt malta, isr israel, tur turkey, sau saudi arabia,
  qat qatar, jor jordan, egy egypt, tun tunisia, zaf south africa, nga nigeria, ken kenya, mus mauritius,
  ind india, chn china, jpn japan, kor south korea, sgp singapore, aus australia, nzl new zealand, idn indonesia,
  phl philippines, vnm vietnam, tha thailand, mys malaysia, twn taiwan, hkg hong kong, pak pakistan,
  bgd bangladesh, lka sri lanka, mmr myanmar, npl nepal)";

// Looks a code up in one of the code tables and gives the name exactly as the table writes it.
// Most tables give a name in NormText form that can be used at once as a row name elsewhere: gb
// gives "united kingdom", a row of countryCities. From itProvinces comes a name for display, such
// as "Forlì-Cesena" for fc. The caller picks the table, and with it the meaning: "WA" gives
// "washington" from usStates and "western australia" from auStates. The lookup works from code to
// name, not back, so passing "texas" finds nothing.
std::string_view nameIn(std::string_view codes, std::string_view code) {
  // The codes in the tables are in lower case, so the input is brought to that form first: " TX "
  // becomes "tx". This also means that a table entry with a capital letter in its code could never
  // be found, although capitals in the names do no harm. Just case and surrounding blanks are
  // evened out. Signs inside the code stay, so "D.C." becomes "d.c." and doesn't equal dc. The
  // result is kept in a string of its own and made once, before the walk, because it is compared
  // with every code that eachCode hands over.
  const std::string wanted = text::lower(text::trim(code));
  // Empty until a code matches, and so also the answer for an unknown or blank code; there is no
  // error and no exception for it here. Callers have to test for empty before they use the name. A
  // view made this way has a null data pointer, so it must not be passed on to a function that
  // expects a C string.
  std::string_view name;
  // The lambda holds references to wanted and name, which are locals of this call. That works
  // because it is used while eachCode runs, and the result is read directly afterwards; a callback
  // kept for later would point at variables that no longer exist. It returns nothing and so can't
  // ask for the walk to end at a match. A lookup costs a pass over the table, which is little for
  // lists of this size, but counts if it is done for each word of a long text.
  eachCode(codes, [&](std::string_view known, std::string_view its) {
    // The whole code must be equal, not just its beginning: "in" doesn't match ind, and "ch"
    // doesn't match che. For "DEU" and countryCodes3, wanted is "deu"; the pairs before it leave
    // name empty, the pair deu and "germany" sets it, and the pairs after it change nothing. If a
    // code stood twice in a table, the later entry would win, because each match overwrites the
    // one before. A code added to a table must therefore be new in it, or it silently replaces the
    // meaning of the old one.
    if (known == wanted) name = its;
  });
  // Just a view is returned, and the characters aren't copied here. It doesn't point into wanted,
  // which ends with this call, but to the text that eachCode handed over as the name. The tables
  // in this namespace are views of string literals, which last as long as the program. With a
  // table built at run time, the caller would have to keep its text alive for as long as the name
  // is in use, or copy the name into a string.
  return name;
}

}  // namespace quillon::judge
