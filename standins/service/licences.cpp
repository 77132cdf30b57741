#include "service/licences.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "profile/qualifications.h"
#include "service/judgement.h"
#include "service/telling.h"

namespace quillon::standins {
namespace {

// How postings ask for a licence, and what shows that somebody has it: his profession mostly does.
struct Licence {
  std::string_view asked, shown;
  std::string_view english, portuguese;
};
constexpr Licence licences[] = {
    {"admission to the bar,admitted to the bar,admission to the * bar,admitted to the * bar,bar admission,state "
     "bar,juris "
     "doctor,j d,practising certificate,qualified solicitor,oab",
     "lawyer*,attorney*,advogad*,solicitor*,barrister*,counsel,oab,j d,juris doctor", "a lawyer's licence",
     "registro na OAB"},
    {"aprn,pmhnp*,fnp,nurse practitioner license,prescriptive authority", "aprn,pmhnp*,fnp,nurse practitioner*",
     "a nurse practitioner's licence", "licença de enfermagem avançada"},
    {"nmc registration,nmc pin,nmc,rn license,registered nurse license,coren",
     "nurse*,nursing,midwife*,rn,nmc,enferm*,coren", "a nurse's registration", "registro no COREN"},
    {"gmc registration,gmc,board certified,board eligible,medical license,crm ativo,residencia medica",
     "doctor,physician*,surgeon*,medico,medica,gmc,m d,residencia medica", "a doctor's licence", "registro no CRM"},
    {"hcpc", "hcpc,physiotherap*,therapist*,paramedic*,radiographer*,dietitian*,podiatrist*,biomedical*,psychologist*",
     "registration with the HCPC", "registro no HCPC"},
    {"gphc", "pharmac*,gphc", "a pharmacist's registration", "registro de farmácia"},
    {"crefito", "fisioterap*,terapeuta ocupacional,crefito", "registration with CREFITO", "registro no CREFITO"},
    {"acca qualified,cima qualified,aca qualified,aca acca,acca aca,qualified accountant,chartered accountant,cpa "
     "license,"
     "active cpa,licensed cpa,cpa required",
     "acca,cima,aca,cpa,chartered", "a chartered accountant's qualification", "registro de contador"},
    {"lmsw,lcsw,license in social work,social work license", "lmsw,lcsw,social worker*", "a social worker's licence",
     "registro de assistente social"},
    {"qualified teacher status,qts,teaching license,teacher certification,state teaching certificate",
     "teacher*,qts,professor*", "a teacher's licence", "licenciatura"},
    {"licenciatura em", "licenciatura,professor*", "a teaching degree", "licenciatura"},
    {"crea ativo,registro no crea,crea", "crea,engenheir*,engineer*", "registration with CREA", "registro no CREA"},
    {"crc ativo,registro no crc,crc", "crc,contador*,contabil*", "registration with CRC", "registro no CRC"},
    {"crn ativo,crn", "crn,nutricion*", "registration with CRN", "registro no CRN"},
    {"cau", "cau,arquitet*", "registration with CAU", "registro no CAU"},
    {"crp ativo,crp", "crp,psicolog*", "registration with CRP", "registro no CRP"},
    {"c e licence,c e license,class 1 licence,class 2 licence,hgv licence,cdl,driver cpc",
     "class 1,class 2,cdl,driver cpc,lorry driver*,truck driver*,hgv driver*,bus driver*",
     "a licence for lorries or buses", "CNH de categoria D ou E"},
};

// The Brazilian driving licence: each category holds those before it. 0 when none is named.
char categoryIn(const Words& text, bool highest) {
  static const Pattern category(R"( (?:cnh|categoria|habilitacao)(?: (?:de )?categoria)? (a?[b-e])(?: ou ([b-e]))? )");
  char found = 0;
  for (const Match& match : category.findAll(text.text()))
    for (const size_t group : {1, 2})
      if (const char one = match.has(group) ? match[group].back() : char(0);
          one && (!found || (one > found) == highest))
        found = one;
  return found;
}

constexpr std::string_view wished =
    "plus,desirable,preferred,preferably,welcome,nice,helpful,helps,advantage,bonus,or the wish,not needed,not "
    "required,desejavel,diferencial,bem vindo,bem vinda,sera um plus";

// What he says of his qualifications.
Words shownBy(const profile::Profile& profile) {
  std::string own = profile.Basics.Headline + "\n" + profile.Basics.Summary + "\n" + text::join(profile.Skills, "\n") +
                    "\n" + text::join(profile.Certs, "\n");
  for (const profile::Experience& role : profile.Experience) own += "\n" + role.Title;
  for (const profile::Education& entry : profile.Education) own += "\n" + entry.Degree + " " + entry.Field;
  return Words(own);
}

}  // namespace

LicenceCheck CheckLicence(const jobs::Job& job, const profile::Profile& profile, const Speech& say) {
  const Words shown = shownBy(profile);
  LicenceCheck result;
  static const Pattern end(R"([.;]\s+|\n|•)");
  for (const std::string_view sentence : end.split(job.DescriptionText)) {
    const Words words(sentence);
    if (words.names(wished)) continue;
    // "CAU ou CREA": one of them will do.
    const Licence* missing = nullptr;
    bool has = false;
    for (const Licence& licence : licences)
      if (words.names(licence.asked)) {
        has |= shown.names(licence.shown);
        missing = &licence;
      }
    if (const char asked = categoryIn(words, false); asked > 'b') {
      const char own = categoryIn(shown, true);
      if (own >= asked)
        has = true;
      else if (result.Missing.empty())
        result.Missing = say.portuguese() ? fmt::format("CNH de categoria {}", char(asked - 32))
                                          : fmt::format("a driving licence of category {}", char(asked - 32));
    }
    result.Held |= has;
    if (missing && !has && result.Missing.empty()) result.Missing = say(missing->english, missing->portuguese);
  }
  return result;
}

std::string UnshownDemand(const jobs::Job& job, const profile::Profile& profile, const Speech& say, const Time& now) {
  constexpr std::string_view
      demands =
          "must,required,requires,require,requirement*,essential,mandatory,need,needs,needed,"
          "necessary,minimum,obrigatori*,necessari*,exige,exigem,exigimos,e preciso,requisito*,"
          "imprescindivel,pedimos,formacao,you have,you will have,what you bring",
      open =
          "equivalent,or experience,ou experiencia,equivalente,no degree,nao exigimos,nao exige,not "
          "need,nao e necessari*,cursando,studying,train you,we teach,teach you,course,offer,"
          "oferecemos,towards,part qualified";
  // "CEng", "CDA": letters of a qualification stand beside a word for it, or after "must have".
  static const Pattern end(R"([.;]\s+|\n|•)"),
      letters(
          R"((?:(?i:must (?:have|hold|be)|hold|certified|chartered|registered)\s(?:[\w-]+\s){0,4}?\(?|\band\s|\be\s)([A-Z]{1,4}[a-z]*[A-Z]{1,4}[a-z]{0,4})\b)"
          R"(|\b([A-Z]{3,5})\s(?i:licen[cs]e|certificat\w*|registration|registered|qualified|qualification|ativo))");
  const Words shown = shownBy(profile);
  const auto finished = profile::FinishedEducation(profile.Education, now);
  bool listed = false;  // below "Requirements:"
  for (const std::string_view sentence : end.split(job.DescriptionText)) {
    const Words words(sentence);
    const bool says = words.names(demands);
    if (text::fields(words.text()).size() <= 4 && text::trim(sentence).ends_with(":")) listed = says;
    if ((!says && !listed) || words.names(wished) || words.names(open)) continue;
    const auto asked = profile::EducationRanks(sentence);
    const bool degree = words.names(
        "degree*,bachelor*,master s,masters,phd,doctorate,bsc,msc,graduacao,graduad*,superior,mestrado,doutorado,"
        "licenciatura");  // an "MA license" is one of Massachusetts
    if (degree && !asked.empty() && *asked.begin() >= 20 && (finished.empty() || *finished.rbegin() < *asked.begin()))
      return EducationName(*asked.begin(), say);
    for (const Match& match : letters.findAll(sentence)) {
      const std::string_view name = match[match.has(1) ? 1 : 2];
      if (!shown.has(name) && NamedSkills(name, profile.Skills).empty()) return std::string(name);
    }
  }
  return {};
}

}  // namespace quillon::standins
