#include <algorithm>
#include <set>

#include "answers/adjuncts_internal.h"
#include "answers/intents.h"
#include "answers/phrases_internal.h"
#include "answers/wording.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/text.h"
#include "judge/places.h"

namespace quillon::answers {
// "We'll only use it to contact you": a sentence that says what an answer is for changes nothing of the question.
std::string withoutReasons(std::string_view text) {
  static const WordIndex openings({"we",    "well",  "this",     "so",        "our",        "it",   "in",
                                   "used",  "for",   "usaremos", "vamos",     "usamos",     "e",    "enviaremos",
                                   "nosso", "nossa", "por",      "ligaremos", "entraremos", "para", "assim",
                                   "lo",    "la",    "te",       "nuestro",   "solo",       "asi",  "utilizaremos"});
  static const Phrases doing{"use",         "used",     "contact",    "call",     "reach",      "send",
                             "email",       "write",    "touch",      "contato",  "contacto",   "falamos",
                             "falar",       "enviar",   "enviaremos", "ligar",    "ligaremos",  "avisar",
                             "contactar",   "llamarte", "escribirte", "enviarte", "enviaremos", "avisarte",
                             "contactarte", "informed", "updates"};
  static const WordIndex plain = [] {
    constexpr std::string_view all = R"(
      we well will only use used using this it that to contact call email reach write send text about regarding
      with you your for in case need the application hiring recruitment process interview interviews invitations
      a an may might text texts message messages sms also or time slot confirm invite invitation link during hours answer
      reply replies results decision receive get notify notified notifications job jobs role position
      updates news next steps so our recruiters recruiter recruiting team can may us get touch keep informed is
      how never share anyone else and or be by if of questions usaremos vamos usar usamos este esse isso para
      entrar em contato com voce falar te avisar sobre enviar enviaremos as novidades proximas etapas do
      processo seletivo por aqui la e que falamos os candidatos nosso nossa time equipe de recrutamento ligar
      ligaremos entraremos caso precisemos da vaga assim podemos lo utilizaremos contactarte contactar contigo
      llamarte escribirte enviarte avisarte el las novedades siguientes pasos solo nuestro equipo seleccion asi
      proceso contacto)";
    const auto words = text::fields(all);
    return WordIndex({words.begin(), words.end()});
  }();
  if (!text::contains(text, ". ") && !text::contains(text, "? ") && !text::contains(text, "! "))
    return std::string(text);
  std::string kept;
  bool saysSomething = false;
  for (size_t at = text.find_first_not_of(".!?"); at < text.size();) {
    const size_t end =
        std::min(text.find_first_not_of(".!?", std::min(text.find_first_of(".!?", at), text.size())), text.size());
    const std::string_view sentence = text.substr(at, end - at);
    at = end;
    const std::string normal = Normalize(sentence);
    bool reason = !sentence.ends_with('?') &&
                  openings.find(std::string_view(normal).substr(0, normal.find(' '))) >= 0 && doing.in(normal);
    if (reason)
      eachWord(normal, [&](size_t from, size_t to) {
        reason = reason && plain.find(std::string_view(normal).substr(from, to - from)) >= 0;
      });
    if (reason) continue;
    kept += sentence;
    saysSomething |= !normal.empty();
  }
  return saysSomething ? kept : std::string(text);
}

