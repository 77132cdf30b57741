#pragma once
// What is known of the things that people set conditions about.
#include <string_view>

#include "service/amounts.h"

namespace quillon::standins {

// What people set conditions about. `refused` are their own words for it, `instead` those for the opposite ("days
// only"), which postings use, too. `stated` is how postings say it plainly, `touched` only hints at it: then he must
// ask.
struct Subject {
  std::string_view refused, stated;
  std::string_view english, portuguese;
  std::string_view touched = {}, instead = {};
  Measure counted = Measure::none;
  bool onlyCounted = false;  // without a number it is no condition: everybody works with people
  bool least = false;        // he wants much of it
};
inline constexpr Subject Subjects[] = {
    {"days,day,dias,dia,ida,idas,office,on site,presencia*,escritorio,in "
     "person,remote*,home,remoto,casa,hybrid,hibrid*",
     "", "the days in the office", "os dias no escritório",
     "hybrid,hibrid*,days in the office,office days,on site,home office,from home,at home,presencia*", "",
     Measure::office, true},
    {"people,employees,staff,headcount,funcionarios,pessoas,colaboradores,empregados", "", "the size of the company",
     "o tamanho da empresa", "small team,small company,tiny,enxut*,empresa pequena,pequena empresa,boutique", "",
     Measure::people, true, true},
    {"contract*,contrato*,projeto*,project*,fixed term,temp,temporary,temporario*,gigs", "",
     "how long the contract lasts", "a duração do contrato",
     "contract for,contract of,month contract,month project,contract lasts,contract runs,por projeto,para um "
     "projeto,duracao,"
     "fixed term,contrato de,contrato e de,temporar*",
     "", Measure::months, true, true},
    {"shift*,turno*,plantao,plantoes,hours a day,horas por dia,hour days", "", "the length of the shifts",
     "a duração dos turnos", "continental,shift pattern,long shift*,12x36,rotating shift*,escala de revezamento", "",
     Measure::hours, true},
    {"start,begin,comecar,inicio,available", "", "when it begins", "quando começa",
     "start*,begin*,inicio,comec*,as soon as possible,immediate*,imediat*", "", Measure::day, true, true},
    {"durmo fora,dormir fora,sleep away,nights away,away from home,home every night,home each night,dormir em "
     "casa,pernoit*,overnight stay*,overnight travel",
     "pernoite,pernoites,alojamento,hotel pago,hotels paid,nights away,nights in hotels,away from home,weeks "
     "away,weeks "
     "at,weeks on,fora de casa,offshore,overnight stay*",
     "nights away from home", "dormir fora de casa", "viagens,viagem,travel,trips"},
    {"travel nurs*,travel assignment*,travel rn,travel contract*,travel job*",
     "travel rn,travel nurse,travel nurses,travel nursing,travel assignment*,week assignment,housing stipend",
     "travel assignments", "contratos itinerantes"},
    {"travel*,trip,trips,airport*,aeroporto*,flying,suitcase*,road warrior*,viagem,viagens,viajar,viajo,viaje,on the "
     "road,estrada,fly out,flights",
     "", "the amount of travel", "quanto se viaja", "", "", Measure::travel},
    {"icu,intensive care,uti,utis,cti", "", "intensive care", "UTI",
     "icu,intensive care,uti,cti,float,critical care,"
     "conforme a necessidade,where they re needed"},
    {"er,ed,emergency room,emergency department,a e,pronto socorro,pronto atendimento,emergencia", "",
     "the emergency room", "pronto-socorro",
     "emergency room,emergency department,emergency medicine,pronto socorro,pronto atendimento,sala de "
     "emergencia,float,conforme a necessidade,where they re needed"},
    {"night*,evening*,noite,noites,noturn*,madrugada*",
     "night post,night shift*,night duty,night duties,night work*,nights a week,nights per week,work* nights,nights "
     "included,including nights,nights and weekends,1 of nights,week of nights,one of nights,"
     "rotating nights,overnight shift*,noturno*,noturna*,madrugada*,"
     "permanent night*,second shift,third shift,late shift*,evening shift*,turno da noite,segundo turno,terceiro turno",
     "night work", "trabalho à noite",
     "night,nights,evening,evenings,noite,noites,around the clock,rotating shift*,continental,3 shifts,three shifts,3 "
     "turnos,tres turnos,24 7,24 hours a day,24 horas",
     "day shift*,days only,day work,work by day,only days,on days,work days,daytime,horario comercial,diurn*",
     Measure::often},
    {"weekend*,fim de semana,fins de semana,finais de semana",
     "weekend*,saturday*,sunday*,fim de semana,fins de semana,finais de semana,sabado*,domingo*,escala 6x1,6x1,days "
     "out "
     "of seven",
     "work at weekends", "trabalho em fins de semana",
     "seven days a week,7 days a week,every day of the week,segunda a segunda,todos os dias,6x2,5x1,12x36,days on",
     "monday to friday,segunda a sexta,weekdays,week days", Measure::often},
    {"saturday*,sabado*,6x1", "saturday*,sabado*,escala 6x1,6x1,days out of seven", "work on Saturdays",
     "trabalho aos sábados",
     "weekend*,fim de semana,fins de semana,finais de semana,seven days a week,7 days a week,segunda a "
     "segunda,6x2,5x1,12x36,days on",
     "", Measure::often},
    {"sunday*,domingo*", "sunday*,domingo*,days out of seven", "work on Sundays", "trabalho aos domingos",
     "weekend*,fim de semana,fins de semana,finais de semana,seven days a week,7 days a week,segunda a "
     "segunda,6x1,6x2,5x1,12x36,days on",
     "", Measure::often},
    {"on call,standby,stand by,call out*,pager,plantao,plantoes,sobreaviso",
     "on call,24 7 call,share call,shared call,take call,call rotation,call schedule,call out is,standby rota,stand by "
     "rota,standby week,pager,plantao,plantoes,sobreaviso",
     "on-call duty", "plantão",
     "call duty,call rota,call out*,emergency cover,emergencias,24 7,24x7,around the clock,24 hours a day,24 horas por "
     "dia",
     "", Measure::often},
    {"shift work,shifts,rotating shift*,turnos,escala,revezamento",
     "shift work,rotating shift*,shift pattern,shifts run,turnos,escala 12x36,"
     "12x36,turno rotativo",
     "shift work", "trabalho em turnos", "shift,shifts,rota,turno"},
    {"early start*,early morning*,early shift*,before seven,before eight,before nine,before 7,before 8,before 9,"
     "acordar cedo,before 10,antes das *",
     "early shift*,early start*,5 am,6 am,5 30 am,6 30 am,7 am sharp,starts at 7,start at 7,as 5h,as 6h,das 5h,das 6h",
     "an early start", "começar cedo", "7 am,7 00 am,7 30 am,8 am,7h,7h30,8h,as 8h,das 8h"},
    {"manage,managing,lead people,leading people,people management,line management,manage "
     "a team,managing a team,be manager,be a manager,team leader*,supervisor*,liderar pessoas,gerir pessoas,gestao de "
     "pessoas,liderar equipe*,ser gestor*,ser chefe,ser lider",
     "manage a team,managing a team,lead a team,leading a team,direct reports,line manage*,manage * people,lead * "
     "people,gerir equipe,gerir uma equipe,liderar equipe,liderar uma equipe,gestao de equipe",
     "managing people", "gestão de pessoas",
     "your team of,lead,leads,head of,look after * people,look after * analysts,for the * "
     "supervisor,gerente,coordena*"},
    {"part time,meio periodo", "part time,meio periodo", "part-time work", "meio período", "",
     "full time,tempo integral,periodo integral"},
    {"overtime,hora extra,horas extras", "overtime,hora extra,horas extras", "overtime", "horas extras"},
    {"gambling,betting,casino*,apostas,bets,aposta,jogos de azar,cassino*,igaming",
     "gambling,betting,casino*,apostas,bets,jogos de azar,cassino*,igaming,sportsbook*,bookmaker*,poker,wager*,lottery,"
     "apostador*,slot games,online slots",
     "gambling", "apostas", "gaming"},
    {"tobacco,cigarette*,vap*,tabaco,cigarro*,fumo",
     "tobacco,cigar*,vape*,vaping,nicotine,smokers,tabaco,nicotina,fumantes", "tobacco", "tabaco"},
    {"alcohol,alcool*,bebida*",
     "brewery,breweries,distillery,spirits brand*,alcoholic drinks,cervejaria*,"
     "bebidas alcoolicas,destilaria*",
     "alcohol", "bebidas alcoólicas"},
    {"weapon*,firearm*,munition*,arms,gun,guns,bomb*,shoot*,kill*,war,guerra,defence,defense,military,arma,armas,"
     "armamento*,"
     "militar*",
     "weapon*,missile*,munition*,ammunition,warhead*,artillery,turret*,ballistic*,rifle*,firearm*,fighter "
     "jet*,warship*,"
     "armoured vehicle*,armored vehicle*,defence,defense,military,armed forces,armamento*,militar*,forcas "
     "armadas,belic*,"
     "municao,municoes",
     "arms and defence", "armas e defesa",
     "army,navy,naval,air force,nato,soldier*,troops,combat,battlefield,tactical,explosive*,exercito,marinha,soldados"},
    {"surveillance,police,vigilancia,policia*",
     "surveillance,police,facial recognition,law enforcement,reconhecimento facial,policia*", "police and surveillance",
     "polícia e vigilância", "security customers,government and security,intelligence services"},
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
    {"crypto,cryptocurrenc*,cripto,criptomoeda*,blockchain,web3,nft*",
     "crypto,cryptocurrenc*,cripto,criptomoeda*,blockchain,web3,bitcoin,digital coins,nft*,defi", "cryptocurrency",
     "criptomoedas"},
    {"lending,loan*,payday*,emprestimo*,consignado,agiota*",
     "payday loan*,payday lend*,instant credit,short term loans,high interest,emprestimo pessoal,emprestimos pessoais,"
     "consignado",
     "lending", "empréstimos", "loan,loans,lender*,payday,emprestimo,emprestimos,credito"},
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
     "through our agency,through the agency,by the agency,for our client,recruiting for,nosso cliente,terceirizad*",
     "work through an agency", "trabalho por agência", "agency,agencies,our client,confidential"},
    {"commission*,comissao,comissoes,comissionad*",
     "commission only,only commission,100 percent commission,purely commission,apenas comissao,somente comissao,100 "
     "percent "
     "comissao,100 percent por comissao,"
     "so comissao,comissionamento puro,sem salario fixo,sem fixo,ganhos ilimitados,no base salary,unlimited earnings",
     "pay by commission alone", "pagamento só por comissão"},
    {"cold call*,telemarketing,door to door,porta a porta,telefone frio,vender por telefone,vendas por telefone",
     "cold call*,telemarketing,door to door,porta a porta,outbound calls,ligacoes frias,prospeccao ativa",
     "cold calling", "prospecção por telefone"},
    {"relocat*,move house,moving house,mudar de cidade,mudo de cidade,mudanca de cidade,mudar de estado",
     "relocation required,relocation is required,must relocate,willing to relocate,required to relocate,mudanca de "
     "cidade,disponibilidade para mudanca,disponibilidade para morar,necessario mudar",
     "moving to another town", "mudança de cidade"}};

}  // namespace quillon::standins
