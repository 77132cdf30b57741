/*
 * Ties what a person refuses to the words by which a posting shows it, in English and Portuguese
 * side by side. A row works in two directions: one list recognises the subject in the refusal, a
 * second finds it in the posting, and a third, weaker one marks postings that leave the matter
 * open. Two plain phrases name the subject for a reader. There is no code here, only constant
 * data: the views point at string literals, which live as long as the program, and `inline` makes
 * all source files share one table, with no set-up and no lock.
 */
#pragma once
// What is known of the things that people refuse.
#include <string_view>

namespace quillon::standins {

// What people refuse, in their own words, and how postings say it.
struct Subject {
  // Each of these two, like `touched`, packs a list into one string, parted by commas with no
  // space after them. The entries are in small letters without accents, hyphens or apostrophes:
  // "sabado*", "faith based", "driver s license", "24 7". A text must be brought to the same form
  // before it is compared, and a new entry has to keep to it, or it can't match. A star ends a
  // word, as in "weekend*", or stands alone between words, as in "manage * people". The phrases in
  // `english` and `portuguese` are for display and keep their accents and hyphens.
  std::string_view refused, stated;
  std::string_view english, portuguese;
  std::string_view touched = {};  // words that only hint at it: then he must ask
};
// Literals next to each other are joined as they stand, so a comma or space at a line's end
// counts: "only " and "days" make one entry, and a lost comma would fuse two. The lists differ on
// purpose in strength: "ship" is enough in a refusal, but in a posting it is only a hint. Rows may
// overlap: a posting with "sunday" matches `stated` for weekends and for Sundays, but not for
// Saturdays, while "weekend" matches all three. A row with four strings, such as overtime, leaves
// `touched` empty and so has no hints.
inline constexpr Subject Subjects[] = {
    {"night*,evening*,noite,noites,day shift*,days only,day work,work by day,only "
     "days,daytime,noturn*,madrugada*,horario comercial",
     "night post,night shift*,night duty,night duties,night work*,nights a week,nights per week,work* nights,nights "
     "included,including nights,nights and weekends,"
     "rotating nights,overnight shift*,noturno*,noturna*,madrugada*,"
     "permanent night*,second shift,third shift,late shift*,evening shift*,turno da noite,segundo turno,terceiro turno",
     "night work", "trabalho à noite",
     "night,nights,evening,evenings,noite,noites,around the clock,rotating shift*,24 7,24 hours a day,24 horas"},
    {"weekend*,fim de semana,fins de semana,finais de semana",
     "weekend*,saturday*,sunday*,fim de semana,fins de semana,finais de semana,sabado*,domingo*,escala 6x1,6x1",
     "work at weekends", "trabalho em fins de semana",
     "seven days a week,7 days a week,every day of the week,segunda a segunda,todos os dias,6x2,5x1"},
    {"saturday*,sabado*", "saturday*,sabado*,weekend*,fim de semana,fins de semana,finais de semana,escala 6x1,6x1",
     "work on Saturdays", "trabalho aos sábados", "seven days a week,7 days a week,segunda a segunda,6x2,5x1"},
    {"sunday*,domingo*", "sunday*,domingo*,weekend*,fim de semana,fins de semana,finais de semana,escala 6x1,6x1",
     "work on Sundays", "trabalho aos domingos", "seven days a week,7 days a week,segunda a segunda,6x2,5x1"},
    {"on call,standby,stand by,pager,plantao,plantoes,sobreaviso",
     "on call,24 7 call,share call,shared call,take call,call rotation,call schedule,standby rota,stand by "
     "rota,pager,plantao,plantoes,sobreaviso",
     "on-call duty", "plantão",
     "call duty,call rota,emergency cover,emergencias,24 7,24x7,around the clock,24 hours a day,24 horas por dia"},
    {"shift work,rotating shift*,turnos,turno,escala,revezamento",
     "shift work,rotating shift*,shift pattern,shifts run,turnos,escala 12x36,"
     "12x36,turno rotativo",
     "shift work", "trabalho em turnos", "shift,shifts,rota,turno"},
    {"early start*,early morning*,early shift*,before seven,before eight,before nine,before 7,before 8,before 9,"
     "acordar cedo,antes das 7,antes das 8,antes das 9",
     "early shift*,early start*,5 am,6 am,5 30 am,6 30 am,7 am sharp,starts at 7,start at 7,as 5h,as 6h,das 5h,das 6h",
     "an early start", "começar cedo", "7 am,7 00 am,7 30 am,7h,7h30"},
    {"manage people,managing people,manage anybody,lead people,leading people,people management,line management,manage "
     "a team,managing a team,liderar pessoas,gerir pessoas,gestao de pessoas,liderar equipe*",
     "manage a team,managing a team,lead a team,leading a team,direct reports,line manage*,manage * people,lead * "
     "people,gerir equipe,gerir uma equipe,liderar equipe,liderar uma equipe,gestao de equipe",
     "managing people", "gestão de pessoas",
     "your team of,team of,lead,leads,manager,head of,look after,gerente,coordena*"},
    {"overtime,hora extra,horas extras", "overtime,hora extra,horas extras", "overtime", "horas extras"},
    {"gambling,betting,casino*,apostas,bets,aposta,jogos de azar,cassino*,igaming",
     "gambling,betting,casino*,apostas,bets,jogos de azar,cassino*,igaming,sportsbook*,bookmaker*,poker,wager*,lottery,"
     "apostador*,slot games,online slots",
     "gambling", "apostas"},
    {"tobacco,cigarette*,vap*,tabaco,cigarro*,fumo",
     "tobacco,cigar*,vape*,vaping,nicotine,smokers,tabaco,nicotina,fumantes", "tobacco", "tabaco"},
    {"alcohol,alcool,bebidas alcoolicas",
     "brewery,breweries,distillery,spirits brand*,alcoholic drinks,cervejaria*,"
     "bebidas alcoolicas,destilaria*",
     "alcohol", "bebidas alcoólicas"},
    {"weapon*,firearm*,munition*,arms,gun,guns,bomb*,shoot*,kill*,war,guerra,defence,defense,military,armas,armamento*,"
     "militar*",
     "weapon*,missile*,munition*,ammunition,warhead*,artillery,turret*,ballistic*,rifle*,firearm*,fighter "
     "jet*,warship*,"
     "armoured vehicle*,armored vehicle*,defence,defense,military,armed forces,armamento*,militar*,forcas "
     "armadas,belic*,"
     "municao,municoes",
     "arms and defence", "armas e defesa",
     "army,navy,naval,air force,nato,soldier*,troops,combat,battlefield,tactical,explosive*,exercito,marinha,soldados"},
    {"religio*,church,faith based,igreja",
     "religio*,church,faith based,catholic,christian,prayer,islamic,jewish,igreja,catolic*,evangelic*,crista",
     "religion", "religião"},
    {"politic*,partido*,eleic*,eleitor*,election*",
     "political,politics,election*,electoral,eleitora*,eleic*,partido*,campanha politica,lobby*", "politics",
     "política"},
    {"animal testing,animal experiments,testes em animais,slaughter*,abate",
     "animal testing,animal studies,in vivo,testes em animais,slaughter*,abatedouro*,abate", "harm to animals",
     "sofrimento de animais"},
    {"drive,driving,dirijo,dirigir,carro",
     "driving licence,driver s license,drivers license,own car,own vehicle,carro proprio,veiculo proprio,cnh",
     "driving", "dirigir"},
    {"startup*,start up*", "startup*,start up*,seed round,series a", "startups", "startups"},
    {"advertis*,adtech,ad tech,publicidade",
     "ad exchange,adtech,ad tech,programmatic,advertis*,media buyers,publicidade,midia programatica", "advertising",
     "publicidade"},
    {"crypto*,cripto*,blockchain,web3,nft*", "crypto*,cripto*,blockchain,web3,bitcoin,nft*,defi", "cryptocurrency",
     "criptomoedas"},
    {"lending,loan*,payday*,emprestimo*,consignado,agiota*",
     "payday loan*,payday lend*,instant credit,short term loans,high interest,emprestimo pessoal,emprestimos pessoais,"
     "consignado",
     "lending", "empréstimos", "loan,loans,lender*,payday,emprestimo,emprestimos"},
    {"debt collect*,collections,cobranca*",
     "debt collect*,consumer debt,collection lawsuits,collections agency,cobranca de dividas,telecobranca,recuperacao "
     "de "
     "credito",
     "debt collection", "cobrança de dívidas"},
    {"pharma,pharmaceutical*,big pharma,farmaceutica*",
     "pharma,pharmaceutical*,new drug,our drug,drug launch,therapeutics,industria farmaceutica,propagandista", "pharma",
     "indústria farmacêutica"},
    {"nonprofit*,non profit*,charit*,ngo,ngos,ong,ongs,terceiro setor",
     "nonprofit*,non profit*,charity,charities,ngo,ong,terceiro setor", "nonprofits", "terceiro setor"},
    {"pyramid*,multilevel,multi level,mlm,piramide*,multinivel",
     "multilevel,multi level,mlm,network marketing,build your own downline,multinivel,marketing de rede",
     "multilevel selling", "venda multinível"},
    {"adult content,porn*,conteudo adulto", "adult content,adult entertainment,porn*,conteudo adulto", "adult content",
     "conteúdo adulto"},
    {"mining,mineracao,mineradora*", "mining company,mining group,open pit,our mines,mineracao,mineradora*", "mining",
     "mineração"},
    {"fossil*,oil,petroleo,coal,carvao",
     "fossil fuel*,oil and gas,oil gas,oilfield*,refinery,refineries,petroleo,coal,"
     "refinaria*,carvao",
     "fossil fuels", "combustíveis fósseis"},
    {"cruise*,cruzeiro*,ship,ships,navio*",
     "cruise*,cruzeiro*,on board our ship*,aboard our ship*,a bordo,navio*,embarcad*,cabin crew of our ship*",
     "work on ships", "trabalho em navios", "ship,ships,vessel*,on board,aboard"},
    {"agency,agencies,staffing,terceirizad*,agencia*",
     "bank basis,bank shift*,bank staff,bank nurse*,we place,agency work*,agency nurse*,agency staff*,agency "
     "shift*,agency role*,agency assignment*,agency contract*,temp "
     "agency,staffing,recruitment "
     "agency,employment agency,on behalf of our client,our client is,"
     "through our agency,through the agency,nosso cliente,terceirizad*",
     "work through an agency", "trabalho por agência", "agency,agencies,our client"},
    {"commission*,comissao,comissoes,comissionad*",
     "commission only,only commission,100 commission,purely commission,apenas comissao,somente comissao,100 comissao,"
     "so comissao,comissionamento puro,sem salario fixo,sem fixo,ganhos ilimitados,no base salary,unlimited earnings",
     "pay by commission alone", "pagamento só por comissão"},
    {"cold call*,telemarketing,door to door,porta a porta,telefone frio",
     "cold call*,telemarketing,door to door,porta a porta,outbound calls,ligacoes frias,prospeccao ativa",
     "cold calling", "prospecção por telefone"},
    {"relocat*,move house,moving house,mudar de cidade,mudo de cidade,mudanca de cidade,mudar de estado",
     "relocation required,relocation is required,must relocate,willing to relocate,required to relocate,mudanca de "
     "cidade,disponibilidade para mudanca,disponibilidade para morar,necessario mudar",
     "moving to another town", "mudança de cidade"}};

}  // namespace quillon::standins
