/*
 * Decides whether an invitation, a message or the program's own click on Save may go out now, from
 * counts and times in the store and the warning in force. The Admit methods only check and write
 * nothing; the first rule that fails gives the error. An invitation must pass the warning, its
 * draft's status, the day's cap, the week's cap and the gap since the last person was opened; a
 * message only the warning and the gap. A click on Save has its own list of times, which NoteSave
 * writes and the next AdmitSave reads, so each click must be noted.
 */
#include "assist/pacing.h"

#include <algorithm>

#include "base/log.h"
#include "i18n/i18n.h"
#include "store/linkedin_records.h"

namespace quillon::assist {
namespace {

constexpr std::string_view budgetKey = "linkedin.notes.monthly", allowedKey = "linkedin.assist.save_ok",
                           savesKey = "linkedin.assist.app_saves";
constexpr int64_t usualDayCap = 15, mostDayCap = 30, usualNotes = 5;
constexpr int64_t savesPerDay = 10;
// The checks look at today's saves and the last minute; older times stay for seven days and go at
// the next NoteSave.
constexpr Duration saveGap = 60s, keepSaves = 7 * 24h;

// To the nearest second: 44.6 s reads as 45.
int64_t wholeSeconds(Duration duration) { return std::chrono::round<std::chrono::seconds>(duration).count(); }

// Seven calendar days back at the same local hour, not 168 hours, so a clock change doesn't shift
// it. Early in a month the day comes out at zero or below (the 3rd gives -4), and fromLocal has to
// carry that into the month before.
Time weekAgo(const Time& now) {
  const Time::Civil day = now.local().civil();
  return Time::fromLocal(day.year, day.month, day.day - 7, day.hour, day.minute, day.second);
}

}  // namespace

// Only "not found" is reworded to name the id; other errors of the store pass through as they are.
Result<store::OutreachDraft> LoadDraft(store::Store& store, int64_t id) {
  auto draft = store.OutreachDraft(id);
  if (!draft && draft.error().is(store::ErrNotFound)) return fail("outreach draft {} not found", id);
  return draft;
}

std::string OutreachStatusWord(std::string_view status) {
  constexpr std::pair<std::string_view, std::string_view> words[] = {
      {"drafted", "rascunho"},           {"sent", "enviada"},     {"accepted", "aceita"}, {"replied", "respondida"},
      {"interviewing", "em entrevista"}, {"closed", "encerrada"}, {"skipped", "pulada"}};
  const auto word = std::ranges::find(words, status, &std::pair<std::string_view, std::string_view>::first);
  // A status that the table doesn't have is shown as it is stored.
  return word == std::end(words) ? std::string(status) : i18n::T(word->first, word->second);
}

Result<void> CheckDrafted(const store::OutreachDraft& draft) {
  if (draft.Status == "drafted") return {};
  return i18n::Errorf("this note is already marked {}", "esta nota já está marcada como {}",
                      OutreachStatusWord(draft.Status));
}

// ---- counts -------------------------------------------------------------------------------------------------------

Result<Pacing::Day> Pacing::Today() const {
  Day day;
  day.Sent = TRY(outside_.Store.OutreachSentSince(outside_.now().startOfDay()));
  const int64_t cap = TRY(outside_.Profile()).Profile.Automation.OutreachDailyCap;
  // A cap of 0 or less counts as not set and gives 15; 20 stays 20, and 50 is cut to 30.
  day.Cap = cap <= 0 ? usualDayCap : std::min(cap, mostDayCap);
  return day;
}

Result<int64_t> Pacing::Week() const { return outside_.Store.OutreachSentSince(weekAgo(outside_.now())); }

Result<Pacing::Month> Pacing::Notes() const {
  const Time now = outside_.now();
  Month month;
  const auto budget = outside_.Store.GetJSON(budgetKey, month.Budget);
  // A failed read, a missing entry and a negative number all fall back to 5. A stored 0 is kept:
  // it is a real choice.
  if (!budget || !*budget || month.Budget < 0) month.Budget = usualNotes;
  month.Budget = std::min(month.Budget, MostNotes);
  const Time::Civil day = now.local().civil();
  // Counts from the first of the local month, where Week looks back over a moving seven days.
  month.Used = TRY(outside_.Store.OutreachNotesSince(Time::fromLocal(day.year, day.month, 1)));
  const auto block = TRY(warnings_.InForce());
  // Either is enough: his own count at the budget (with a budget of 0, from the start), or a
  // warning in which LinkedIn itself says that the notes are used up.
  month.UsedUp = month.Used >= month.Budget || (block && block->noteQuotaHolds(now));
  return month;
}

Result<Duration> Pacing::Gap() const {
  const Time opened = TRY(outside_.Store.LastOutreachOpened());
  if (opened.isZero()) return Duration::zero();
  // Opened 10 s ago leaves 35 s; opened 60 s ago gives -15 s, which means now. The upper bound
  // matters when the clock was set back: an opening that lies in the future then costs 45 s at
  // most.
  return std::min(opened + OutreachGap - outside_.now(), OutreachGap);
}

Result<void> Pacing::SetNoteBudget(int64_t notes) {
  if (notes < 0 || notes > MostNotes)
    return i18n::Errorf("pick between 0 and {} notes a month", "escolha entre 0 e {} notas por mês", MostNotes);
  return outside_.Store.SetJSON(budgetKey, notes);
}

// ---- writing to people --------------------------------------------------------------------------------------------

Result<void> Pacing::checkGap() const {
  const Duration wait = TRY(Gap());
  if (wait <= Duration::zero()) return {};
  return i18n::Errorf("wait {} more seconds before opening the next recruiter",
                      "aguarde mais {} segundos antes de abrir o próximo recrutador", wholeSeconds(wait));
}

Result<void> Pacing::AdmitInvite(int64_t draft, bool bare) const {
  const Time now = outside_.now();
  const auto block = TRY(warnings_.InForce());
  // The same warning may stop notes and still let bare invitations through, so the question
  // depends on what is about to be sent.
  if (block && (bare ? block->pausesBareInvites(now) : block->pausesNotes(now)))
    return i18n::Errorf("recruiter notes are paused: {}", "as notas para recrutadores estão pausadas: {}",
                        block->Message);
  // Read afresh from the store, so a draft that was sent or skipped in the meantime is refused.
  TRY(CheckDrafted(TRY(LoadDraft(outside_.Store, draft))));
  if (const Day today = TRY(Today()); today.Sent >= today.Cap)
    return i18n::Errorf("you've sent {} notes today, your daily limit; more tomorrow",
                        "você já enviou {} notas hoje, seu limite diário; amanhã tem mais", today.Sent);
  if (const int64_t week = TRY(Week()); week >= WeekCap)
    return i18n::Errorf("you've sent {} notes in the last 7 days, the weekly limit; more in a few days",
                        "você já enviou {} notas nos últimos 7 dias, o limite semanal; em alguns dias tem mais", week);
  return checkGap();
}

Result<void> Pacing::AdmitMessage() const {
  if (const auto block = TRY(warnings_.InForce()); block && block->pausesAutomation(outside_.now()))
    return i18n::Errorf("messages to recruiters are paused: {}", "as mensagens para recrutadores estão pausadas: {}",
                        block->Message);
  return checkGap();
}

// ---- the program's own clicks on Save -----------------------------------------------------------------------------

bool Pacing::SaveAllowed() const {
  // Needs a stored yes: a failed read or a missing entry means no.
  bool allowed = false;
  const auto read = outside_.Store.GetJSON(allowedKey, allowed);
  return read && *read && allowed;
}
Result<void> Pacing::AllowSave(bool allow) { return outside_.Store.SetJSON(allowedKey, allow); }

std::vector<Time> Pacing::saves() const {
  std::vector<Time> times;
  if (!outside_.Store.GetJSON(savesKey, times)) times.clear();
  return times;
}

// Doesn't ask SaveAllowed, which answers whether he agreed at all; this is only about whether now
// is a good time.
Result<void> Pacing::AdmitSave() const {
  const Time now = outside_.now();
  if (const auto block = TRY(warnings_.InForce()); block && block->pausesAutomation(now))
    return i18n::Errorf(
        "saving for you is paused for 24 hours after LinkedIn's warning; until then, click Save on LinkedIn yourself "
        "(Fill in)",
        "salvar por você fica pausado por 24 horas depois do aviso do LinkedIn; até lá, clique você mesmo em Salvar no "
        "LinkedIn (Preencher)");
  const std::vector<Time> times = saves();
  const Time midnight = now.startOfDay();
  const int64_t today = std::ranges::count_if(times, [&](const Time& time) { return time >= midnight; });
  if (today >= savesPerDay)
    return i18n::Errorf(
        "Quillon saved {} edits for you today, the daily limit; click Save on LinkedIn yourself, or wait until "
        "tomorrow",
        "o Quillon já salvou {} edições por você hoje, o limite diário; clique você mesmo em Salvar no LinkedIn ou "
        "espere até amanhã",
        today);
  // Must come before max_element, whose answer for an empty list can't be dereferenced.
  if (times.empty()) return {};
  // Takes the latest time wherever it stands in the list, and bounds the wait at 60 s as Gap does
  // for a clock that was set back.
  const Duration wait = std::min(*std::ranges::max_element(times) + saveGap - now, saveGap);
  if (wait <= Duration::zero()) return {};
  return i18n::Errorf("wait {} more seconds before Quillon saves the next edit for you",
                      "aguarde mais {} segundos antes de o Quillon salvar a próxima edição por você",
                      wholeSeconds(wait));
}

void Pacing::NoteSave() {
  const Time now = outside_.now();
  std::vector<Time> times = saves();
  std::erase_if(times, [&](const Time& time) { return time < now - keepSaves; });
  times.push_back(now);
  // Only logged: the click is already made, and an error here couldn't take it back.
  if (const auto saved = outside_.Store.SetJSON(savesKey, times); !saved)
    log::error("save LinkedIn app save: {}", saved.error());
}

}  // namespace quillon::assist
