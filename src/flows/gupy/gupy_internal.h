#pragma once
// Gupy's pages: what they show, and their buttons, which are known by their words alone.
#include "flows/site_flow.h"

namespace quillon::flows {

// ---- words, for any letter case, in Portuguese, English and Spanish -----------------------------------------------

// The buttons that end an application.
inline constexpr std::string_view gupyFinal =
    R"(^\s*(Finalizar candidatura|Concluir cadastro|Concluir candidatura|Enviar candidatura|)"
    R"(Enviar respostas do formulário de perguntas|Finish application|Complete application|Complete registration|)"
    R"(Submit application|Send application|Submit answers|Send answers|Send form answers|Finalizar postulación|)"
    R"(Completar postulación|Completar registro|Enviar postulación|Enviar respuestas)\s*$)";
// Shorter words for the same. They count only where no other button is known: a step that leads on may have such a
// button for something else.
inline constexpr std::string_view gupyEnd =
    R"(^\s*((Finalizar|Concluir|Terminar|Completar)( (e|y) enviar)?|(Finish|Complete)( and (submit|send))?)\s*$)";
inline constexpr std::string_view gupySend = R"(^\s*(Enviar|Submit|Send)\s*$)";
// The answer to the question whether it shall really be sent.
inline constexpr std::string_view gupyConfirm =
    R"(^\s*(Confirmar( e enviar)?|Confirm( and submit)?|Confirmar y enviar)\s*$)";
// Those that lead to the next step.
inline constexpr std::string_view gupyAdvance =
    R"(^\s*(Salvar e continuar|Salvar e avançar|Continuar|Continuar candidatura|Próximo|Próxima etapa|Avançar|)"
    R"(Responder agora|Save and continue|Save and proceed|Continue|Continue application|Next|Next step|Proceed|)"
    R"(Answer now|Guardar y continuar|Guardar y avanzar|Continuar postulación|Siguiente|Siguiente paso|Avanzar|)"
    R"(Responder ahora)\s*$)";
inline constexpr std::string_view gupyBack =
    R"(^\s*(Voltar|Anterior|Etapa anterior|Back|Previous|Previous step|Volver|Atrás|Paso anterior)\s*$)";
inline constexpr std::string_view gupyAnswerNow = R"(^\s*(Answer now|Responder agora|Responder ahora)\s*$)";
// What stands on the page of a complete application.
inline constexpr std::string_view gupyDone =
    "candidatura finalizada!?|cadastro conclu[ií]do!?|vai analisar (a )?sua compatibilidade|"
    "application (completed|finished|submitted)!?|registration completed!?|will analy[sz]e your "
    "(compatibility|profile)|"
    "postulaci[oó]n (finalizada|enviada)!?|registro conclu[ií]do!?|analizar[aá] (tu|su) compatibilidad";
// The title of the question whether the contact data are still right.
inline constexpr std::string_view gupyReminder =
    "^(update your data|atualize seus dados|atualizar seus dados|actualiza tus datos|actualizar tus datos)$";

inline constexpr std::string_view gupyRoot = "#candidates-root";
inline constexpr std::string_view gupyErrors = ".MuiFormHelperText-root.Mui-error, .Mui-error .MuiFormHelperText-root";

// ---- what a page shows --------------------------------------------------------------------------------------------

// All empty when the page doesn't answer.
struct GupyView {
  std::string URL;
  std::string Apply;               // where the posting's own button leads
  bool SignIn = false;             // a page to sign in, or to get the account back
  bool App = false, Busy = false;  // the candidates' area has something to show; it is still at work
  bool ContactReminder = false;    // it asks whether the contact data are still right
  std::string Done;                // the words that say so
  std::string NeedsYou;            // "test", "video" or "pre-interview"
  std::string Sig;                 // changes when anything else is asked
  std::vector<std::string> Asks;   // the questions of the step
  std::string Errors;              // the first objection to an answer
  static void fields(auto& self, auto&& field) {
    field("url", self.URL);
    field("apply", self.Apply);
    field("signIn", self.SignIn);
    field("app", self.App);
    field("busy", self.Busy);
    field("contactReminder", self.ContactReminder);
    field("done", self.Done);
    field("needsYou", self.NeedsYou);
    field("sig", self.Sig);
    field("asks", self.Asks);
    field("errors", self.Errors);
  }
};
GupyView lookAtGupy(const forms::Run& run);
// Whether both views are of one step: a page that loads anew may ask a little more or less than before.
bool sameStep(const GupyView& one, const GupyView& other);
// Which of the application's steps its address names; 0: none.
int stepOf(const GupyView& view);
// Until a step shows, or what stands in its place. The last look when the limit has passed.
GupyView awaitGupy(const forms::Run& run, Duration limit);

// From the posting into the candidates' area.
Result<void> openGupy(forms::Run& run, const adapters::Recipe& recipe, bool confined);
// Puts the question about the contact data off: the answer is the candidate's.
Result<void> dismissReminder(const forms::Run& run);

// ---- buttons ------------------------------------------------------------------------------------------------------

struct GupyButton {
  browser::Element Element;
  bool Final = false;     // it ends the application
  bool InDialog = false;  // it answers a question that lies over the page
  bool Mapped = false;    // found by the service, not by its words
};
// An open dialog comes first. The words decide; selectors only choose among several such buttons.
struct GupyWords {
  std::string Final, Advance;  // patterns; an empty one fits nothing
  std::vector<std::string> FinalSelectors, AdvanceSelectors;
};
std::optional<GupyButton> findButton(const forms::Run& run, const GupyWords& words);
// What opens the employer's questions, when the page only announces them.
std::optional<browser::Element> questionsIntro(const forms::Run& run);

// What came of a click on a button that leads on.
enum class Went { On, Nowhere, Blocked };  // Blocked: the site wanted to send something to the employer
Went advance(const forms::Run& run, const browser::Element& button);

}  // namespace quillon::flows
