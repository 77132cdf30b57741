/*
 * Turns a warning met on a LinkedIn page into a stored record of pauses, and answers from that
 * record what has to wait. Record works out the times for the kind of warning, and save merges
 * them with what an earlier warning still pauses, because there is only one record. Clear marks
 * the record as dealt with, which lifts the general pause but leaves its times running. Saving and
 * clearing hold the same mutex from reading the record to writing it. The functions at the end
 * work out dates and word them for the user in English or Portuguese.
 */
#include "assist/warnings.h"

#include <algorithm>

#include "base/log.h"
#include "i18n/i18n.h"

namespace quillon::assist {
namespace {

using namespace linkedin;

// One key, one record: a new warning replaces the old one, which is why save has to carry over
// what still holds.
constexpr std::string_view recordKey = "linkedin.assist.blocked";
constexpr Duration hold = 24h;

// No time means no pause, and at the exact moment itself the pause is over.
bool ahead(const std::optional<Time>& time, const Time& now) { return time && *time > now; }
// Moves a time later, never earlier; an empty one takes the new value.
void extend(std::optional<Time>& time, const Time& at) {
  if (!time || *time < at) time = at;
}

// These concern one page, or the sign-in in the window.
bool pausesNothing(std::string_view kind) {
  return kind == WarningEmail || kind == WarningSignedOut || kind == WarningUnavailable;
}

// Counts calendar days and keeps the time on the clock, even where a clock change makes a day
// longer or shorter. March 28 plus 7 is passed as March 35, and fromLocal has to carry it over to
// April 4.
Time daysLater(const Time& time, int days) {
  const Time::Civil day = time.local().civil();
  return Time::fromLocal(day.year, day.month, day.day + days, day.hour, day.minute, day.second);
}

}  // namespace

// An uncleared warning stays in force however old it is; its times only matter once it is
// acknowledged.
bool AssistBlock::inForce(const Time& now) const { return !Acknowledged || ahead(Until, now) || ahead(HoldUntil, now); }
bool AssistBlock::pausesNotes(const Time& now) const { return inForce(now); }
// Until is left out on purpose of the rule: a used-up note quota is acknowledged from the start
// and has no hold of its own, so by itself it stops notes and nothing else.
bool AssistBlock::pausesAutomation(const Time& now) const { return !Acknowledged || ahead(HoldUntil, now); }
bool AssistBlock::pausesBareInvites(const Time& now) const {
  // The monthly quota is about notes. An earlier limit of invitations may have made the pause longer.
  const bool onlyNotes = Kind == WarningNoteQuota && Until == NotesUntil(WarningNoteQuota, false, At);
  // Quota met on March 30: its own end is April 1, and if Until says so, bare invitations go on.
  // If a weekly limit of March 28 had already set April 4, save kept that date, the two differ,
  // and bare invitations wait as well.
  return pausesAutomation(now) || (ahead(Until, now) && !onlyNotes);
}
bool AssistBlock::noteQuotaHolds(const Time& now) const { return Kind == WarningNoteQuota && ahead(Until, now); }

// A missing, an empty and a lapsed record all give nullopt; a failed read is passed on as an
// error. It takes no lock, since Clear calls it while holding the mutex, which can't be locked
// twice.
Result<std::optional<AssistBlock>> Warnings::InForce() const {
  AssistBlock block;
  if (!TRY(outside_.Store.GetJSON(recordKey, block)) || block.Kind.empty() || !block.inForce(outside_.now()))
    return std::nullopt;
  return block;
}

Result<void> Warnings::CheckCleared() const {
  // An acknowledged record passes even while its times run: the finer questions are left to the
  // pauses… methods of AssistBlock.
  if (const auto block = TRY(InForce()); block && !block->Acknowledged)
    return i18n::Errorf("paused after LinkedIn showed a warning: {} Clear it first",
                        "pausado depois de um aviso do LinkedIn: {} Resolva isso primeiro", block->Message);
  return {};
}

Warnings::Met Warnings::Record(std::string_view kind, bool weekly, std::string_view name) {
  Met met{.Message = BlockMessage(kind, name)};
  if (kind == WarningLimit && weekly)
    met.Message = i18n::T(
        "LinkedIn says you've reached the weekly invitation limit. Recruiter notes are paused for 7 days.",
        "O LinkedIn diz que você atingiu o limite semanal de convites. As notas para recrutadores ficam pausadas por 7 "
        "dias.");
  // Leaves before the store is touched, so an earlier pause stays as it was and Recorded stays
  // false.
  if (pausesNothing(kind)) return met;

  const Time now = outside_.now();
  // The message is copied: the sentences added below go into the stored record, not into the
  // answer. Only the note quota starts out acknowledged, as its pause simply runs until its date.
  // A kind without any times still pauses everything until it is cleared.
  AssistBlock block{.Kind = std::string(kind),
                    .Message = met.Message,
                    .At = now,
                    .Until = NotesUntil(kind, weekly, now),
                    .Acknowledged = kind == WarningNoteQuota};
  const Time held = now + hold;
  // These two get a ResumeAt, so Clear refuses for 24 hours. A captcha or a checkpoint can be
  // cleared at once, and only the hold set below remains.
  if (kind == WarningRestricted || kind == WarningLimit) {
    block.ResumeAt = held;
    block.Message +=
        i18n::Sprintf(" Quillon waits at least 24 hours, until {}, before it can go on.",
                      " O Quillon espera pelo menos 24 horas, até {}, antes de poder continuar.", WhenWord(held, now));
  } else if (kind == WarningCaptcha || kind == WarningCheckpoint) {
    block.Message += i18n::Sprintf(
        " Once you've dealt with it, your own profile can be read and edited again; recruiter notes, saving for you "
        "and recruiter searches wait 24 hours, until {}.",
        " Depois de resolver, seu perfil pode ser lido e editado de novo; as notas para recrutadores, o salvar por "
        "você e as buscas de recrutadores esperam 24 horas, até {}.",
        WhenWord(held, now));
  }
  if (block.ResumeAt || kind == WarningCaptcha || kind == WarningCheckpoint) {
    block.HoldUntil = held;
    // Notes wait at least as long as the hold; the 7 days of a weekly limit are later already and
    // stay.
    extend(block.Until, held);
  }
  save(std::move(block));
  met.Recorded = true;
  return met;
}

void Warnings::save(AssistBlock block) {
  std::lock_guard lock(mutex_);
  AssistBlock old;
  const auto read = outside_.Store.GetJSON(recordKey, old);
  // If the old record can't be read, the new one is written as if there had been none.
  if (read && *read && !old.Kind.empty()) {
    const Time now = block.At;
    // Weekly limit on March 10 at noon, captcha on March 12 at noon: the captcha alone would pause
    // notes until March 13, but March 17 is later and is kept.
    if (ahead(old.Until, now) && (!block.Until || *block.Until < *old.Until)) {
      block.Until = old.Until;
      if (old.Kind == WarningLimit || old.Kind == WarningNoteQuota)
        block.Message += i18n::Sprintf(
            " Recruiter notes also stay paused until {}: LinkedIn's invitation limit still holds.",
            " As notas para recrutadores também ficam pausadas até {}: o limite de convites do LinkedIn continua "
            "valendo.",
            WhenWord(*old.Until, now));
    }
    // Carried over apart from Until: a note quota has no hold, and without this it would end the
    // one of a limit met hours before.
    if (ahead(old.HoldUntil, now)) extend(block.HoldUntil, *old.HoldUntil);
    // A note quota arrives acknowledged, and would otherwise clear an older warning that the user
    // hasn't dealt with.
    if (!old.Acknowledged) {
      block.Acknowledged = false;
      if (ahead(old.ResumeAt, now)) extend(block.ResumeAt, *old.ResumeAt);
    }
  }
  if (const auto saved = outside_.Store.SetJSON(recordKey, block); !saved)
    log::error("save LinkedIn pause: {}", saved.error());
}

Result<void> Warnings::Clear() {
  // Held up to the write, so that a warning recorded meanwhile isn't overwritten with the older
  // one read here.
  std::lock_guard lock(mutex_);
  auto block = TRY(InForce());
  if (!block) return {};
  const Time now = outside_.now();
  if (!block->Acknowledged && ahead(block->ResumeAt, now))
    return i18n::Errorf("LinkedIn's warning came less than 24 hours ago: Quillon stays paused until {}",
                        "o aviso do LinkedIn foi há menos de 24 horas: o Quillon fica pausado até {}",
                        WhenWord(*block->ResumeAt, now));
  // Only the flag changes. A captcha met at 12:00 and cleared at 12:10 lets CheckCleared pass at
  // once, while automation and notes wait until 12:00 the next day.
  block->Acknowledged = true;
  return outside_.Store.SetJSON(recordKey, *block);
}

std::optional<Time> NotesUntil(std::string_view kind, bool weekly, const Time& at) {
  const Time::Civil day = at.local().civil();
  // The later of the two counts. Usually that is 24 hours on, but on a day of 25 hours a limit met
  // at 00:10 would end at 23:10 the same day, and midnight wins.
  if (kind == WarningLimit)
    return weekly ? daysLater(at, 7) : std::max(at + 24h, Time::fromLocal(day.year, day.month, day.day + 1));
  // In December the month is passed as 13, which fromLocal has to carry into January.
  if (kind == WarningNoteQuota) return Time::fromLocal(day.year, day.month + 1, 1);
  return std::nullopt;
}

std::string WhenWord(const Time& time, const Time& now) {
  const Time::Civil at = time.local().civil(), today = now.local().civil();
  const std::string clock = fmt::format("{:02}:{:02}", at.hour, at.minute);
  const std::string day = time.day();
  if (day == now.day()) return i18n::Sprintf("today at {}", "hoje às {}", clock);
  // Goes by the calendar, not by hours: seen at 23:50, a time of 00:10 is tomorrow, though only 20
  // minutes away.
  if (day == Time::fromLocal(today.year, today.month, today.day + 1).day())
    return i18n::Sprintf("tomorrow at {}", "amanhã às {}", clock);
  if (i18n::IsPT()) return fmt::format("{:02}/{:02} às {}", at.day, at.month, clock);
  constexpr std::string_view days[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
  constexpr std::string_view months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                         "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  // weekday counts from 0 for Sunday, month from 1, hence the subtraction.
  return fmt::format("{}, {} {} at {}", days[at.weekday], months[at.month - 1], at.day, clock);
}

// The name is used for the email warning alone, and an empty one becomes "this person".
std::string BlockMessage(std::string_view kind, std::string_view name) {
  if (kind == WarningEmail)
    return i18n::Sprintf(
        "LinkedIn wants {}'s email address to connect. Quillon stopped; skip this recruiter or connect by hand.",
        "O LinkedIn pede o e-mail de {} para conectar. O Quillon parou; pule este recrutador ou conecte manualmente.",
        name.empty() ? i18n::T("this person", "esta pessoa") : std::string(name));
  struct Text {
    std::string_view kind, english, portuguese;
  };
  constexpr Text texts[] = {
      {WarningLimit, "LinkedIn says you've reached an invitation limit. Recruiter notes are paused for 24 hours.",
       "O LinkedIn diz que você atingiu um limite de convites. As notas para recrutadores ficam pausadas por 24 "
       "horas."},
      {WarningCaptcha, "LinkedIn showed a captcha. Quillon stopped; solve it yourself in the LinkedIn window.",
       "O LinkedIn mostrou um captcha. O Quillon parou; resolva você mesmo na janela do LinkedIn."},
      {WarningRestricted,
       "LinkedIn showed a warning or a restriction on your account. Quillon stopped and opens nothing more until you "
       "clear this. Read LinkedIn's message in the window.",
       "O LinkedIn mostrou um aviso ou uma restrição na sua conta. O Quillon parou e não abre mais nada até você "
       "resolver isso. Leia a mensagem do LinkedIn na janela."},
      {WarningSignedOut, "You're signed out of LinkedIn in that window. Sign in there, then try again.",
       "Você saiu do LinkedIn naquela janela. Entre por lá e tente de novo."},
      {WarningCheckpoint,
       "LinkedIn asked for a security check. Quillon stopped; finish it yourself in the LinkedIn window.",
       "O LinkedIn pediu uma verificação de segurança. O Quillon parou; conclua você mesmo na janela do LinkedIn."},
      {WarningNoteQuota,
       "LinkedIn asks for Premium to send more personalized notes this month. Recruiter notes are paused until the 1st "
       "of next month; your profile edits go on.",
       "O LinkedIn pede o Premium para enviar mais notas personalizadas este mês. As notas para recrutadores ficam "
       "pausadas até o dia 1º do mês que vem; as edições do seu perfil continuam."},
      {WarningUnavailable, "LinkedIn says this page isn't available. Check the profile address.",
       "O LinkedIn diz que esta página não está disponível. Confira o endereço do perfil."}};
  const auto text = std::ranges::find(texts, kind, &Text::kind);
  // A kind that isn't in the table still gets a text, so the user is told something for every
  // stop.
  return text != std::end(texts) ? i18n::T(text->english, text->portuguese)
                                 : i18n::T("LinkedIn showed something unexpected, so Quillon stopped.",
                                           "O LinkedIn mostrou algo inesperado, então o Quillon parou.");
}

}  // namespace quillon::assist
