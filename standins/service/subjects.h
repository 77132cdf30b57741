#pragma once
// What people set conditions about.
#include <string_view>

#include "service/amounts.h"

namespace quillon::standins {

// To teach the service another subject, add a row; to teach it another way of saying one, add the phrase to its list:
// small, without accents, apart by ",", "*" for the rest of a word. The same lists read the candidate's sentences and
// the postings. What stands in no row is looked for in his own words, and he is asked.
struct Subject {
  std::string_view english, portuguese;
  std::string_view plainly;       // a posting with one of these has it
  std::string_view perhaps = {};  // one with these may have it: then he is asked
  std::string_view instead = {};  // the opposite: "days only" for the nights
  Measure counted = Measure::none;
  bool branch = false;  // of employers
};
// clang-format off
inline constexpr Subject Subjects[] = {
    // How one is employed
    {"work without employment", "trabalho sem vínculo",
     "pj,pessoa juridica,sem vinculo,por diaria,mei,1099,independent contractor*,as a contractor,self employed,"
     "freelance,freelancer,freela",
     "cooperativa,cooperad*,contractor*", "clt,carteira assinada,permanent,efetiv*,prazo indeterminado"},
    {"the kind of contract", "o tipo de contrato",
     "clt,carteira assinada,permanent", "", "pj,contractor,contract,freelance,temporary"},
    {"temporary work", "trabalho temporário",
     "fixed term,contract role,contract position,temporary,temporario,temporaria,prn,per diem,seasonal",
     "contract,contracts,por projeto,temp,temping,interim,maternity cover",
     "clt,carteira assinada,permanent,efetiv*,prazo indeterminado"},
    {"work through an agency", "trabalho por agência",
     "recruitment agency,staffing,employment agency,temp agency,our client,nosso cliente,terceirizad*,"
     "dentro de um cliente",
     "agency,agencies,agencia*,consultoria de rh,recruitment,confidential,confidencial"},
    {"pay by commission alone", "pagamento só por comissão",
     "commission only,only commission,100 percent commission,so comissao,100 percent por comissao,sem fixo",
     "comissao,commission,ote", "fixo,salario,salary,base,basic"},
    {"a contract without fixed hours", "contrato sem horas fixas",
     "zero hour*,intermitente,casual contract,casual basis", "casual,as needed,bank staff"},
    {"part-time work", "meio período", "part time,meio periodo,tempo parcial", "", "full time,tempo integral"},
    {"full-time work", "tempo integral", "full time,tempo integral", "", "part time,meio periodo"},
    {"an internship", "estágio",
     "internship,vaga de estagio,contrato de estagio,programa de estagio", "estagio,intern"},

    // When
    {"night work", "trabalho à noite",
     "night shift*,night work*,night post,nights,noturn*,madrugada*,turno da noite,plantao noturno,plantoes noturnos",
     "on a rota,rotativ*,12x36,tres turnos,three shifts,turno sera,turno a,night,evening*,noite*,late shift*,"
     "around the clock,rotating shift*",
     "day shift,days only,only days,on days,daytime,diurn*,horario comercial", Measure::often},
    {"work on Saturdays", "trabalho aos sábados",
     "saturday*,sabado*,6x1",
     "weekend*,fim de semana,fins de semana,seven days a week,out of seven,12x36,regime de escala",
     "monday to friday,monday to thursday,segunda a sexta,segunda a quinta", Measure::often},
    {"work on Sundays", "trabalho aos domingos",
     "sunday*,domingo*", "weekend*,fim de semana,fins de semana,seven days a week,out of seven,12x36,uma folga",
     "monday to friday,monday to thursday,segunda a sexta,segunda a quinta", Measure::often},
    {"work at weekends", "trabalho em fins de semana",
     "weekend*,fim de semana,fins de semana,finais de semana,saturday*,sunday*,sabado*,domingo*",
     "seven days a week,out of seven",
     "monday to friday,monday to thursday,segunda a sexta,segunda a quinta", Measure::often},
    {"on-call duty", "plantão",
     "on call,standby,call out,plantao,sobreaviso", "plantoes,24 7,after hours,out of hours,fora do horario",
     "plantao diurno", Measure::often},
    {"overtime", "horas extras", "overtime,hora extra,horas extras"},
    {"split shifts", "jornada partida", "split shift*,jornada partida,turno partido"},
    {"rotating shifts", "turnos que mudam",
     "rotating shift*,rotating rota,turno rotativo,turnos rotativos,revezamento,turnos alternados",
     "regime de escala,on a rota", "fixed shift*,turno fixo,horario fixo,horario comercial"},
    {"an early start", "começar cedo", "early start*,early shift*,early morning*,acordar cedo", "on a rota"},

    // Where
    {"the amount of travel", "quanto se viaja",
     "on the road,hotel pago,hotels paid", "travel*,trip,trips,viage*,viaj*", "", Measure::travel},
    {"nights away from home", "dormir fora de casa",
     "sleep away from home,pernoit*,durmo fora,dormir fora,nights away,away from home,overnight stay*,stay overnight,"
     "weeks at,weeks away,in hotels,hotel pago,hotels paid,alojamento",
     "overnight*,travel*,viage*,viaj*", "home every night,dormir em casa"},
    {"work on ships", "trabalho em navios", "cruise*,cruzeiro*,a bordo", "navio*,ship,ships"},
    {"moving to another town", "mudança de cidade", "relocat*,mudar de cidade,mudanca de cidade"},
    {"driving", "dirigir",
     "own car,own vehicle,carro proprio,veiculo proprio,conducao propria", "drive,driving,dirigir,meu carro",
     "company car,carro da empresa"},

    // What
    {"managing people", "gestão de pessoas",
     "manage people,managing people,manage others,manage staff,managing others,manage a team,lead a team,"
     "line manage*,direct reports,gerir equipe,liderar equipe,gestao de pessoas,chefiar,coordenar uma equipe",
     "lead people,guide the team,manager,team leader,supervisor,chefe,gestor,lider,look after"},
    {"sales targets", "metas de vendas",
     "sales target*,metas de venda*,targets,quota,quotas,metas", "commission,comissao"},
    {"heavy lifting", "carregar peso",
     "heavy lifting,lift up to,lifting,carregar peso,carregar caixas", "physical*,pesad*"},
    {"cold calling", "prospecção por telefone",
     "cold call*,telemarketing,telesales,inside sales,sell* over the phone,sell* by phone,vend* por telefone,"
     "door to door,porta a porta",
     "call center,por telefone,by phone,find new customers,ligar para,prospec*"},
    {"tobacco", "cigarros", "tobacco,cigar*,tabaco,fumo", "vapes,vaping", "", Measure::none, true},
    {"alcohol", "bebidas alcoólicas",
     "alcohol*,bebida alcoolica,bebidas alcoolicas,beer*,brewer*,wine*,spirits,cervej*,vinho*,destilad*", "bebidas", "",
     Measure::none, true},
    {"meat", "carne", "meat,slaughter*,abattoir*,frigorifico*,abatedouro*,butcher*,acougue*", "carne,carnes", "",
     Measure::none, true},
    {"oil, coal and mining", "petróleo, carvão e mineração",
     "oil,oil and gas,coal,mining,mine,petroleo,carvao,mineracao,mineradora*", "petrol*,energy,energia", "",
     Measure::none, true},
    {"gambling", "apostas",
     "casa de apostas,casas de apostas,gambling,betting,bets,casino*,cassino*,aposta*,bookmaker*", "gaming", "",
     Measure::none, true},
    {"arms and defence", "armas e defesa",
     "weapon*,munition*,arms,defence,defense,military,armed forces,missile*,armamento*,armas,militar*",
     "army,navy,war,guns,exercito", "", Measure::none, true},
    {"police and surveillance", "polícia e vigilância", "surveillance,police,facial recognition,vigilancia,policia*",
     "", "",
     Measure::none, true},
    {"cryptocurrency", "criptomoedas", "crypto,cryptocurrenc*,bitcoin,blockchain,web3,cripto,criptomoeda*", "", "",
     Measure::none, true},
    {"lending", "empréstimos",
     "payday loan*,payday lender*,consignado,emprestimo pessoal", "payday,loan,loans,lender,lending,emprestimo*,"
     "credito", "",
     Measure::none, true},
    {"startups", "startups", "startup*,start up*,seed round"},

    // What is counted
    {"the days in the office", "os dias no escritório",
     "", "hybrid,hibrid*,from home,at home,home office,on site,presencial", "remote,remoto,remota", Measure::office},
    {"the size of the company", "o tamanho da empresa", "", "small company,empresa pequena,enxuta", "",
     Measure::people},
    {"how long the contract lasts", "a duração do contrato",
     "", "temporar*,fixed term,por projeto", "", Measure::contract},
    {"the hours of a week", "as horas por semana", "", "jornada", "", Measure::week},
    {"the length of the shifts", "a duração dos turnos", "", "shift*,turno*,12x36", "", Measure::shift},
    {"when the work begins", "a hora de começar", "", "shifts,turnos,turno", "", Measure::from},
    {"when the work ends", "a hora de sair", "", "shifts,turnos,turno", "", Measure::until},
    {"how far away it is", "a que distância fica", "", "", "", Measure::distance}};
// clang-format on

}  // namespace quillon::standins
