#include "app/collaborators.h"

#include "app/pipeline_service.h"

namespace quillon::app {

pipeline::Options PipelineOptions(Features& features, crash::AppReports& crashes,
                                  std::shared_ptr<DocumentRenderer> documents) {
  Core& core = features.Core;
  const auto account = core.Now().Account;
  pipeline::Options options;
  options.Store = core.Now().Store;
  const auto tasks = std::make_shared<ServiceTasks>(account->Client());
  options.Discoverer = std::make_shared<pipeline::ATSDiscoverer>(nullptr, tasks);
  options.Brain = pipeline::NewBankBrain(tasks, [&core](const Context&) -> Result<std::vector<profile::Achievement>> {
    return TRY(core.Store())->Achievements();
  });
  options.Renderer = std::move(documents);
  options.Triager = tasks;
  options.FormMapper = tasks;
  options.Confirmer = tasks;
  options.Profiles = [&features](const Context&) -> Result<profile::Profile> {
    return TRY(features.Profiles.Read()).Profile;
  };
  options.Emit = [&core](std::string event, std::string payload) { core.Send(std::move(event), std::move(payload)); };
  options.FilesDir = Documents::Folder(*options.Store);
  options.Account = [account] { return account->AccountUser(); };
  options.ConfirmAccount = [account](const Context& context) -> Result<pipeline::ConfirmedAccount> {
    const auto confirmed = TRY(account->ConfirmAccount(context));
    return pipeline::ConfirmedAccount{confirmed.SignedIn, confirmed.UserID};
  };
  options.Notify = [&features](const std::string& title, const std::string& body) {
    features.AutoMode.Notify(title, body);
  };
  options.ReportBoards = [&features](const Context& context, const auto& boards) {
    return features.Service.ReportBoards(context, boards);
  };
  options.Picks = [&features](const Context& context, const auto& request) {
    return features.Service.BoardPicks(context, request);
  };
  options.ClassifyTitles = [&features](const Context& context, const auto& titles) {
    return features.Service.ClassifyTitles(context, titles);
  };
  options.ReportRunError = [&crashes](std::string_view text) { crashes.ReportRunError(text); };
  return options;
}

}  // namespace quillon::app
