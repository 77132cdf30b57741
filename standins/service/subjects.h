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
};
// clang-format off
inline constexpr Subject Subjects[] = {
    // How one is employed
    {"the kind of contract", "o tipo de contrato",
     "pj,pessoa juridica,sem vinculo,por diaria,cooperad*,mei,1099,independent contractor*,as a contractor,fixed term,"
     "contract role,contract position,temporary,temporario,temporaria,prn,per diem,seasonal,freelance*,freela",
     "cooperativa,contract,contracts,contractor*,por projeto,temp,temping,interim,maternity cover",
     "clt,carteira assinada,permanent,efetiv*,prazo indeterminado"},
    {"the kind of contract", "o tipo de contrato",
     "clt,carteira assinada,permanent", "", "pj,contractor,contract,freelance,temporary"},
    {"work through an agency", "trabalho por agência",
     "recruitment agency,staffing,employment agency,temp agency,our client,nosso cliente,terceirizad*",
     "agency,agencies,agencia*,consultoria de rh,recruitment,confidential,confidencial"},
    {"pay by commission alone", "pagamento só por comissão",
     "commission only,only commission,100 percent commission,so comissao,100 percent por comissao,sem fixo",
     "comissao,commission", "fixo,salario,salary,base,basic"},

    // When
    {"night work", "trabalho à noite",
     "night shift*,night work*,night post,nights a week,noturn*,madrugada*,turno da noite",
     "night,nights,evening*,noite*,late shift*,around the clock,rotating shift*",
     "day shift,days only,only days,on days,daytime,diurn*,horario comercial", Measure::often},
    {"work on Saturdays", "trabalho aos sábados",
     "saturday*,sabado*,6x1", "weekend*,fim de semana,fins de semana,seven days a week,12x36", "", Measure::often},
    {"work on Sundays", "trabalho aos domingos",
     "sunday*,domingo*", "weekend*,fim de semana,fins de semana,seven days a week,12x36", "", Measure::often},
    {"work at weekends", "trabalho em fins de semana",
     "weekend*,fim de semana,fins de semana,finais de semana,saturday*,sunday*,sabado*,domingo*", "seven days a week",
     "monday to friday,segunda a sexta", Measure::often},
    {"on-call duty", "plantão", "on call,standby,call out,plantao,sobreaviso", "plantoes,24 7", "", Measure::often},
    {"overtime", "horas extras", "overtime,hora extra,horas extras"},
    {"an early start", "começar cedo", "early start*,early shift*,early morning*,acordar cedo"},

    // Where
    {"the amount of travel", "quanto se viaja",
     "on the road,hotel pago,hotels paid", "travel*,trip,trips,viage*,viaj*", "", Measure::travel},
    {"nights away from home", "dormir fora de casa",
     "pernoit*,durmo fora,dormir fora,nights away,away from home,overnight stay*,stay overnight,weeks at,weeks away,"
     "in hotels,hotel pago,hotels paid,alojamento",
     "overnight*,travel*,viage*,viaj*", "home every night,dormir em casa"},
    {"work on ships", "trabalho em navios", "cruise*,cruzeiro*,a bordo", "navio*,ship,ships"},
    {"moving to another town", "mudança de cidade", "relocat*,mudar de cidade,mudanca de cidade"},
    {"driving", "dirigir",
     "own car,own vehicle,carro proprio,veiculo proprio,conducao propria", "drive,driving,dirigir,meu carro",
     "company car,carro da empresa"},

    // What
    {"managing people", "gestão de pessoas",
     "manage a team,lead a team,line manage*,direct reports,gerir equipe,liderar equipe,gestao de pessoas",
     "lead people,manager,team leader,supervisor,chefe,gestor,lider,look after"},
    {"cold calling", "prospecção por telefone", "cold call*,telemarketing,door to door,porta a porta"},
    {"gambling", "apostas", "gambling,betting,bets,casino*,cassino*,aposta*,bookmaker*", "gaming"},
    {"arms and defence", "armas e defesa",
     "weapon*,munition*,arms,defence,defense,military,armed forces,missile*,armamento*,armas,militar*",
     "army,navy,war,guns,exercito"},
    {"police and surveillance", "polícia e vigilância", "surveillance,police,facial recognition,vigilancia,policia*"},
    {"cryptocurrency", "criptomoedas", "crypto,cryptocurrenc*,bitcoin,blockchain,web3,cripto,criptomoeda*"},
    {"lending", "empréstimos",
     "payday loan*,consignado,emprestimo pessoal", "payday,loan,loans,lender,lending,emprestimo*,credito"},
    {"startups", "startups", "startup*,start up*,seed round"},

    // What is counted
    {"the days in the office", "os dias no escritório",
     "", "hybrid,hibrid*,from home,at home,home office,on site", "remote,remoto,remota", Measure::office},
    {"the size of the company", "o tamanho da empresa", "", "small company,empresa pequena,enxuta", "", Measure::people},
    {"how long the contract lasts", "a duração do contrato",
     "", "temporar*,fixed term,por projeto", "", Measure::contract},
    {"the hours of a week", "as horas por semana", "", "jornada", "", Measure::week},
    {"the length of the shifts", "a duração dos turnos", "", "shift pattern,long shifts,12x36", "", Measure::shift},
    {"when the work begins", "a hora de começar", "", "shifts,turnos,turno", "", Measure::from},
    {"when the work ends", "a hora de sair", "", "shifts,turnos,turno", "", Measure::until},
    {"how far away it is", "a que distância fica", "", "", "", Measure::distance},
    {"the pay", "o pagamento", "", "", "", Measure::pay}};
// clang-format on

}  // namespace quillon::standins
