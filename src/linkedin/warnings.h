#pragma once
// What LinkedIn may put in the way, and what else can end a task. A warning stops whatever runs, at once; the texts for
// the user are made from the kind by whoever knows what it pauses.
#include <string>
#include <string_view>

#include "i18n/i18n.h"

namespace quillon::linkedin {

// Kinds of warnings. They are stored and shown under these names.
inline constexpr std::string_view WarningCaptcha = "captcha";
inline constexpr std::string_view WarningCheckpoint = "checkpoint";  // it wants to confirm who the user is
inline constexpr std::string_view WarningRestricted = "restricted";  // a restriction, or "we noticed unusual activity"
inline constexpr std::string_view WarningLimit = "limit";            // of invitations
inline constexpr std::string_view WarningNoteQuota = "note_quota";   // no further notes with invitations this month
inline constexpr std::string_view WarningEmail = "email";            // it wants the person's e-mail address to connect
inline constexpr std::string_view WarningSignedOut = "signed_out";   // in the user's window
inline constexpr std::string_view WarningUnavailable = "unavailable";  // there is no such page

// LinkedIn showed a warning; found with as<BlockedError>().
struct BlockedError {
  std::string Kind;
  std::string Detail;   // which mark of the page told so; never a text of the page
  bool Weekly = false;  // a "limit" for the week
  std::string text() const { return "LinkedIn showed a warning: " + Kind; }
};

// The user must sign in again before LinkedIn can be read: "captcha", "checkpoint" or "signed_out". Found with
// as<NeedsYouError>().
struct NeedsYouError {
  std::string Kind;
  std::string Detail;
  std::string text() const { return "LinkedIn asks you to sign in again: " + Kind; }
};

inline const Error ErrLoginTimeout =
    i18n::E("timed out waiting for LinkedIn login", "o tempo para entrar no LinkedIn acabou");
// The user closed it while he was to sign in, or while his profile was being read.
inline const Error ErrWindowClosed = i18n::E("the LinkedIn browser window was closed before your profile was read",
                                             "a janela do LinkedIn foi fechada antes de o seu perfil ser lido");
inline const Error ErrWindowBusy = i18n::E("the LinkedIn window is busy: wait for the current step to finish",
                                           "a janela do LinkedIn está ocupada: aguarde o passo atual terminar");
inline const Error ErrNoWindow = i18n::E("open the LinkedIn window first", "abra primeiro a janela do LinkedIn");
// These two also mean "not yet": the page may still be loading, so ask again for a while.
inline const Error ErrOtherPage =
    i18n::E("the LinkedIn window shows a different page", "a janela do LinkedIn mostra outra página");
inline const Error ErrNoCompanyID = i18n::E("couldn't find this company's LinkedIn id on the page",
                                            "não encontramos o id desta empresa no LinkedIn na página");
inline const Error ErrNoNumbers = i18n::E("couldn't find any of your numbers on LinkedIn's analytics page",
                                          "não encontramos nenhum dos seus números na página de análises do LinkedIn");
// A background read ended because the user wanted the window.
inline const Error ErrGaveWay = i18n::E("reading LinkedIn stopped, because you used the LinkedIn window",
                                        "a leitura do LinkedIn parou porque você usou a janela do LinkedIn");

}  // namespace quillon::linkedin
