#pragma once
// Sólides' pages: what they show, and the controls that they draw in a way of their own.
#include "apply/way_on.h"
#include "flows/site_flow.h"

namespace quillon::flows {

// Where the curriculum for a job is completed: the posting's own page isn't needed for it.
Result<std::string> curriculumOf(const jobs::Job& job);

// What stands on the page of an application that was sent.
inline constexpr std::string_view solidesDone =
    R"(Candidatura efetuada com sucesso!?|Sua candidatura na vaga[^\n]{0,300}?foi realizada com sucesso!?)";

// Buttons are known by their words, for any letter case. The first pattern that fits one decides.
struct SolidesWords {
  std::vector<std::string> Next{R"(^\s*Avançar\s*$)"};
  std::vector<std::string> Finish{R"(^\s*Salvar e (Finalizar|continuar)\s*$)",
                                  R"(^\s*(Finalizar|Concluir|Enviar)( (a |minha )?candidatura)?\s*$)"};
};

// ---- what a page shows --------------------------------------------------------------------------------------------

// All empty when the page doesn't answer. Buttons are given by their element ids.
struct SolidesView {
  std::string URL;
  bool SignIn = false;    // a page to sign in or to sign up
  bool Home = false;      // the site's first page: it didn't want to show the curriculum
  bool Profiler = false;  // its behavioural test is asked for
  std::string Tab;        // of the curriculum
  std::string Next, Save;
  std::string Finish, FinishText;
  std::string Notice, NoticeGo;  // the posting names a requirement and asks whether to go on
  std::string Done;              // the words that say that the application was sent
  std::string Alert;             // required answers are missing
  std::string Toast;             // something wasn't saved or sent
  std::string Profile;           // the test in the page's data: "missing", "expired", "ok" or empty
  static void fields(auto& self, auto&& field) {
    field("url", self.URL);
    field("signIn", self.SignIn);
    field("home", self.Home);
    field("profiler", self.Profiler);
    field("tab", self.Tab);
    field("next", self.Next);
    field("save", self.Save);
    field("finish", self.Finish);
    field("finishText", self.FinishText);
    field("notice", self.Notice);
    field("noticeGo", self.NoticeGo);
    field("done", self.Done);
    field("alert", self.Alert);
    field("toast", self.Toast);
    field("profile", self.Profile);
  }
  bool HasButton() const { return !Next.empty() || !Save.empty() || !Finish.empty(); }
};
SolidesView lookAtSolides(const forms::Run& run, const SolidesWords& words);
// Until there is something to do. The last look when the limit has passed.
SolidesView awaitSolides(const forms::Run& run, const SolidesWords& words, Duration limit);
apply::StepErrors errorsOfSolides(const forms::Run& run);

// ---- the curriculum's controls ------------------------------------------------------------------------------------

// A form whose labels and groups only a person can see is told apart, and its masked fields are filled.
forms::FormSpec solidesForm();
// The select for the candidate's state; nothing when his profile doesn't tell it.
std::optional<store::FieldResult> fillSolidesState(forms::Filler& filler, const answers::Control& control,
                                                   const store::FieldResult& field);

}  // namespace quillon::flows
