#pragma once
// What Workday's pages say: the one place to look when a site isn't understood in one of its languages. Patterns; those
// of buttons, fields and headings are read by the page too. Only the English texts were seen, the others are ordinary
// translations. Where Workday's own names tell what something is, no words are asked.
#include <string_view>

namespace quillon::flows::workday::words {

using Text = std::string_view;

// ---- buttons, whole ----
inline constexpr Text ApplyManually =
    R"(^\s*(Apply Manually|Candidatar-se manualmente|Manuell bewerben|Postuler manuellement|Solicitar manualmente|)"
    R"(Postularse manualmente|Candidati manualmente|Handmatig solliciteren)\s*$)";
// At the end; what leads from step to step says otherwise.
inline constexpr Text Submit =
    R"(^\s*(Submit|Enviar|Absenden|Senden|Einreichen|Bewerbung (absenden|senden|einreichen)|Soumettre|Envoyer|Invia|)"
    R"(Inoltra|Verzenden|Indienen)\s*$)";
inline constexpr Text Delete =
    "delete|remove|excluir|remover|eliminar|quitar|l[oö]schen|entfernen|supprimer|retirer|elimina|rimuovi|verwijder";

// ---- after sending ----
inline constexpr Text Received =
    "(?i)your application has (successfully )?been submitted|application (was |has been )?(successfully )?submitted|"
    "thank you for applying|congratulations|"
    "candidatura (foi )?(enviada|recebida)|obrigad[oa] (por se candidatar|pela (sua )?candidatura)|parab[eé]ns|"
    "bewerbung (wurde|ist) (erfolgreich )?(eingereicht|gesendet|[uü]bermittelt)|"
    "candidature (a (bien )?[eé]t[eé]|est) (envoy[eé]e|soumise|transmise)|"
    "(solicitud|candidatura|postulaci[oó]n) (se ha|ha sido|fue) (enviad[oa]|recibid[oa]|presentad[oa])";

inline constexpr Text AlreadyApplied =
    "already applied (for|to) this|j[aá] se candidatou a est[ae]|bereits (auf|f[uü]r) diese stelle beworben|"
    "d[eé]j[aà] postul[eé] [aà] ce|ya (se ha postulado|ha solicitado|te has postulado) a est";

// ---- accounts ----
// "Verifique" also stands in "check your password": outside English it must be the account or the address.
inline constexpr Text VerifyEmail =
    "(?i)verif(y|ied|ying|ication)|activat|confirm (your )?e-?mail|check your (e-?mail|inbox)|"
    "(verifique|verificar|confirme|confirmar|ative|ativar) (a |o )?(sua |seu )?(conta|endere[cç]o de e-?mail|e-?mail)|"
    "(verifica|confirma|ativa)[cç][aã]o (da |de |do )?(sua |seu )?(conta|e-?mail)|e-?mail de (verifica|confirma|ativa)|"
    "(best[aä]tigen|verifizieren|aktivieren) sie (bitte )?(ihre?n? )?(e-?mail|konto)|"
    "(v[eé]rifiez|confirmez|activez) (votre )?(adresse|e-?mail|compte)|"
    "(verifique|verifica|confirme|confirma|active|activa) (su |tu )?(correo|cuenta|direcci[oó]n de correo)";
inline constexpr Text AccountExists =
    "(?i)already (exists|registered|in use|has an account)|account (with this|for this) e-?mail|"
    "j[aá] (existe|possui|tem) uma conta|j[aá] (est[aá] )?(cadastrad|registrad|em uso)|conta com (este|esse) e-?mail|"
    "bereits (vorhanden|registriert|ein konto|verwendet)|existe d[eé]j[aà]|d[eé]j[aà] utilis|ya existe|ya est[aá] "
    "registrad";

// ---- fields ----
// The kind of a phone number.
inline constexpr Text MobilePhone[] = {"Mobile",   "Celular", "Mobil",     "Handy",  "Mobiltelefon",
                                       "Portable", "Móvil",   "Cellulare", "Mobiel", "Teléfono móvil"};
inline constexpr Text Unchosen =
    R"(^\s*(select one|selecione|selecionar|seleccion|(bitte )?ausw[aä]hlen|s[eé]lectionne|selezion|selecteer|selecteren))";
// An entry of a search that found nothing.
inline constexpr Text NoItems =
    R"(^\s*(no (items|results|matches)|nenhum (item|resultado)|sin (elementos|resultados)|ning[uú]n elemento|)"
    R"(keine (elemente|eintr[aä]ge|ergebnisse)|aucun ([eé]l[eé]ment|r[eé]sultat)|nessun (elemento|risultato)|)"
    R"(geen (items|resultaten))\b.{0,20}$)";
inline constexpr Text ResumeBox = "resume|cv|curr[ií]cul|lebenslauf";

// ---- the headings of repeated parts ----
inline constexpr Text Experience =
    R"(^\s*(work experience|experi[eê]ncia profissional|experiencia (laboral|profesional)|berufserfahrung|)"
    R"(exp[eé]rience professionnelle|esperienza (lavorativa|professionale)|werkervaring)\s*$)";
inline constexpr Text Education =
    R"(^\s*(education|forma[cç][aã]o( acad[eê]mica)?|educa[cç][aã]o|educaci[oó]n|formaci[oó]n|ausbildung|bildung|)"
    R"(formation|[eé]tudes|istruzione|formazione|opleiding)\s*$)";
inline constexpr Text Websites = R"(^\s*(websites?|sites?|webseiten?|sites? (web|internet)|sitios? web|siti web)\s*$)";

}  // namespace quillon::flows::workday::words
