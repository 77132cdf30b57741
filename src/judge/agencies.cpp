#include "judge/agencies.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/phrases.h"
#include "judge/normalise.h"

namespace quillon::judge {
namespace {

const std::string client = R"((?i:\b(?:our|my) client|\bnoss[oa] cliente))";
// The name of a company behind these words: "the Boeing Company", "Banco do Brasil". "Grupo" may be missing in the name
// that he has excluded.
const std::string company =
    R"((?:(?i:the|os?|as?)\s+)?(?:Grupo\s+)?(\p{Lu}[\p{L}\p{N}&.'’-]*(?:\s+(?:(?:&|e|and|of|d[aeo]s?)\s+)?\p{Lu}[\p{L}\p{N}&.'’-]*)*))";

// The name must stand alone: "recruiting for SAP consultants" is about a tool.
const std::string alone = R"((?:[.,;:!?()]|$|\n|\s+(?:in|at|who|to|as|on|is|which|based|and|em|n[ao]|d[ao]|que|e)\b))";

// Whether the words between "recruiting" and "for" make the company a customer: "hiring engineers to build software for
// Boeing".
bool leadsElsewhere(std::string_view between) {
  static const Phrases words{"to", "who", "whom", "that", "which", "whose", "que", "cujo", "cuja"};
  return words.in(NormText(between)) != 0;
}

}  // namespace

bool IsAgency(const jobs::Job& job) {
  static const std::string trade =
      R"((?:(?:employment|recruitment|recruiting|staffing|temp(?:ing|orary)?) (?:agency|business|consultancy|company|firm|specialist)|)"
      R"((?:ag[eê]ncia|consultoria|empresa) (?:de|especializada em) (?:empregos?|rh|recursos humanos|recrutamento|trabalho tempor[aá]rio)))";
  // "Our client" may also belong to an employer's text: "our client services team is hiring".
  static const Pattern named(R"((?i)\b(?:recruit(?:ment|ing|ers?)?|staffing|recrutamento)\b|\S\s+RH\b|\bRH\s+\S)"),
      says(
          R"((?i)(?:\bact(?:s|ing)? as|\boperat(?:es|ing) as|\b(?:we|they) are|\bwe['’]re|\bis|\bsomos|\batua(?:mos)? como|\sé)\s+)"
          R"((?:an?|the|uma)\s+((?:[\pL-]+\s+){0,4}?))" +
          trade + R"(\b)"),
      recruits(
          "(?:" + client +
          R"((?:(?i:\s*[,(–-]|\s+(?:is|are|has|in|at|an?|the|based|who|which|em|n[ao]|uma?|é|est[aá])\s)[^.;\n]{0,110}?)?|)"
          R"(\b(?:[Oo]ur|[Mm]y|[Nn]oss[oa]) cliente?\s+\p{Lu}[^.;\n]{0,110}?)\s*)"
          R"((?i:\b(?:looking (?:for|to)|seeking|recruiting|hiring|searching for|seeks|requires? an?|)"
          R"(busca|procura|contrata|seleciona|buscando|procurando|contratando|selecionando)\b))"),
      forClient(
          R"((?i)\b(?:recruit\w*|hiring|looking|searching|vacanc\w*|opening|opportunit\w*|vagas?|oportunidades?|contrata\w*|sele[cç]\w*|busca\w*)\s)"
          R"(((?:[^\s.;:!?]+\s+){0,10}?)(?:for|on behalf of|at|with|para|em|n[ao])\s+)"
          R"((?:(?:our|my|noss[oa]) cliente?|(?:one of|uma? d[aeo]s?) (?:our|my|noss[oa]s) client(?:e?s)))" +
          alone),
      withClient(
          R"((?i)\b(?:contract|position|role|job|assignment) (?:with|at|for) (?:(?:our|my) client|one of (?:our|my) clients))" +
          alone),
      forOthers(
          R"((?i)\b(?:working|partner(?:ed|ing)) (?:exclusively )?with [^.;\n]{3,80} to (?:find|recruit|hire) (?:the|their|its|an?)\b|)"
          R"(\b(?:recrutamos|selecionamos|contratamos) para (?:uma? )?(?:importante|grande|renomad[ao]|conceituad[ao]|empresa|ind[uú]stria)\b)");
  if (named.matches(job.Company)) return true;
  static const Phrases others{"for", "of", "to", "with", "that", "para", "de", "que"};
  for (const Match& match : says.findAll(job.DescriptionText))
    if (!others.in(NormText(match[1]))) return true;  // no "company with a staffing agency"
  for (const Pattern* pattern : {&recruits, &withClient, &forOthers})
    if (pattern->matches(job.DescriptionText)) return true;
  return std::ranges::any_of(forClient.findAll(job.DescriptionText),
                             [](const Match& match) { return !leadsElsewhere(match[1]); });
}

std::string_view ExcludedEmployer(const jobs::Job& job, const jobs::ExcludedCompanies& excluded) {
  if (excluded.empty()) return {};
  if (const std::string_view name = excluded.Find(job.Company); !name.empty()) return name;
  static const Pattern named(
      R"((?:(?i:\bon behalf of|\bem nome d[aeo]s?|\b(?:end )?client(?:e)?:|\bemployer:|\bempregador:|)"
      R"(\bwill be (?:employed|hired)(?: directly)? by|\bser[aá] contratad[oa](?: diretamente)? pel[ao])|)" +
      client + R"()\s*,?\s*(?:)" + client + R"(\s*,?\s*)?)" + company),
      described(client + R"(,\s+(?i:an?|the|one of|uma?|[oa])\s[^,.;\n]{3,90},\s+)" + company),
      recruits(
          R"((?i:\b(?:recruiting|hiring|recrutando|contratando|selecionando|recruta|contrata|seleciona|processo seletivo|sele[cç][aã]o))\b)"
          R"(((?:\s+[^\s.,;:!?]+){0,12}),?\s+(?:for|with|para|pel[ao])\s+)" +
          company + alone),
      owned(
          R"((?i:\b(?:(?:became|are|is|now|as|an?) (?:part|member|brand|division|subsidiary|trading name) of|owned by|belongs? to|)"
          R"(faz(?:emos)? parte d[aeo]|pertence(?:mos)? ao?|empresa d[aeo]))\s+)" +
          company + alone),
      placed(R"((?i:\b(?:work|working|atuar\w*|trabalhar\w*)\s+(?:for|at|para|n[ao]))\s+)" + company + alone);
  static const Pattern brand(R"((?i:\b(?:is|are|we['’]re)\s+an?)\s+)" + company + R"(\s+(?i:company|business|brand))" +
                             alone);
  // An agency may employ him and send him to an excluded company, where he would do his work.
  static const Pattern lent(
      R"((?i:\b(?:alocad[ao]|lotad[ao]|cedid[ao])\s+(?:n[ao]|ao?|à)|\b(?:placed|seconded)\s+(?:at|to|with)|\bTUPE\S*\s+to)\s+)" +
      company + alone);
  for (const Pattern* pattern : {&named, &described, &owned, &brand, &lent})
    for (const Match& match : pattern->findAll(job.DescriptionText))
      if (const std::string_view name = excluded.FindAtStart(match[1]); !name.empty()) return name;
  for (const Match& match : recruits.findAll(job.DescriptionText))
    if (const std::string_view name = excluded.FindAtStart(match[2]); !name.empty() && !leadsElsewhere(match[1]))
      return name;
  for (const Match& match : placed.findAll(job.DescriptionText))
    if (const std::string_view name = excluded.FindAtStart(match[1]); !name.empty() && IsAgency(job))
      return name;  // the staff of other employers may work for such a customer
  return {};
}

}  // namespace quillon::judge
