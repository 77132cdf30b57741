#pragma once
#include "answers/form_answers.h"
#include "forms/run.h"

namespace quillon::forms {

// How pages offer to go on without an account.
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

// What stands over a plain button for who comes for the first time, beside a sign-in: "New applicants: Continue".
inline constexpr std::string_view NewcomerText =
    R"((\b(first[- ]time|for the first time|new (applicants?|candidates?|users?|here)|(do not|don.t) (yet )?have an? (account|login|profile)|)"
    R"(zum ersten mal|erstmals|neu hier|neue[rn]? (bewerber|nutzer|benutzer|bewerbung)\w*|(noch )?kein(en)? (login|konto|account|zugang|benutzerkonto)|)"
    R"(primeira vez|nov[oa]s? candidat\w*|ainda n[ãa]o tem (conta|cadastro|registo)|primera vez|nuev[oa]s? candidat\w*|no tienes? cuenta|)"
    R"(premi[èe]re fois|nouve(au|lle)x? candidat\w*|pas encore de compte|nieuwe kandida\w*|eerste keer|f[öo]rsta g[åa]ngen|f[øo]rste gang|nya? s[öo]kande|prima volta|nuov[oi] candidat\w*|pierwszy raz)\b))";

// What a question is told that offers an account among its choices: that he wants none. Only he can make one.
answers::Value WithoutAccount(const answers::Control& control);

// Whether nobody can send the form with this selector without a password: many offer an account beside the application,
// or leave the choice.
bool NeedsPassword(const Run& run, std::string_view root);

}  // namespace quillon::forms