// "If we offered you the job, …", "if you don't live there already": what every applicant hopes for changes nothing of
// a question, nor does where he lives when he is asked to move.
std::string withoutConditions(std::string_view intent, std::string_view text) {
  static const Pattern clause(
      R"((?i)(^|[\s,(])((?:if|once|should|assuming|caso|se|si)\s[^,?.;:!()]*)(?:,|([?.;:!)])|$))");
  static const Phrases hired{
      "offer",     "offered",     "hire",         "hired",        "selected",     "successful",   "chosen",
      "picked",    "shortlisted", "got the job",  "get the job",  "got this job", "get this job", "aprovado",
      "aprovada",  "selecionado", "selecionada",  "contratado",   "contratada",   "contratarmos", "oferecermos",
      "escolhido", "escolhida",   "seleccionado", "seleccionada", "contratamos",  "ofrecemos",    "joined",
      "join us",   "started",     "took the job", "required it",  "needed it"};
  static const WordIndex around = wordList(R"(
    if once should assuming that we you youre your were was are be being is to the a an this for us by job position role
    offer offered hire hired selected made make get got chosen picked successful our shortlisted application caso se
    si voce seja fosse te lhe o vaga esta para aprovado aprovada selecionado selecionada contratado contratada
    contratarmos oferecermos escolhido escolhida no processo eres fueras resultas seleccionado seleccionada
    contratamos ofrecemos el puesto my me joined join started tomorrow today with took take required needed it)");
  static const Phrases lives{"live",  "living",  "reside", "residing", "based",  "located", "local", "nearby",
                             "here",  "there",   "mora",   "more",     "resida", "reside",  "viva",  "vive",
                             "vives", "resides", "morar",  "residir",  "aqui",   "la"};
  static const WordIndex home = wordList(R"(
    if caso se si you voce do not dont are arent youre no nao na em in the already currently yet ja ainda area near
    within reach of our office city region cidade regiao perto de ya en la el a o nossa nosso escritorio to at
    present)");
  const auto only = [](std::string_view normal, const Phrases& some, const WordIndex& others, bool places) {
    const auto named = places ? judge::PlaceNames(normal) : decltype(judge::PlaceNames(normal))();
    bool all = true;
    eachWord(normal, [&](size_t from, size_t to) {
      const std::string_view word = normal.substr(from, to - from);
      all = all && (some.of(word) || others.find(word) >= 0 || std::ranges::any_of(named, [&](const auto& place) {
                      return place.first <= from && to <= place.second;
                    }));
    });
    return all;
  };
  return clause.replaceAll(text, [&](const Match& match) {
    const std::string normal = Normalize(match[2]);
    const bool plain = (hired.in(normal) && only(normal, hired, around, false)) ||
                       (intent == IntentRelocation && lives.in(normal) && only(normal, lives, home, true));
    return plain ? fmt::format("{} {}", match[1], match.has(3) ? match[3] : std::string_view()) : std::string(match[0]);
  });
}

std::string withoutAsides(std::string_view text) {
  static const Pattern asides[]{
      Pattern(
          R"((?i)\s*\((?:e\.? ?g\b\.?|eg\b|ex\b\.?|example|exemplo|for example|for instance|por exemplo|p\. ?ex\.)[^()]*\))"),
      Pattern(
          R"((?i)[\s,;:–-]+(?:e\.g\.|eg:|ex\.?:|example:|exemplo:|por exemplo[,:]?|for example[,:]?|for instance[,:]?)\s[^?]*\??\s*$)"),
      Pattern(
          R"((?i)(?:^|[\s,;:(–-])\s*(?:just )?(?:so(?: that)? (?:we|our|the team|the company|everyone)|in order for us|to (?:help|let|allow|enable) us|that way we|(?:because|since) (?:we|our|the (?:job|role|position|team|office|work|company)|this (?:job|role|position|is))|as (?:we|(?:the|this|our) (?:job|role|position|team|office|work|company) (?:is|isn't|isnt|needs|requires|involves|works|can't|cannot|can|will|has)))\b[^,.?!;:()–]*)"),
      Pattern(
          R"((?i)(?:^|[\s,;:(–-])\s*(?:(?:para|pra) que (?:possamos|a gente|noss[oa]|o time|a equipa?|o RH)|para (?:\p{L}+[aei]rmos)|(?:já que|uma vez que|visto que|pois|porque|como) (?:est[ea] |[ao] |noss[oa] )?(?:vaga|trabalho|cargo|função|posição|empresa|escritório|equipe|time|estamos|somos|temos|precisamos))\b[^,.?!;:()–]*)"),
  };
  std::string kept(text);
  for (const Pattern& aside : asides) {
    std::string shorter = aside.replaceAll(kept, " ");
    if (!Normalize(shorter).empty()) kept = std::move(shorter);
  }
  return kept;
}

}  // namespace quillon::answers
