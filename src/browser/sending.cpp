/*
 * Builds regular expressions, as text, for recognising buttons that send an application in several
 * languages. Each row of the table holds the words of one language or a few related ones.
 * SendingWords joins just the sending words, while SendingTexts combines them with the words
 * around them into a pattern for a button's whole text. Neither contains anchors, so whoever uses
 * SendingTexts has to match the whole text.
 */
#include "browser/sending.h"

#include <fmt/format.h>

#include <string_view>

namespace quillon::browser {
namespace {

// A button that sends an application contains a Word, and around it the words that belong to such a sentence, in any
// order: "Meine Bewerbung jetzt verbindlich absenden". Words of Ends ("finish") only count if the button's whole text
// consists of words of its row.
struct Sends {
  // Each is a list of alternatives without brackets around it, so it must be put in a group before
  // anything is joined to it. Ends may be empty.
  std::string_view Word, Ends, Around;
};
// A row is matched by itself: its sending words don't combine with the surrounding words of
// another row. A word that several languages use, such as "cv" or "online", therefore stands in
// each of their rows.
constexpr Sends sends[] = {
    {"submit|send", "finish",
     "i|my|your|the|this|a|job|application|form|resume|r[ée]sum[ée]|cv|details|now|online|final(ly|ize)?|"
     "and|review|check|confirm|certify|complete|finish|it|them|all|everything|off|over|in|away|to|us|done|ready"},
    {"env[ií](ar?|e|o)|mandar?|submet(er|o)|entregar|presentar?", "finalizar|concluir|confirmar",
     "a|as|o|os|el|la|las|los|mi|mis|tu|sus?|minha|meus?|sua|seus?|esta|este|candidatura|inscri[cç][aã]o|inscripci[oó]"
     "n|"
     "solicitud|postulaci[oó]n|curr[ií]cul(o|um)|cv|hoja de "
     "vida|formul[aá]rio|da(dos|tos)|respuestas|respostas|document(os|aci[oó]n)|agora|ahora|j[aá]|"
     "definitivamente|online|e|y|rever|revisar|confirm(ar|o)|firmar|finalizar|concluir|tudo|todo|listo|pronto|hecho|"
     "feito"},
    {"absenden|abschicken|senden|einreichen|abgeben|[üu]bermitteln|versenden|einsenden|ab (damit|die post)",
     "abschlie(ß|ss)en",
     "meine|deine|ihre|die|das|diese|online|bewerbung(en|sunterlagen|sformular)?|online-bewerbung|formular|unterlagen|"
     "daten|angaben|jetzt|nun|hier|endg[üu]ltig|verbindlich|final|und|pr[üu]fen|best[äa]tigen|alles|an uns|fertig"},
    {"envoyer|envoie|soumettre|transmettre|d[ée]poser|adresser", "valider",
     "je|ma|mon|mes|votre|vos|la|le|cette|candidature|dossier|formulaire|demande|r[ée]ponses|cv|maintenant|"
     "d[ée]finitivement|en ligne|et|v[ée]rifier|confirmer|le tout|tout|c.est (bon|pr[êe]t|fini)|pr[êe]t|termin[ée]"},
    {"invi[ao](re)?|inoltra(re)?|spedisci|spedire|trasmett(i|ere)|manda(re)?|consegna(re)?|presenta(re)?",
     "concludi|finalizza",
     "la|il|i|le|mi[ao]|miei|tu[ao]|questa|candidatura|domanda|richiesta|curriculum|cv|modulo|dati|documenti|ora|"
     "subito|"
     "definitivamente|e|conferma(re)?|verifica(re)?|tutto|fatto|pronto|ecco|online"},
    {"versturen|verzenden|verstuur|verzend|indienen|insturen|inzenden|opsturen|inleveren", "afronden|voltooien",
     "je|jouw|mijn|uw|de|het|deze|sollicitatie(formulier)?|aanmelding|formulier|gegevens|documenten|cv|nu|direct|"
     "definitief|online|en|controleren|bevestigen|alles|klaar"},
    {"skicka|send|s[äa]nd|indsend|innsend|l[äa]mna|lever|indlever", "slutf[öo]r|fullf[øo]r|fuldf[øo]r|gennemf[øo]r",
     "inn?|ind|min|din|ans[öo]kan|s[øo]knad(en)?|ans[øo]gning(en)?|formul[äa]r(et)?|skjema(et)?|cv|svar(en|ene)?|nu|n["
     "åa]|"
     "och|og|slutf[öo]r|bekr[äæe]fta?|godk[äe]nn?d?|godkjenn|det|hele|allt?|alle|klart?|f[äæ]rdig|ferdig"},
    {"wy[śs]lij|wysy[łl]am|prze[śs]lij|przesy[łl]am|z[łl][óo][żz]|sk[łl]adam", "",
     "swoje|swoj[ąa]|moje|moj[ąa]|zg[łl]oszenie|aplikacj[ęe]|podanie|wniosek|ofert[ęe]|formularz|dokumenty|cv|teraz|i|"
     "wszystko|gotowe|potwierd[źz]|zatwierd[źz]|zako[ńn]cz"},
    {"odeslat|poslat|po[šs]l(i|ete)|ode[šs]l(i|ete)|odes[íi]l[áa]m|l[äa]het[äa]", "",
     "[žz][áa]dost|p[řr]ihl[áa][šs]ku|formul[áa][řr]|dotazn[íi]k|[žz]ivotopis|hakemus|hakemukseni|lomake|a|ja|te[ďd]|"
     "nyt|v[šs]e|to|t[ýy]mu|"
     "hotovo|"
     "valmis"},
};

// Words for applying. On a posting such a button leads to the form; at the end of a form it sends.
constexpr std::string_view offers =
    R"(apply|apply now|apply for (this|the) (job|position|role)|)"
    R"(solicitar( (el |este )?(empleo|puesto|trabajo))?( ahora)?|candidatar(-se|-me)?|)"
    R"((postular|inscribir)(me|se)?( (a|en) (la|esta|el|este) (oferta|vacante|puesto|proceso))?|aplicar|)"
    R"((jetzt |online )*bewerben|(je )?postule[rz]?( maintenant)?|(ik )?sollicite(er|ren)( nu| direct)?|)"
    R"((za)?aplikuj[ęe]?( teraz)?|(mi )?candid(ati|o|arsi)( ora| subito)?|)"
    R"(ans[öøo][kg]( (nu|n[åa]|online))?|s[öøo][kg] (nu|n[åa]|(jobb?|tj[äa]nst|stilling)(et|en)?))";

}  // namespace

// The alternatives come without an outer group; SendingTexts puts them in one of its own.
std::string_view OfferingTexts() { return offers; }

// Leaves out Ends, since a word like "finish" proves nothing when it is merely found within a
// longer text. Built at the first call and kept, so the reference stays valid until the program
// ends.
const std::string& SendingWords() {
  static const std::string all = [] {
    std::string words;
    for (const Sends& one : sends) words += fmt::format("{}(?:{})", words.empty() ? "" : "|", one.Word);
    return words;
  }();
  return all;
}

const std::string& SendingTexts() {
  static const std::string all = [] {
    std::string texts = fmt::format("complete (my |your |the )?application|{}", offers);
    for (const Sends& one : sends) {
      // Without this check an empty Ends would leave a "|" at the end, and that empty alternative
      // would let a button without text match.
      const std::string says = fmt::format("{}{}{}", one.Word, one.Ends.empty() ? "" : "|", one.Ends);
      // Any number of surrounding words, one word that sends or ends, then more of either kind,
      // separated by blanks, commas, "&" or "+". "review and submit" fits: "review" and "and" are
      // surrounding words, "submit" sends. "finish later" doesn't, as "later" is in no row.
      texts += fmt::format(R"(|(({0})[ ,&+]+)*({1})([ ,&+]+({0}|{1}))*)", one.Around, says);
    }
    // A leading yes is allowed if something other than a letter, digit or underscore follows, as
    // in "yes, submit". The group around the texts makes it apply to each alternative, not just to
    // the first.
    return fmt::format(R"(((yes|ja|sim|s[íi]|oui|tak|ano|joo|jep)\W+)?({}))", texts);
  }();
  return all;
}

}  // namespace quillon::browser
