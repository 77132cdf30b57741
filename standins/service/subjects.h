/*
 * Holds, as constant data, the subjects that conditions can be about and the phrases that give
 * each of them away. A row carries its wording in two languages, three phrase lists from certain
 * to opposite, and marks for what is counted, for lines of business and for the kind of job. The
 * lists have the form that Words::names takes. FiguresOfSpeech is written otherwise: blanks part
 * its entries, "_" joins the words of one, and accents stay. It belongs with the rows, since
 * "são_domingos" would set off "domingo*" under Sundays, and "bet_on" the "bet" under gambling.
 */
#pragma once
// What people set conditions about.
#include <string_view>

#include "judge/said_wishes.h"
#include "service/amounts.h"

namespace quillon::standins {

// To teach the service another subject, add a row; to teach it another way of saying one, add the phrase to its list:
// small, without accents, apart by ",", "*" for the rest of a word. The same lists read the candidate's sentences and
// the postings. What stands in no row is looked for in his own words, and he is asked.
struct Subject {
  // These two are wording and not search phrases, so they keep their accents: the label is
  // "estágio" where the lists say "estagio". English comes first, as in the call operator of
  // Speech. Rows fill the fields by position, and the first five fields are all string views, so
  // two strings in the wrong order still compile and merely change their meaning. Fields left off
  // at the end of a row take their defaults, as in the overtime row, which stops after its third
  // string.
  std::string_view english, portuguese;
  // Phrases have to look as the text does once Words has normalised it, because Words::find
  // doesn't change them: hence "can t start", "driver s licen*" and "24 7". A phrase matches whole
  // words unless "*" opens its end, so "night shift*" also finds "night shifts". Where a list runs
  // over several lines, the pieces are joined as they stand, so each piece before the last needs
  // its own closing comma; without it "1099" and "independent contractor*" would become one
  // phrase. An empty list matches nothing, as in the row about the days in the office.
  std::string_view plainly;       // a posting with one of these has it
  // Broader or shorter phrases than the plain ones, which leave the matter open. "we manage
  // contractors" meets only "contractor*" here, while "hired as a contractor" meets "as a
  // contractor" in the plain list and "contractor*" here as well. The lists of a row may thus
  // match the same text together, and a hit here doesn't mean that the plain list found nothing. A
  // bare word that is too weak as proof belongs here: "estagio" alone is a perhaps, "vaga de
  // estagio" is plain.
  std::string_view perhaps = {};  // one with these may have it: then he is asked
  // An opposite can contain a phrase from the row's other lists: "plantao diurno" matches here and
  // also "plantao" in the plain list, and "company car" matches here and also "car" among the
  // perhaps. Some rows mirror each other: "clt" is an opposite for work without employment and
  // plain for the kind of contract, with "pj" the other way round, and part-time and full-time
  // work are paired likewise. A phrase added to one of such a pair may be needed in the other too.
  // Empty means that no phrase speaks against the subject.
  std::string_view instead = {};  // the opposite: "days only" for the nights
  // Names the figure that goes with the subject; none is for subjects without one. It doesn't
  // identify a row: nights away, night work, Saturdays, Sundays, weekends and on-call duty share
  // Measure::often. The rows from the days in the office to the end of work have an empty plain
  // list, so their words can at most suggest the subject and the measure carries the rest. A row
  // that sets one of the fields below has to write this one first, if only as Measure::none.
  Measure counted = Measure::none;
  // Set for subjects that are an employer's line of business, such as tobacco or lending, and not
  // a duty, a place or an hour. The rows that set it count nothing and have no opposite phrases,
  // so they write "" and Measure::none to reach this field. With the default false, a new row for
  // a line of business has to say true itself. Their plain words are often everyday ones, which is
  // why FiguresOfSpeech lists "mineração_de_dados" against "mineracao" in the mining row.
  bool branch = false;                        // of employers
  // Only the first two rows set it, Contractor for work without employment and Employed for the
  // kind of contract, and they still carry phrase lists beside it. The other rows keep Any, which
  // ties them to no kind of job. As the last field it can be given only after counted and branch,
  // hence the "Measure::none, false" before it in both rows.
  judge::JobKind Kind = judge::JobKind::Any;  // what src/judge tells of a posting
};
// clang-format off
inline constexpr Subject Subjects[] = {
    // How one is employed
    {"work without employment", "trabalho sem vínculo",
     "pj,pessoa juridica,recibos verdes,recibo verde,sem vinculo,por diaria,diaria,diarias,mei,1099,"
     "independent contractor*,as a contractor,self employed,"
     "freelance,freelancer,freela",
     "cooperativa,cooperad*,contractor*,tipo de contrato,regime de contratacao,form* de contratacao",
     "clt,carteira assinada,registro em carteira,registro na carteira,permanent,efetiv*,prazo indeterminado",
     Measure::none, false, judge::JobKind::Contractor},
    {"the kind of contract", "o tipo de contrato",
     "clt,carteira assinada,permanent", "", "pj,contractor,contract,freelance,temporary",
     Measure::none, false, judge::JobKind::Employed},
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
    {"the amount of travel", "quanto se viaja",
     "on the road,hotel pago,hotels paid", "travel*,trip,trips,viage*,viaj*", "", Measure::travel},
    {"nights away from home", "dormir fora de casa",
     "sleep away from home,pernoit*,durmo fora,durmo no,durmo na,dorme no,dorme na,dormir fora,nights away,"
     "away from home,overnight stay*,stay overnight,"
     "weeks at,weeks away,in hotels,hotel pago,hotels paid,alojamento",
     "overnight*,travel*,viage*,viaj*", "home every night,dormir em casa", Measure::often},
    {"night work", "trabalho à noite",
     "night shift*,night work*,night post,nights,noturn*,madrugada*,turno da noite,plantao noturno,plantoes noturnos",
     "on a rota,disponibilidade de horario,rotativ*,12x36,tres turnos,three shifts,turno sera,turno a,night,evening*,"
     "noite*,late shift*,"
     "around the clock,rotating shift*",
     "day shift,days only,only days,on days,daytime,diurn*,horario comercial", Measure::often},
    {"work on Saturdays", "trabalho aos sábados",
     "saturday*,sabado*,6x1",
     "escala,weekend*,fim de semana,fins de semana,seven days a week,flexible about hours,flexibilidade de horario,"
     "disponibilidade de horario,out of seven,em sete,12x36,regime de escala",
     "monday to friday,monday to thursday,segunda a sexta,segunda a quinta,5x2", Measure::often},
    {"work on Sundays", "trabalho aos domingos",
     "sunday*,domingo*", "escala,weekend*,fim de semana,fins de semana,seven days a week,flexible about hours,"
     "flexibilidade de horario,disponibilidade de horario,out of seven,em sete,over seven,12x36,uma folga",
     "monday to friday,monday to thursday,segunda a sexta,segunda a quinta", Measure::often},
    {"work at weekends", "trabalho em fins de semana",
     "weekend*,fim de semana,fins de semana,finais de semana,saturday*,sunday*,sabado*,domingo*",
     "seven days a week,flexible about hours,flexibilidade de horario,disponibilidade de horario,out of seven,em sete",
     "monday to friday,monday to thursday,segunda a sexta,segunda a quinta", Measure::often},
    {"on-call duty", "plantão",
     "on call,standby,call out,plantao,sobreaviso", "plantoes,24 7,after hours,out of hours,fora do horario",
     "plantao diurno", Measure::often},
    {"overtime", "horas extras", "overtime,hora extra,horas extras"},
    {"split shifts", "jornada partida", "split shift*,jornada partida,turno partido,horario partido",
     "shifts,turnos",
     "straight shift*,straight through,turno unico,jornada continua,horario corrido"},
    {"rotating shifts", "turnos que mudam",
     "rotating shift*,rotating rota,rotating early,shift work,shift pattern*,de escala,em escala,por escala,"
     "trabalho em turno*,turno rotativo,turnos rotativos,revezamento,turnos alternados",
     "escala,on a rota", "fixed shift*,turno fixo,horario fixo,horario comercial"},
    {"when you can start", "quando você pode começar", "",
     "can t start,can only start,start before,start after,comecar depois,comecar antes,posso comecar,start date,"
     "immediate start,start immediately,as soon as possible,asap,start in,starts in,inicio imediato,inicio em,"
     "inicio previsto"},
    {"an early start", "começar cedo", "early start*,early shift*,early morning*,acordar cedo", "on a rota"},

    // Where
    {"work on ships", "trabalho em navios", "cruise*,cruzeiro*,a bordo,offshore,embarcad*", "navio*,ship,ships"},
    {"driving", "dirigir",
     "own car,own vehicle,reliable car,need a car,driving licen*,driver s licen*,cnh,carro proprio,veiculo proprio,"
     "conducao propria", "drive,driving,a car,car,home visit*,in their homes,pacientes em casa,domicili*,dirigir,"
     "dirijo,carro,meu carro",
     "company car,company van,van provided,carro da empresa,carro e da empresa"},

    // What
    {"managing people", "gestão de pessoas",
     "manage people,managing people,manage others,manage staff,managing others,manage a team,lead a team,"
     "line manage*,direct reports,gerir equipe,gerenciar equipe,gerenciar pessoas,lidera,liderar,liderando,coordena,"
     "coordenar,gestao de pessoas,chefiar,coordenar uma equipe",
     "lead people,guide the team,orienta,orientar,apoiar a equipe,manager,team leader,supervisor,chefe,gestor,lider,"
     "look after"},
    {"sales targets", "metas de vendas",
     "sales target*,meta de venda*,metas de venda*,targets,quota,quotas,metas", "commission,comissao"},
    {"heavy lifting", "carregar peso",
     "heavy lifting,lift up to,lifting,carregar peso,carregar caixas,descarrega*",
     "lift,heavy,carrega*,physical*,pesad*", "", Measure::weight},
    {"cold calling", "prospecção por telefone",
     "cold call*,telemarketing,telesales,inside sales,sell* over the phone,sell* by phone,vend* por telefone,"
     "door to door,porta a porta,porta em porta",
     "call center,por telefone,by phone,find new customers,ligar para,prospec*"},
    {"tobacco", "cigarros", "tobacco,cigar*,tabaco,fumo", "vape*,vaping", "", Measure::none, true},
    {"vapes", "cigarros eletrônicos", "vape*,vaping,vapor", "", "", Measure::none, true},
    {"alcohol", "bebidas alcoólicas",
     "alcohol*,bebida alcoolica,bebidas alcoolicas,beer*,brewer*,wine*,spirits,cervej*,vinho*,destilad*", "bebidas", "",
     Measure::none, true},
    {"meat", "carne", "meat,slaughter*,abattoir*,frigorifico*,abatedouro*,butcher*,acougue*", "carne,carnes", "",
     Measure::none, true},
    {"oil, coal and mining", "petróleo, carvão e mineração",
     "oil and gas,oil field*,oil rig*,coal,mining,mine,petroleo,carvao,mineracao,mineradora*", "oil,petrol*,energy,"
     "energia", "",
     Measure::none, true},
    {"gambling", "apostas",
     "casa de apostas,casas de apostas,gambling,betting,bet,bets,casino*,cassino*,aposta*,bookmaker*", "gaming,"
     "jogos online", "",
     Measure::none, true},
    {"arms and defence", "armas e defesa",
     "weapon*,munition*,municao,municoes,defence,defense,military,armed forces,missile*,armamento*,arma,armas,militar*",
     "arms,army,navy,war,gun,guns,firearm*,ammunition,hunting,exercito,caca", "", Measure::none, true},
    {"police and surveillance", "polícia e vigilância", "surveillance,police,facial recognition,vigilancia,policia*",
     "", "",
     Measure::none, true},
    {"cryptocurrency", "criptomoedas", "crypto,cryptocurrenc*,bitcoin,blockchain,web3,cripto,criptomoeda*", "", "",
     Measure::none, true},
    {"lending", "empréstimos",
     "payday loan*,payday lender*,consignado,emprestimo pessoal", "payday,loan,loans,lender,lending,emprestimo*,"
     "credito", "",
     Measure::none, true},
    {"startups", "startups", "startup*,start up*,seed round", "", "", Measure::none, true},

    // What is counted
    {"the days in the office", "os dias no escritório",
     "", "hybrid,hibrid*,from home,at home,home office,on site,presencial", "remote,remoto,remota", Measure::office},
    {"the size of the company", "o tamanho da empresa", "", "small company,mid sized,medium sized,large company,"
     "empresa pequena,medio porte,grande porte,enxuta", "",
     Measure::people},
    {"how long the contract lasts", "a duração do contrato",
     "", "temporar*,fixed term,por projeto", "", Measure::contract},
    {"the hours of a week", "as horas por semana", "", "jornada,part time,meio periodo", "", Measure::week},
    {"the length of the shifts", "a duração dos turnos", "", "shift*,turno*,12x36", "", Measure::shift},
    {"when the work begins", "a hora de começar", "", "shifts,turnos,turno", "", Measure::from},
    {"when the work ends", "a hora de sair", "", "shifts,turnos,turno", "", Measure::until},
    // The last one: what of his own sentences speaks of the way to work. Postings tell it by their place.
    {"how far away it is", "a que distância fica",
     "relocat*,onibus,bus,not moving,won t move,moving house,move house,commut*,suburb*,outside of,"
     "mudar de cidade,mudanca de cidade,mudar de estado,me mudo,me mudar,dentro de,fora de,fora da,fora do,sair de,saio de",
     "", "", Measure::distance}};

// What postings say with these words and don't mean: taken out before they are read.
inline constexpr std::string_view FiguresOfSpeech =
    "plantão_de_dúvidas conta_pj contas_pj cliente_pj clientes_pj mineração_de_dados mineração_de_textos data_mining "
    "text_mining banco_de_dados bancos_de_dados banco_de_horas banco_de_talentos bet_big betting_big bet_on "
    "betting_on aposta_em apostamos_em apostando_em apostar_em aposta_na aposta_no apostamos_na apostamos_no "
    "apostamos_alto aposta_é_na aposta_é_no shift_left drive_change drive_growth drive_results drive_sales "
    "drive_innovation drive_down drive_up drive_forward driving_change driving_growth driving_innovation "
    "são_domingos software_embarcado sistemas_embarcados night_out nights_out travel_agenc* agência_de_viagens "
    "agências_de_viagens";
// clang-format on

}  // namespace quillon::standins
