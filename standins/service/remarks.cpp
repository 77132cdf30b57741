// What a résumé tells that is no part of somebody's work.
#include "service/remarks.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "service/names.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

// Phrases are compared with what Words makes of a line, so they have no capitals, accents or
// apostrophes. The pieces of the literal are joined as they stand: each needs its blank or comma
// at the break.
constexpr std::string_view wishes =
    "pretensao salarial,pretensao,salario pretendido,salary expectation,salary expectations,expected salary,desired "
    "salary,salary requirement,salary requirements,references available,references on request,references upon request,"
    "referencias a pedido,referencias sob consulta,referencias disponiveis,referencias sob";
// A line about somebody's work can mention a visa or availability in passing, so these are kept
// apart from the wishes.
constexpr std::string_view opening =  // only where a line begins with them
    "disponibilidade,disponivel para,available from,available immediately,availability,work authorization,work "
    "authorisation,right to work,visa,looking for,nacionalidade,nationality,estado civil,marital status,date of "
    "birth,data de nascimento,nascimento,cnh,driving licence,driver s license,full driving licence,full uk driving "
    "licence,full clean driving licence,rg,cpf,habilitacao,carteira de habilitacao,declaro,references,referencias";

// The blanks around a phrase make it match whole words: "rg" is found in "RG 123" but not in
// "RGB". This needs text() to begin with a blank.
bool beginsWith(const Words& words, std::string_view phrases) {
  return std::ranges::any_of(text::split(phrases, ","), [&](std::string_view phrase) {
    return words.text().starts_with(fmt::format(" {} ", phrase));
  });
}

}  // namespace

// Cuts behind a mark only if what follows doesn't begin with a small letter and what was gathered
// so far is a sentence. "Worked for Silva Ltda. Moved to Recife. Now free." gives two pieces:
// "Ltda." ends no sentence, so the first one runs on to "Recife." Whatever is left at the end is
// kept, sentence or not.
std::vector<std::string> sentencesOf(std::string_view text) {
  static const Pattern end(R"([.!?]\s+)");
  std::vector<std::string> out;
  size_t from = 0;
  for (const Match& match : end.findAll(text)) {
    const std::string_view after = text.substr(match.end);
    if (after.empty() || text::isLower(text::decode(after).rune) ||
        !IsSentence(text.substr(from, match.start + 1 - from)))
      continue;
    out.emplace_back(text.substr(from, match.start + 1 - from));
    from = match.end;
  }
  if (from < text.size()) out.emplace_back(text.substr(from));
  return out;
}

// Looks anywhere in the sentence, but leaves `opening` out: "Available from May" is a remark and
// no wish.
bool isWish(std::string_view sentence) { return Words(sentence).names(wishes); }

// Closing brackets and quotes may follow the mark. "Vila Nova Comércio Ltda." stays a name because
// of its abbreviation, and "Senior engineer." is too short, as a sentence needs three words.
bool IsSentence(std::string_view line) {
  line = text::trimRightOf(line, ")\"”");
  if (!line.ends_with(".") && !line.ends_with("!") && !line.ends_with("?") && !line.ends_with(";")) return false;
  static const Pattern abbreviation(R"((?i)(?:^|[\s.(])(?:ltda|lda|inc|co|corp|ltd|jr|sr|s\.?a|\pL)\.$)");
  return !abbreviation.matches(line) && text::fields(line).size() > 2;
}

bool IsRemark(std::string_view line) {
  const Words words(line);
  if (words.names(wishes) || beginsWith(words, opening)) return true;
  // "Brasileira, casada, 38 anos, dois filhos"
  static const Pattern age(R"(\b\d\d (?:anos|years old)\b)");
  // An age counts only in a short line that doesn't speak of experience: "38 anos" does, "10 anos
  // de experiência" doesn't. The limit of 80 is in bytes, so accented letters take more of it.
  return line.size() < 80 && (words.names("casado,casada,solteiro,solteira,divorciado,divorciada,married") ||
                              (age.matches(line) && !words.names("experiencia,experience")));
}

bool IsAbsence(std::string_view line) {
  const Words words(line);
  // What says so anywhere in a line is no role: "Full-time carer for my father", "Fiquei parado".
  if (words.names(
          "career break,maternity leave,paternity leave,parental leave,sabbatical,between jobs,between roles,"
          "unemployed,out of work,time off,made redundant,"
          "carer for my,caring for my,caring for a,care for my,care of my,look after my,looking after my,"
          "travelling in,traveling in,travelling around,travelling through,viajando,viagem pel*,stay at home,dona de "
          "casa,dono de casa,fiquei parad*,estive parad*,sem trabalhar,desempregad*,afastad*,afastamento,"
          "licenca maternidade,licenca medica,ano sabatico,periodo sabatico,cuidar de familia*,cuidar da familia,"
          "cuidar do meu,cuidar da minha,cuidar de minha,cuidar de meu,cuidar dos filhos,cuidados com") &&
      !words.names("cover,covering,substitut*,cobertura,cobrindo") && RoleIn(line) < 2 && !IsHouse(line))
    return true;
  // The exceptions above don't apply here: a line that begins with one of these is an absence
  // whatever follows. Words as broad as "licenca" or "family care" count only in this place.
  return beginsWith(words,
                    "maternity leave,paternity leave,parental leave,medical leave,sick leave,family leave,on maternity "
                    "leave,on parental leave,leave of absence,career break,planned career break,gap year,sabbatical,"
                    "family care,full time parenting,full time parent,licenca maternidade,licenca paternidade,licenca "
                    "medica,licenca,afastamento,periodo sabatico,ano sabatico,sabatico,pausa na carreira,pausa "
                    "profissional,intervalo na carreira,interrupcao de carreira");
}

std::vector<std::string> Registrations(std::string_view text) {
  // In "CREA-SP 5069874321/D" the council is followed by its region, the number and a category.
  // The number needs a digit with at least two more digits or dots behind it, so "CRM" as a kind
  // of software isn't taken for a registration.
  static const Pattern council(
      R"(\b(?:CREA|OAB|CRM|COREN|CRP|CRC|CAU|CRECI|CREF|CRO|CRF|CRN|CREFITO|CRMV|CRQ|CRB|CRESS|CRA|CORECON|CRT|CFT|DRT|MTB)\b[ /-]?(?:(?:[A-Z]{2}|\d{1,2})\b)?[ :./-]*(?:n[ºo°.]* ?)?[A-Z0-9]*\d[\d.]{2,}(?:[-/ ]?[A-Z]{1,3}\b)*(?:-\d\b)?)");
  std::vector<std::string> found;
  for (const Match& match : council.findAll(text)) found.emplace_back(text::trim(match[0]));
  return found;
}

}  // namespace quillon::standins
