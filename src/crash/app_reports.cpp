#include "crash/app_reports.h"

#include "base/environment.h"
#include "base/log.h"
#include "base/text.h"
#include "base/written.h"
#include "crash/log_tee.h"
#include "crash/upload.h"
#include "i18n/i18n.h"

namespace quillon::crash {
namespace {

constexpr Duration uploadLimit = 20s;

std::string homeFolder() { return environmentValue("HOME").value_or(""); }

}  // namespace

CrashSession StartCrashReporting(StartOptions options) {
  CrashSession session;
  const std::string home = homeFolder();
  session.Ring = std::make_shared<LogRing>(home);
  log::setSink(LogTee(session.Ring));
  Reporter::Options facts;
  if (!options.Folder.empty()) facts.Store = std::make_shared<Store>(options.Folder);
  facts.Ring = session.Ring;
  facts.Version = std::move(options.Version);
  facts.OS = "linux";
  facts.Arch = "amd64";
  facts.InstallID = std::move(options.InstallID);
  facts.Home = home;
  session.Reporter = std::make_shared<Reporter>(std::move(facts));
  if (!options.Folder.empty()) {
    if (const int made = session.Reporter->CollectFatal(options.Folder); made > 0)
      log::warning("crash: the last run crashed ({} report(s) saved)", made);
    if (const auto started = session.Reporter->StartSession(options.Folder); !started)
      log::error("crash: session file: {}", started.error());
  }
  SetDefault(session.Reporter);
  return session;
}

std::vector<std::string> ProfileLiterals(const std::vector<profile::Profile>& profiles) {
  std::vector<std::string> literals;
  for (const profile::Profile& candidate : profiles) {
    const profile::Basics& basics = candidate.Basics;
    literals.insert(literals.end(), {basics.Name, basics.Email, basics.Phone, basics.Location});
    for (const auto word : text::fields(basics.Name)) literals.emplace_back(word);
    if (std::string digits = text::digitsOf(basics.Phone); digits.size() >= 7) literals.push_back(std::move(digits));
    for (const profile::Link& link : basics.Links) {
      const std::string_view address = text::trimRightOf(link.URL, "/");
      literals.emplace_back(address);
      literals.emplace_back(
          text::withoutPrefix(text::withoutPrefix(text::withoutPrefix(address, "https://"), "http://"), "www."));
    }
  }
  // Whole texts before their parts: an address of which a name was taken out is no longer found.
  std::ranges::stable_sort(literals, std::greater(), &std::string::size);
  return literals;
}

Error PanicAnswer(std::string_view where) {
  return Error(i18n::Sprintf("internal error in {}; a crash report was saved on this computer",
                             "erro interno em {}; um relatório de erro foi salvo neste computador", where));
}

AppReports::AppReports(std::shared_ptr<Reporter> reporter, Options options)
    : reporter_(std::move(reporter)), options_(std::move(options)) {
  if (!reporter_) return;
  reporter_->Attach(
      [this] { return options_.Profiles ? ProfileLiterals(options_.Profiles()) : std::vector<std::string>(); },
      [this](const Record&) {
        emitState();
        UploadPending();
      });
}

AppReports::~AppReports() {
  life_.cancel();
  if (reporter_) reporter_->Detach();
  uploads_.wait();
}

std::string AppReports::consent() const {
  std::string stored = options_.Consent ? options_.Consent() : "";
  return stored == UploadAlways || stored == UploadNever ? stored : std::string(UploadAsk);
}

Result<CrashState> AppReports::GetCrashState() const {
  CrashState state;
  state.Upload = consent();
  if (!reporter_ || !reporter_->Store()) return state;
  state.Folder = reporter_->Store()->Dir();
  if (const std::string home = homeFolder(); !home.empty() && state.Folder.starts_with(home + "/"))
    state.Folder.replace(0, home.size(), "~");
  const std::vector<Record> records = TRY(reporter_->Store()->List());
  state.Count = int(records.size());
  state.Pending = int(std::ranges::count(records, false, &Record::Uploaded));
  // A site's form that was filled in another way is no error that the user met.
  const bool met = std::ranges::any_of(records, [](const Record& record) { return record.Report.Kind != "breakage"; });
  state.AskNow = state.Upload == UploadAsk && met;
  if (!records.empty()) state.LastCrashAt = Time::fromUnix(records.front().Report.OccurredAt.unixSeconds()).rfc3339();
  std::lock_guard lock(mutex_);
  state.LastError = lastError_;
  return state;
}

void AppReports::emitState() {
  std::lock_guard lock(emitting_);
  if (const auto state = GetCrashState(); state && options_.Emit) options_.Emit(*state);
}

Result<CrashState> AppReports::SetCrashUpload(std::string_view mode) {
  if (mode != UploadAsk && mode != UploadAlways && mode != UploadNever)
    return fail("unknown crash upload setting {}", text::quoted(mode));
  TRY(options_.SaveConsent(mode));
  UploadPending();
  emitState();
  return GetCrashState();
}

Result<CrashState> AppReports::DeleteCrashReports() {
  if (reporter_ && reporter_->Store()) TRY(reporter_->Store()->DeleteAll());
  return GetCrashState();
}

Result<void> AppReports::ReportFrontendError(FrontendError error) {
  if (!reporter_) return {};
  error.Message = text::trim(error.Message);
  if (error.Message.empty() && text::isBlank(error.Stack)) return fail("an error report needs a message or a stack");
  reporter_->RecordFrontend(error);
  return {};
}

void AppReports::ReportRunError(std::string_view message) {
  if (reporter_ && consent() == UploadAlways) reporter_->RecordRunError(message);
}

void AppReports::UploadPending() {
  if (consent() != UploadAlways || !reporter_ || !reporter_->Store() || !options_.ServiceAddress || life_.ended())
    return;
  std::lock_guard lock(mutex_);
  if (disabled_) return;
  if (running_) {
    again_ = true;
    return;
  }
  uploads_.run("crash upload", [this] { work(); });
  running_ = true;  // not before: there may be no thread to be had
}

void AppReports::work() {
  try {
    for (bool more = true; more;) {
      uploadOnce();
      std::lock_guard lock(mutex_);
      more = std::exchange(again_, false) && !life_.ended();
      if (!more) running_ = false;
    }
    emitState();
  } catch (...) {
    // An upload that fails like this would fail again with its own report.
    {
      std::lock_guard lock(mutex_);
      running_ = again_ = false;
      disabled_ = true;
    }
    Report("crash.upload", std::current_exception());
  }
}

void AppReports::uploadOnce() {
  const auto records = reporter_->Store()->List();
  if (!records) return;
  const std::string address = options_.ServiceAddress();
  if (address.empty()) return;
  net::Client& client = options_.Client ? *options_.Client : net::Client::shared();
  for (auto record = records->rbegin(); record != records->rend(); ++record) {
    if (record->Uploaded) continue;
    if (consent() != UploadAlways) return;
    if (!reporter_->Store()->Has(record->ID)) continue;  // the user has deleted it meanwhile
    const auto sent = Upload(life_.withTimeout(uploadLimit), client, address, reporter_->Rescrub(record->Report));
    if (!sent) {
      const auto* refused = sent.error().as<UploadError>();
      if (!refused || !refused->Permanent()) {
        log::warning("crash: upload: {}", sent.error());
        return setLastError(crashreport::Scrub(sent.error().text()));
      }
      log::warning("crash: the backend refused report {}: {}", record->ID, sent.error());
    }
    (void)reporter_->Store()->MarkUploaded(record->ID);
    setLastError("");
  }
}

void AppReports::setLastError(std::string text) {
  std::lock_guard lock(mutex_);
  lastError_ = std::move(text);
}

}  // namespace quillon::crash
