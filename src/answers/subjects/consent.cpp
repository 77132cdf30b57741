#include "answers/intents.h"
#include "answers/known_internal.h"
#include "answers/subjects_internal.h"

// What he agrees to, and the documents that a form takes.
namespace quillon::answers {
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

}  // namespace

std::vector<Subject> consentSubjects() {
  return {
      {.intent = IntentRecruitmentDataConsent,
       .key = "recruitment_data_consent",
       .traits = trait::onlyHis,
       .guesses = {{kind::choices,
                    std::string(consentWords) + ", understand that, have reviewed, ive read, estou de acordo, esta de "
                                                "acordo, concorda, concordas, aceita, aceitas, autoriza, autorizas, "
                                                "consente, consentes, permite, permites, estoy de acuerdo, aceptas, "
                                                "acepta, consiente, consientes, authorise, authorize",
                    privacyWords, fmt::format("{}, {}", otherConsents, attestationPhrases)}},
       .words = {.also = shared::employer,
                 .own = R"(read reviewed understood understand acknowledge agree consent accept hereby ive let allow
                    how yes submit submitted provided ticking checking clicking sending selection evaluate
                    evaluating assess assessing reviewing review manage managing handle handled handling during
                    order candidacy law laws applicable regulation regulations general_data_protection_regulation
                    explained outlined detailed contained stated permission authorise authorize part data freely
                    voluntarily conditions_of_the_privacy_policy submission under privacy policy notice statement
                    candidate candidates applicant applicants recruitment recruiting protection personal information
                    processing process processed processes collection collect collected use used using storage store
                    stored storing keep keeps kept purposes purpose application job position role hiring considered
                    consider accordance described set_out gdpr company terms_of_the_privacy_policy submitting
                    ao_enviar ao_me_candidatar candidatar_me participar participacao serao sejam tratados utilizados
                    usados coletados armazenados avaliar avaliacao analise analisar efeitos finalidades minha lei
                    nos_termos_da seguranca acordo sim compreendi entendi tratar trate candidatos legislacao vigente
                    acima fornecidos informados li lido concordo aceito autorizo consinto consentimento ciente
                    politica aviso privacidade protecao dados pessoais meus minhas tratamento fins finalidade
                    recrutamento selecao processo seletivo candidatura vaga empresa lgpd
                    lei_geral_de_protecao_de_dados coleta uso armazenamento utilizacao processamento conforme
                    informacoes termos_da_politica termos_de_privacidade al_enviar participacion seran sean traten
                    evaluar evaluacion efectos ley si gestionar gestion acepta presto legislacion facilitados
                    proporcionados entiendo comprendo he leido acepto consiento consentimiento acuerdo doy mi mis
                    privacidad proteccion datos personales tratamiento fines finalidad reclutamiento seleccion
                    proceso procesos solicitud informacion terminos_de_privacidad autoriza autorizas aceita aceitas
                    concorda concordas consente consentes permite permites aceptas consiente consientes seus seu
                    suas sua nossa nosso neste nesta deste desta tu tus su sus nuestra nuestro este esta)"}},
      {.intent = IntentIgnore,
       .guesses = {{kind::file,
                    "autofill, auto fill, autocomplete, preenchimento automatico, aproveitar um curriculo, "
                    "importe o seu curriculo, importe seu curriculo"}}},
      {.intent = IntentCoverLetterFile,
       .guesses = {{kind::file, "cover letter, covering letter, motivation letter, motivational letter"}}},
      {.intent = IntentResume,
       .guesses = {{kind::file, "resume, cv, curriculum vitae, curriculo, curriculum, hoja de vida"}}},
      {.intent = IntentCoverLetterText,
       .traits = trait::onlyHis | trait::inProfile,
       .guesses = {{kind::textarea, "cover letter, covering letter, motivation letter, additional information"}},
       .words = {.own = R"(cover covering letter motivation additional information anything else like share add
                    upload paste attach)"},
       .profile = [](const Known& known) { return std::string(known.coverLetterText); }},
  };
}

}  // namespace quillon::answers
