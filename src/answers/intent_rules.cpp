#include "answers/intent_rules_internal.h"
#include "answers/intents.h"
#include "profile/qualifications.h"

// Phrases are written as Normalize leaves texts: lower case, no accents, no punctuation. They may stand anywhere in a
// text, as whole words; "=x" is the whole text, "a+b" wants both.
namespace quillon::answers {

const char* const consentWords =
    "consent, consents, consenting, agree, agreed, accept, acknowledge, have read, concordo, autorizo, aceito, "
    "consinto, consentimento, estou ciente, li e, acepto, consiento, consentimiento, de acuerdo, he leido";

const char* const attestationPhrases =
    "certify, certifico, certifica, declaro, attest, attests, declare+true, declare+correct, declare+accurate, "
    "declare+complete, declare+truthful, true and correct, true and complete, true accurate, accurate and complete, "
    "true complete, complete and accurate, correct and complete, true and accurate, verdadeiras, verdadeiro, "
    "verdadeira, veridicas, verdaderas, verdadera, verdadero, verdaderos, confirm+true, confirm+correct, "
    "confirm+accurate, confirm+truthful, confirmo+corretas, confirmo+correta, confirmo+corretos, confirmo+correto, "
    "confirmo+exatas, confirmo+exata, confirmo+correctas, confirmo+correcta, confirmo+correctos, confirmo+correcto, "
    "confirmo+exactas, confirmo+exacta, false statement, false statements, false information, misrepresentation, "
    "misrepresentations, falsification, declaracao falsa, declaracoes falsas, informacao falsa, informacoes falsas, "
    "declaracion falsa, declaraciones falsas, informacion falsa";

namespace {

const char* const privacyWords =
    "privacy policy, privacy notice, privacy statement, data protection, personal data, personal information, "
    "data processing, my data, application data, your data, your information, seus dados, tus datos, sus datos, "
    "privacy, the data i, my information, personal details, processing of my, processing my, process my, store my, "
    "storing my, gdpr, lgpd, "
    "recruitment, "
    "recruiting, selection process, privacidade, privacidad, dados pessoais, meus dados, "
    "tratamento de dados, tratamento dos meus dados, protecao de dados, recrutamento, processo seletivo, "
    "processo de selecao, politica de privacidad, aviso de privacidad, datos personales, mis datos, "
    "tratamiento de datos, tratamiento de mis datos, proteccion de datos, reclutamiento, proceso de seleccion";

// What else people are asked to agree to. It is never taken for the consent to be considered for the job.
const char* const otherConsents =
    "marketing, newsletter, newsletters, promotional, promotions, promocoes, promociones, offers, ofertas, news, "
    "novidades, noticias, advertising, publicidade, publicidad, commercial, comerciais, comerciales, cookies, "
    "background check, background checks, background screening, antecedentes, criminal, credit check, drug, certify, "
    "certifico, certifica, declaro, attest, true and correct, true and complete, accurate, verdadeiras, verdadeiro, "
    "veridicas, verdaderas, verdadera, talent pool, talent community, talent network, banco de talentos, "
    "future opportunities, future openings, future positions, other positions, other roles, other opportunities, "
    "futuras oportunidades, outras vagas, otras vacantes, futuras vacantes, sms, text message, text messages, "
    "whatsapp, terms of service, terms of use, terms and conditions, termos de uso, termos e condicoes, "
    "terminos y condiciones, notetaker, notetakers, recording, recorded, transcribe, ai, artificial intelligence, "
    "automated, "
    "inteligencia artificial, automatizada, automatizadas, automatizado";

// Who is asked for his experience with e-mail marketing doesn't type his address, nor the one of his blog when asked
// how he would grow another's.
const char* const aboutSkills =
    ", experience, experiences, experiencia, experiencias, describe, descreva, describa, marketing, development, "
    "desenvolvimento, desarrollo, management, gestao, how would you, tell us about, would you improve, project you, "
    "projects you, proud, conte sobre, projeto que, como voce melhoraria, why, what interests, por que, porque";

// Who is asked why he leaves his company, or what he does there, doesn't type its name.
const char* const aboutWork =
    "why, how long, how many, how do you, how did you, what do you, what did you, describe, explain, tell us about, "
    "tell me about, enjoy, leave, leaving, reason, reasons, responsibilities, achievement, achievements, project, "
    "projects, team, size, contact, manager, supervisor, industry, non compete, "
    "por que, porque, quanto tempo, o que voce, descreva, explique, conte, fale sobre, sair, saida, motivo, motivos, "
    "responsabilidades, atividades, projeto, projetos, equipe, tamanho, contatar, gestor, ramo, segmento, setor, "
    "cuanto tiempo, que te, que haces, describe, cuentanos, dejar, salir, actividades, equipo, contactar, sector";

// Whose name and page a form also asks for.
const char* const otherPeople =
    ", manager, managers, supervisor, reference, references, referrer, referrers, referred, emergency, spouse, "
    "indicou, indicado, indicada, indicacao, gestor, lider, emergencia, referencia, referencias, conjuge";

}  // namespace

const std::vector<IntentRule>& intentRules() {
  static const std::vector<IntentRule> rules{
      {IntentRecruitmentDataConsent, kind::choices,
       std::string(consentWords) +
           ", understand that, have reviewed, ive read, estou de acordo, esta de acordo, concorda, estoy de acuerdo, "
           "aceptas, acepta, authorise, authorize",
       privacyWords, std::string(otherConsents) + ", " + attestationPhrases},
      {IntentIgnore, kind::file,
       "autofill, auto fill, autocomplete, preenchimento automatico, aproveitar um curriculo, "
       "importe o seu curriculo, importe seu curriculo"},
      {IntentCoverLetterFile, kind::file, "cover letter, covering letter, motivation letter, motivational letter"},
      {IntentResume, kind::file, "resume, cv, curriculum vitae, curriculo, curriculum, hoja de vida"},
      {IntentCoverLetterText, kind::textarea,
       "cover letter, covering letter, motivation letter, additional information"},
      {IntentAuthorizedWithoutSponsorship, kind::anyButFile,
       "without+sponsorship, sin+visado, sin+visa, sem+visto, without+sponsor, without+visa, sem+patrocinio, "
       "sin+patrocinio"},
      {IntentSponsorship, kind::anyButFile,
       "sponsorship, sponsor, sponsored, visa+require, visa+requires, visa+need, patrocinio, precisa de visto, "
       "necessita de visto, precisara de visto, necesita visa, necesitas visa, necesitara visa, requiere visa, "
       "requieres visa, patrocine, patrocinar, visto+precisa, visto+preciso, visado+necesito, visa+necesito, "
       "visto+precisaria, visto+precisara, visto+precisar, "
       "visto+necessita, "
       "visado+necesitas, visado+necesitaras, visado+necesita, visado+necesitara, visado+requieres, "
       "necesitas+permiso de trabajo, gestione+permiso de trabajo, visa+sponsoring"},
      {IntentWorkAuthorization, kind::anyButFile,
       "authorized to work, authorised to work, authorization to work, authorisation to work, work authorization, "
       "work authorisation, right to work, entitled to work, eligible to work, eligibility to work, legally "
       "authorized, "
       "legally authorised, legally eligible, work permit, autorizacao de trabalho, autorizacao para trabalhar, "
       "autorizacao+trabalhar, autorizacion+trabajar, permiso+trabajar, permissao+trabalhar, "
       "autorizado a trabalhar, autorizada a trabalhar, permissao de trabalho, permissao para trabalhar, "
       "direito de trabalhar, autorizado para trabajar, autorizada para trabajar, permiso de trabajo, "
       "permiso para trabajar, derecho a trabajar, autorizacion para trabajar, autorizacion de trabajo, "
       "permitted to work, permission to work, allowed to work, legally+work, preventing+work, impida+trabajar, "
       "documentacao+trabalhar, trabajar+sin "
       "restricciones, trabalhar+sem restricoes, work+without restrictions, legal right+work, authorized+work, "
       "authorised+work, authorization+work, eligible+work, eligibility+work, work+lawfully, "
       "autorizado+trabalhar, autorizada+trabalhar, autorizado+trabajar, autorizada+trabajar, "
       "legally able to work, right to live and work, eligible to live and work, legally work, legalmente+trabalhar, "
       "legalmente+trabajar, "
       "puede trabajar legalmente, impedimento legal, impedimento+trabalhar, impedimento+trabajar"},
      {IntentCPF, kind::typed, "cpf, cadastro de pessoa fisica, cadastro de pessoas fisicas"},
      {IntentDateOfBirth, kind::typed,
       "date of birth, birth date, birthdate, =dob, data de nascimento, data nascimento, fecha de nacimiento", "",
       "city, place, country, cidade, local, pais, estado, ciudad, lugar"},
      {IntentOver18, kind::anyButFile,
       "18 years, 18 or older, 18 or over, over 18, older than 18, at least 18, age of 18, legal age, legal working "
       "age, maior de 18, "
       "maior de idade, 18 anos, mayor de 18, mayor de edad, 18 and older, 18 and over, 18 or above, =are you 18, "
       "under 18, under the age of 18, menor de edad, "
       "menor de idade",
       "", aboutSkills},
      {IntentLinkedIn, kind::anyButFile, "linkedin, linked in", "",
       std::string("recruiter") + otherPeople + aboutSkills},
      {IntentGitHub, kind::anyButFile, "github, git hub", "", aboutSkills},
      {IntentPortfolio, kind::anyButFile,
       "portfolio, website, site pessoal, pagina pessoal, pagina web, sitio web, web personal, portafolio, porfolio, "
       "portifolio, personal site, personal url, homepage, home page, blog, =url, personal link",
       "", std::string("company website, our website") + aboutSkills},
      {IntentRelatedToEmployee, kind::anyButFile,
       "related to+employee, related to+employees, relative+work, relatives+work, relative+employed, "
       "relatives+employed, family member+work, family members+work, family+employed, familiar+trabalha, "
       "familiares+trabalham, parente+trabalha, parentes+trabalham, parentesco, familiar+trabaja, "
       "familiares+trabajan, pariente+trabaja, parientes+trabajan, relationship+current employee, related to anyone, "
       "related to someone, relatives+employees, relative+employee, relatives+company, relatives+working, "
       "family+working, family+employee, family+work, parente+empresa, parentes+empresa, parente+trabalhando, "
       "parentes+trabalhando, parentes+trabalham, familiar+empresa, familiares+empresa, familiares+trabalhar, "
       "familiares+trabalhando, familiar+trabalhando, familiares+trabajen, familiar+trabaje, familiares+trabajando, "
       "parientes+empresa, pariente+empresa, parientes+trabajen, parientes+trabajando, familiares+compania, "
       "parientes+compania, family+works, familia+trabalha, familia+trabaja, parente+trabalha, relative+works, "
       "relatives+work, relatives+works, relative+working, related by+employee, relatives at, relative at, family at, "
       "parente+trabalhe, parentes+trabalhem, familiar+trabalhe, vinculo familiar, familiar en, familiares en, parente "
       "na, parentes na, parente no, parentes no, familiar+trabajando, familia+empresa, family+company"},
      {IntentPreviouslyWorkedHere, kind::anyButFile,
       "previously worked, previously been employed, previously employed, worked for+before, worked at+before, "
       "worked here, ever worked, ever been employed, former employee, formerly employed, been employed by, "
       "ja trabalhou, trabalhou anteriormente, trabalhou+antes, ex funcionario, ex colaborador, ha trabajado, "
       "trabajado anteriormente, trabajado+antes, ex empleado, has trabajado, ja colaborou, former+employee, "
       "current+employee, "
       "worked for+past, worked at+previously, currently employed by, employed by us, "
       "worked for us, worked for+previously, employed by+before, employed with us, have you worked at, employed here, "
       "did you ever "
       "work, have you "
       "worked for, have you worked here, "
       "have you worked with us, did you work for, did you work at, ever employed, ever held, never worked, nunca "
       "trabalhei, nunca he trabajado, an employee of, employee "
       "of, worked+in the past, "
       "ja fez parte, ja foi+empregado, ja atuou, trabalha ou ja trabalhou, has sido, sido empleado, sido empleada, "
       "ex colaboradora, ex funcionaria, "
       "ja foi+funcionario, ja foi+funcionaria, ja foi+colaborador, ja foi+colaboradora, trabajaste",
       "", "related, relative, family, referred, familiar, parente, pariente"},
      {IntentReferralSource, kind::anyButFile,
       "how did you hear, how you heard, heard about, hear about, how did you find, where did you find, "
       "where did you hear, referral source, source of application, how did you learn, ficou sabendo, voce soube, voce "
       "conheceu, voce nos conheceu, voce encontrou, voce descobriu, "
       "como soube, onde soube, como conheceu, como nos conheceu, como chegou ate, como se entero, "
       "como te enteraste, donde te enteraste, donde se entero, como nos encontraste, como nos conociste, "
       "onde encontrou, encontrou essa vaga, encontrou esta vaga, onde viu, donde encontraste, teve conhecimento, "
       "tomou conhecimento, has conocido, supiste, te has enterado, como conociste, como nos has conocido, how did you "
       "come across, learn about, learned about, find out about, how did you first hear, "
       "come across, came across, voce chegou ate, get to know about, become aware, became aware, descubriste, "
       "=source, first learn, "
       "first hear, "
       "discover+job, discover+company, "
       "discover this, discover us, discover our, how+find us, por onde+vaga, por onde+conheceu, por onde soube, "
       "de que forma soube, de que forma conheceu, por donde+enterado, por donde+enteraste, por donde+conociste, "
       "soube+vaga, soube+oportunidade, conheceu+vaga, conheceu+empresa, "
       "where did you see, where did you learn, como viste, como encontraste, como encontrou, como descobriu"},
      {IntentCurrentSalary, kind::anyButFile,
       "current+salary, current+compensation, current base, last salary, most recent salary, present salary, "
       "current ctc, salario+atual, salario+actual, ultimo salario, remuneracao atual, remuneracion actual",
       "",
       "expectation, expectations, expected, desired, pretensao, pretension, pretendido, pretendida, expectativa, "
       "aspiracion, esperado"},
      {IntentSalary, kind::anyButFile,
       "salary, compensation expectation, compensation expectations, expected compensation, desired compensation, "
       "compensation requirements, pay expectations, expected pay, desired pay, rate expectations, "
       "pretensao salarial, expectativa salarial, expectativa de salario, salario desejado, salario pretendido, "
       "remuneracao pretendida, pretension salarial, aspiracion salarial, salario esperado, "
       "expectativa de remuneracao, salario+deseado, salario+desejado, salario+pretendido, salario+esperado, "
       "expectativas salariales, expectativas salariais, pretensiones salariales, "
       "pretensiones economicas, expectativas economicas, pretensoes salariais, sueldo, sueldo pretendido, "
       "sueldo deseado, remuneracion deseada, remuneracion pretendida, remuneracion esperada, remuneracao desejada, "
       "remuneracao esperada, faixa salarial, desired rate, expected rate, hourly rate, day rate, daily rate, "
       "expected+compensation, compensation+looking for, pay+looking for, salario+deseja, salario+deseas, espera "
       "ganhar, espera receber, salario+esperas, salario+espera, rango salarial, banda salarial, salario+gustaria, "
       "salario+targeting, desired+compensation, base pay, like to earn, hope to earn, want to earn, "
       "expect to earn, looking to earn, gostaria de ganhar, pretende ganhar, gostaria de receber, "
       "expectativa de remuneracao, gustaria ganar, esperas ganar, gustaria cobrar, quieres ganar, "
       "expected ctc, pay expectation, pay requirements, pay range"},
      {IntentNoticePeriod, kind::anyButFile,
       "notice period, start date, earliest+start, when+can+start, available+start, availability+start, "
       "date+available, when+can+join, how soon+start, when+able+start, when would+start, much notice, "
       "notice+employer, weeks notice, date+could start, date+can you start, starting date, =available from, previsao "
       "de inicio, "
       "=incorporacion, date+can start, date+available "
       "to start, weeks of notice, days of notice, days notice, when+start, when+begin, when+join, "
       "start+immediately, start+within, begin+within, join+within, how soon+join, how soon+begin, "
       "comecar, a partir de quando, quando+iniciar, quando+comecar, inicio imediato, iniciar+imediatamente, "
       "consegue iniciar, cuando+empezar, cuando+incorporar, cuando+comenzar, puedes empezar, puedes incorporarte, "
       "disponibilidad inmediata, incorporacion inmediata, antelacion+avisar, podrias empezar, podrias incorporarte, "
       "aviso previo, periodo de aviso, data de inicio, data de disponibilidade, "
       "quando+pode+comecar, quando+poderia+comecar, disponibilidade para comecar, disponibilidade para inicio, "
       "disponibilidade de inicio, disponibilidade+iniciar, disponivel+iniciar, disponivel+comecar, "
       "data+iniciar, data+disponivel, quanto tempo+comecar, quanto tempo+iniciar, quando+pode+iniciar, "
       "quando+poderia+iniciar, pode iniciar, pre aviso, "
       "fecha de inicio, incorporarte, incorporarse, cuando+incorporarte, disponibilidad+incorporarte, "
       "fecha disponible, cuando+puedes+empezar, cuando+podrias+empezar, "
       "cuando+podria+empezar, disponibilidad para empezar, fecha de incorporacion, disponibilidad de incorporacion, "
       "preaviso",
       "", "interview, interviews, entrevista, entrevistas, last job, last role, last company, last employer"},
      {IntentRelocation, kind::anyButFile,
       "relocate, relocation, relocating, realocacao, relocacao, mudar de cidade, mudar de pais, se mudar, "
       "mudanca de cidade, reubicacion, reubicarse, reubicarte, trasladarse, trasladarte, mudarse, mudarte, "
       "cambiar de residencia, cambio de residencia, moving to another, move to another, willing to move, "
       "open to moving, consider moving, willing+move, move for, move to, mudar de estado, mudar de residencia, mudar "
       "para, mudar se, "
       "cambiar de ciudad, mudarte a, moverte a, cambiar de provincia, mudanca, mudaria, trasladarias, mudarias",
       "", "assistance, package, support, reimbursement, ajuda, auxilio, ayuda"},
      {IntentTravel, kind::anyButFile,
       "willing to travel, able to travel, available to travel, availability to travel, travel+percent, travel+time, "
       "travel+required, travel+comfortable, open+travel, travel for work, travel requirements, business travel, "
       "disponibilidade para viajar, disponibilidade+viagens, disponibilidad para viajar, disponibilidad+viajar, "
       "viajar, willingness to travel, percentage of travel, travel+willing, travel+percentage, travel+comfortable, "
       "business trips, travel overnight, unwilling to travel, unable to travel, traveling+work, travelling+work, "
       "travelling+role, traveling+role, travelling+job, traveling+job, travel+job, "
       "travel+role, travel+position, travel availability, travel+acceptable, often+travel, viagens, "
       "viagens+trabalho, viagens a trabalho, viajes+trabajo, viajes de trabajo, viajes de negocios",
       "",
       std::string("expenses, reimburse, reimbursement, reimbursed, passport, passaporte, pasaporte") + aboutSkills},
      {IntentHybridOK, kind::anyButFile, "hybrid, hibrido, hibrida", "",
       std::string("which office, preferred office, where") + aboutSkills},
      {IntentOnsiteOK, kind::anyButFile,
       "on site, onsite, in office, in the office, from the office, from our office, in person, commute, presencial, "
       "presencialmente, office+days, office+week, office+tuesday, office+wednesday, work from+office, office+times, "
       "escritorio+dias, escritorio+vezes, escritorio+semana, "
       "escritorio+deslocar, oficina+dias, oficina+veces, oficina+semana",
       "",
       std::string("which office, preferred office, where, interview, interviews, entrevista, entrevistas") +
           aboutSkills},
      {IntentRemoteOK, kind::anyButFile,
       "work remotely, working remotely, remote work, remote working, remote position, remote role, fully remote, "
       "remote basis, working from home, work from home, remote job, 100 remoto, totalmente remoto, trabalhar remoto, "
       "trabajar+remoto, trabalhar+remoto, trabajar desde casa, trabalhar de casa, trabalhar em casa, teletrabajo, "
       "teletrabajar, trabalho remoto, trabalhar remotamente, trabalhar de forma remota, trabajo remoto, "
       "en remoto, trabajar en remoto, trabajar remotamente, trabajar de forma remota, home office",
       "",
       std::string(
           "set up, setup, where, which country, from which, location, city, onde, donde, de onde, desde donde") +
           aboutSkills},
      {IntentLanguageLevel, kind::anyButFile, text::join(profile::LanguageNames(), ", "),
       "level, nivel, proficiency, proficient, fluency, fluent, fluente, fluido, fluidez, confianca, confidence, "
       "how well, rate, dominio, grau, conhecimento, conocimiento, a1, a2, b1, b2, c1, c2, fluently, fluentemente, "
       "speak, spoken, speaking, fala, falado, hablas, hablado, communicate, conversation, converse, comunica, "
       "comunicar, comunicarte, conversar, basic, intermediate, advanced, native, bilingual, basico, intermediario, "
       "avancado, nativo, intermedio, avanzado, avalia, avaliaria, domina, dominas, falar, conversational, written, "
       "escrito, first language, "
       "knowledge, idioma, how good, considera, sabes, read, "
       "write, como esta, classificaria, calificarias, valorarias, classifica, consideras, calificas, evaluas, "
       "conhecimentos, conocimientos, skills, leitura, escrita, reading, writing, understand, "
       "=ingles, =english, =espanhol, =espanol, =spanish, =frances, =french, =alemao, =aleman, =german",
       "programming, programacao, programacion"},
      {IntentEducationLevel, kind::anyButFile,
       "highest level of education, level of education, education level, highest education, highest degree, "
       "highest qualification, degree level, level of study, escolaridade, grau de instrucao, nivel de instrucao, "
       "formacao academica, nivel educativo, nivel de estudios, nivel academico, maximo nivel de estudios, "
       "formacion academica, habilitacoes literarias, habilitacoes academicas, nivel de formacao, nivel de formacion, "
       "titulacion mas alta, maximo grado, ultimo grado de estudios, nivel maximo de estudios, educational level, "
       "highest academic, highest qualification, level+education, highest+education, highest diploma, degree obtained, "
       "graduate from, graduated from, concluiu+faculdade, graduado em, graduada em, maior formacao, degree+earned, "
       "degree+completed, education+completed, maior+escolaridade, grau academico, grado academico, grau de formacao, "
       "que estudios tienes, sua formacao, tu formacion, estudios+alto, estudios+altos, formacion+alta, "
       "nivel+estudios, nivel+estudos, "
       "bachelors degree, bachelor degree, masters degree, university degree, college degree, undergraduate degree, "
       "high school diploma, phd, ensino superior, ensino medio, curso superior, nivel superior, "
       "concluiu+graduacao, graduacao+completa, graduacao+concluida, titulo universitario, estudios universitarios, "
       "titulacion universitaria, bachillerato, "
       "=titulacion, =estudios finalizados, =estudios completados, =education, =degree, =formacao, =formacion, "
       "=estudios, =escolaridad, =degree type, =education "
       "completed"},
      {IntentDriversLicense, kind::anyButFile,
       "drivers license, driver license, driving licence, driving license, drivers licence, carteira de motorista, "
       "cnh, habilitacao, licencia de conducir, carnet de conducir, licencia de manejo, carne de conducir, "
       "permiso de conducir, carta de conducao, licenca de conducao, habilitado para dirigir, habilitada para dirigir, "
       "habilitado a para dirigir, carteira de habilitacao",
       "", "category, class, cdl, commercial, categoria, clase"},
      {IntentYearsExperience, kind::anyButFile,
       "years of experience, years experience, years in a similar, years in similar, how long have you worked as, how "
       "long have you worked in, how long have you been working, tempo de atuacao, ha quanto tempo voce trabalha, ha "
       "quanto tempo trabalha, ha quanto tempo atua, ha quanto tempo voce atua, cuanto tiempo llevas trabajando, "
       "cuanta experiencia, quanta experiencia, years of professional experience, years of relevant experience, "
       "years of work experience, how many years, yoe, anos de experiencia, quantos anos, cuantos anos, "
       "tempo de experiencia, tempo+experiencia, tiempo+experiencia, years+experience, total experience, "
       "anos+experiencia, tiempo de experiencia"},
      {IntentYearsExperience, kind::radio | kind::select | kind::combobox | kind::buttons,
       "=role related experience, =related experience, =relevant experience, =total experience, "
       "=experiencia relevante, =experiencia total, much+experience, =overall work experience, =work experience, "
       "=professional experience, =experiencia profissional, =experiencia profesional, =experiencia laboral"},
      {IntentVeteran, kind::anyButFile, "veteran, military service, armed forces, veterano, veterana"},
      {IntentDisability, kind::anyButFile,
       "disability, disabled, handicap, deficiencia, pcd, discapacidad, discapacitado, discapacitada"},
      {IntentPronouns, kind::anyButFile, "pronoun, pronouns, pronome, pronomes, pronombre, pronombres"},
      {IntentGender, kind::anyButFile, "gender, =sex, sex, genero, sexo", "",
       "pronoun, pronouns, orientacao, orientacion, pronome, pronomes"},
      {IntentRace, kind::anyButFile,
       "race, ethnicity, ethnic, racial, hispanic, latino, latinx, latina, raca, cor raca, cor ou raca, etnia, raza, "
       "etnico, etnica",
       "", aboutSkills},
      {IntentPersonalData, kind::typed,
       "=rg, qual seu rg, numero do rg, identity card, id card number, national id, carteira de identidade, "
       "documento de identidade, numero do documento, passport number, numero do passaporte, =pis, pis pasep, ctps, "
       "titulo de eleitor, nome social, nome da mae, nome do pai, mothers name, fathers name, =cep, cep+codigo, "
       "codigo postal, zip code, =zip, postal code, postcode, =address, street address, home address, "
       "residential address, mailing address, address line, =endereco, endereco residencial, endereco completo, "
       "seu endereco, logradouro, =rua, =bairro, =complemento, =numero, =num, numero da residencia, =direccion, "
       "estado civil, marital status, orientacao sexual, sexual orientation, orientacion sexual",
       "", "email, e mail, nome completo"},
      {IntentFirstName, kind::anyButFile,
       "first name, given name, forename, preferred name, preferred first name, =first, primeiro nome, given names, "
       "=legal name first, =name first, name you prefer, nombre preferido, "
       "call you, "
       "name you go by, name do you go by, to be called, name+use, te chamar, ser chamado, ser chamada, te llamemos, "
       "=nome proprio, =nombre, =primer nombre, nombre de pila, gostaria de ser chamado",
       "", std::string("pronounce, pronunciation, last") + otherPeople},
      {IntentLastName, kind::anyButFile,
       "last name, surname, family name, =last, sobrenome, ultimo nome, apellido, apellidos, =apelido, =apelidos, "
       "=legal name last, =name last",
       "", std::string("pronounce, pronunciation") + otherPeople},
      {IntentFullName, kind::anyButFile,
       "=name, full name, legal name, first middle last, complete name, name as, name exactly as, nome como consta, "
       "nome conforme, nombre como, nombre tal, nome+candidato, nome+candidata, qual o seu nome, "
       "qual seu nome, tu nombre completo, your name, candidate name, applicant name, =signature, =nome, nome "
       "completo, "
       "seu nome, nombre completo, tu nombre, first and last name, first name and last name, nome e sobrenome, "
       "nombre y apellidos, nombre y apellido",
       "",
       "pronounce, pronunciation, spell, company, school, university, manager, reference, referrer, emergency, "
       "employer, recruiter, hiring, referred, referrers, managers, empresa, escola, faculdade, universidade, "
       "gestor, lider, indicou, indicacao, emergencia, recrutador"},
      {IntentEmail, kind::typed,
       "email, e mail, email address, correo electronico, =correo, endereco eletronico, correio eletronico", "",
       std::string("referrer, referrers, reference, manager, managers, recruiter, referred, emergency, emergencia, "
                   "indicou, indicado, indicada, indicacao, gestor, lider, corporativo") +
           aboutSkills},
      {IntentPhone, kind::typed,
       "phone, mobile, telephone, cell, contact number, best number, number+call you, number+reach you, =number to "
       "call, "
       "contacto telefonico, contato telefonico, telefone, celular, numero de celular, telemovel, telefono, "
       "movil, numero de whatsapp, =whatsapp, whatsapp number",
       "",
       std::string("referrer, referrers, reference, manager, managers, recruiter, referred, extension, ramal, "
                   "emergency, indicou, "
                   "indicado, indicada, indicacao, gestor, emergencia, mobile apps, mobile app, mobile framework, "
                   "mobile frameworks, mobile platforms, mobile devices, mobile games, cell culture, cell lines, "
                   "cell biology, phone interview, phone screen") +
           aboutSkills},
      {IntentCurrentCompany, kind::anyButFile,
       "current company, current employer, current or last company, current or last employer, current or most recent "
       "company, current or most recent employer, most recent employer, most recent company, =company, =employer, "
       "=organization, =organisation, =current organization, empresa atual, =empresa, empresa actual, "
       "currently work for, where do you work, where do you currently work, company do you work for, currently work "
       "at, present employer, "
       "present employers, employers name, current employers, "
       "present company, company you work, employer name, onde voce trabalha, onde trabalha, empresa em que, "
       "en que empresa, empresa en la que trabajas, atual empregador, donde trabajas, entidade patronal, nome da "
       "empresa+trabalha, empresa+trabalha atualmente, empresa+trabajas actualmente, empleador actual, empregador "
       "atual",
       "", aboutWork},
      {IntentCurrentTitle, kind::anyButFile,
       "current title, current job title, current role, current position, most recent title, =title, =job title, "
       "=position, cargo atual, =cargo, cargo actual, puesto actual, posicion actual, =puesto, funcao atual, "
       "=current job, most recent job title, current job, present position, present role, present job, ocupacao atual, "
       "your profession, sua profissao, tu profesion, =profissao, =profesion, cargo hoje, job title at your, "
       "cargo+ocupa, puesto+ocupas, =occupation, "
       "current occupation, "
       "ocupacion actual, profissao atual, profesion actual, cargo+empresa atual, de que trabajas, trabajo actual",
       "", aboutWork},
      {IntentCountry, kind::anyButFile,
       "=country, country phone code, phone country code, =country code, home country, =phone code, =codigo do pais, "
       "=codigo de "
       "pais, "
       "applying from+country, country of residence, current country, which country, =country region, country+live, "
       "country+reside, country+based, country+located, pais+reside, pais+mora, pais+vive, pais+resides, pais+vives, "
       "=pais, pais de residencia, pais onde mora",
       "",
       "citizen, citizenship, nationality, passport, born, birth, nacionalidade, cidadao, cidada, cidadania, "
       "passaporte, nascimento, nasceu, nacionalidad, ciudadano, pasaporte, nacimiento"},
      {IntentCity, kind::anyButFile,
       "=city, =town city, home city, =city town, town+live, town+reside, municipio+residencia, municipio+reside, "
       "municipio+mora, "
       "cidade+reside, cidade+residencia, localidad+resides, localidad+vives, localidade+residencia, "
       "localidade+reside, =ciudad localidad, =cidade localidade, =municipio, current city, city of residence, =town, "
       "city+live, cidade+mora, cidade+vive, ciudad+vives, ciudad+vive, "
       "ciudad+resides, ciudad de residencia, =localidade, =poblacion, =localidad, =cidade, cidade onde mora, cidade "
       "de residencia, "
       "cidade atual, =ciudad"},
      {IntentLocation, kind::anyButFile,
       "location, located, place of residence, current residence, living in, residing in, residencia atual, "
       "residencia actual, resides actualmente, vives actualmente, vive actualmente, mora atualmente, reside "
       "atualmente, currently live, currently living, currently reside, where do you live, where are you based, based "
       "in, working from, where+reside, "
       "city+reside, cidade+reside, ciudad+reside, city+state, city+country, cidade+estado, cidade+pais, ciudad+pais, "
       "cidade+uf, ciudad+estado, ciudad+provincia, do you live in, do you live near, do you reside in, resident of, "
       "residente em, "
       "residente en, reside no, mora no, vive no, reside na, mora na, vive na, live in, reside in, reside em, "
       "resides en, vives en, mora em, vive em, vive en, reside en, onde voce mora, onde mora, donde vives, "
       "donde resides, localizacao atual, ubicacion actual, lugar de residencia, local de residencia",
       "",
       "preferred, prefer, desired, desejada, desejado, deseada, which office, willing, applying, apply, birth, born, "
       "nascimento, nasceu, nacimiento, naciste, why, what interests, por que, interview, entrevista, employer, "
       "school, university"},
  };
  return rules;
}

}  // namespace quillon::answers
