#pragma once
#include "answers/form_answers.h"
#include "forms/run.h"

namespace quillon::forms {

// Texts of buttons for going on without an account.
inline constexpr std::string_view GuestText =
    R"((as (a )?guest|without (an? |creating |making |having |your |signing |logging )*(account|profile|registration|registering|log(ging)? ?in|sign(ing)? ?in|in)|)"
    R"(no account (needed|required)|als gast|ohne (vorherige |ein |eine )*(registrierung|anmeldung|konto|benutzerkonto|account|profil|login|registrieren|anmelden)|)"
    R"(como (convidad|visitant|invitad)[oae]|sem (criar |fazer |uma |um |ter )*(cadastro|conta|login|registro|registo|perfil|cadastrar)|)"
    R"(sin (crear |una |un |tener )*(cuenta|registro|registrar(se|te|me)?|iniciar sesi[oó]n|perfil)|)"
    R"(\b(manually|by hand|manualmente|manuell|von hand|manuellement)\b|)"
    R"(en tant qu.invit|sans (cr[ée]er |un |de )*(compte|inscription|profil)|sans (vous |me |s.)?(connecter|inscrire|identifier)|)"
    R"(zonder (een )?(account|profiel|registratie|in te loggen|(je )?(te )?registreren|inloggen)|)"
    R"((utan att logga in|uten [åa] logge (deg )?inn|uden at logge (dig )?ind)|senza (accedere|registrar(ti|si)|login)|)"
    R"(utan (att (skapa|ha) )?(ett )?(konto|inloggning|registrering|profil)|uten (å (opprette|ha) )?(en )?(konto|bruker|innlogging|registrering|profil)|)"
    R"(uden (at (oprette|have) )?(en )?(konto|login|profil|registrering)|senza (creare |un |fare )*(account|registrazione|profilo|accesso)|bez (zak[łl]adania )?(konta|rejestracji|logowania)))";

// Texts beside a sign-in that mark a plain button as meant for new visitors: "New applicants: Continue".
inline constexpr std::string_view NewcomerText =
    R"((\b(first[- ]time|for the first time|new (applicants?|candidates?|users?|here)|(do not|don.t) (yet )?have an? (account|login|profile)|)"
    R"(zum ersten mal|erstmals|neu hier|neue[rn]? (bewerber|nutzer|benutzer|bewerbung)\w*|(noch )?kein(en)? (login|konto|account|zugang|benutzerkonto)|)"
    R"(primeira vez|nov[oa]s? candidat\w*|ainda n[ãa]o tem (conta|cadastro|registo)|primera vez|nuev[oa]s? candidat\w*|no tienes? cuenta|)"
    R"(premi[èe]re fois|nouve(au|lle)x? candidat\w*|pas encore de compte|nieuwe kandida\w*|eerste keer|f[öo]rsta g[åa]ngen|f[øo]rste gang|nya? s[öo]kande|prima volta|nuov[oi] candidat\w*|pierwszy raz)\b))";

// The answer to a question that offers to create an account: no. Only the candidate himself can create one.
answers::Value WithoutAccount(const answers::Control& control);

// Whether the form with this selector can't be sent without a password. Many forms offer an account, but don't require
// it.
bool NeedsPassword(const Run& run, std::string_view root);

}  // namespace quillon::forms
