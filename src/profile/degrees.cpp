#include "profile/degrees.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/phrases.h"
#include "profile/roles_internal.h"
#include "profile/text_internal.h"

namespace quillon::profile {
namespace {

const Phrases& unfinished() {
  static const Phrases words = phrasesOf(
      "incomplete incompleto incompleta in_progress cursando em_andamento en_curso em_curso some_college "
      "some_high_school some_graduate_school less_than_high_school ongoing unfinished not_graduated units_earned "
      "master_s_units not_completed trancado trunca trunco inconclusa inconcluso partial some_university "
      "some_college_or_university algum_ensino_superior algo_de_universidad still_at still_in");
  return words;
}

const std::vector<RankedWords>& educationRanks() {
  // clang-format off
  static const std::vector<RankedWords> ranks{
      // These courses only lead to a university.
      {10, "pre_university preuniversity pre_universitario preuniversitario university_entrance "
           "acesso_a_universidade acceso_a_la_universidad 12_ano 12_º_ano 12_o_ano"},
      {5, "ensino_fundamental fundamental_completo lower_secondary gcse gcses o_level o_levels junior_cert "
          "graduado_escolar graduado_en_eso graduada_en_eso graduado_en_educacion_secundaria "
          "graduada_en_educacion_secundaria"},
      // France counts the years after the one that ends school.
      {50, "bac_8"},
      {40, "bac_5 bac_6 diplome_d_ingenieur laurea_magistrale laurea_specialistica"},
      {35, "bac_4"},
      {30, "bac_3 licence_professionnelle laurea_triennale laurea hbo"},
      {20, "bac_2 bts dut deug brevet_de_technicien_superieur"},
      {15, "bep certificat_d_aptitude_professionnelle brevet_professionnel qualifica_professionale mbo"},
      {10, "bac baccalaureat diploma_di maturita scuola_superiore diploma_superiore havo vwo"},
      {5, "brevet_des_colleges diplome_national_du_brevet licenza_media vmbo"},
      // Finland's universities of applied sciences add their letters to either degree.
      {50, "tohtori tohtorin_tutkinto"},
      {40, "maisteri maisterin_tutkinto ylempi_amk ylempi_korkeakoulututkinto yamk"},
      {30, "kandidaatti kandidaatin_tutkinto alempi_korkeakoulututkinto ammattikorkeakoulututkinto amk"},
      {15, "ammatillinen_perustutkinto ammatillinen_tutkinto ammattitutkinto ammattikoulu"},
      {10, "ylioppilas ylioppilastutkinto lukio"},
      {5, "peruskoulu"},
      // Spain's vocational degrees come before "grado", which is the university's.
      {20, "grado_superior tecnico_superior_universitario tecnica_superior tecnico_superior "
           "tecnico_de_nivel_superior tecnica_de_nivel_superior tecnico_nivel_superior tecnica_nivel_superior "
           "tecnico_universitario tecnica_universitaria tecnicatura_universitaria tecnicatura_superior tecnicatura "
           "terciario terciaria tecnologo_superior tecnologa_superior meister meisterin meisterbrief "
           "meisterprufung mesterbrev master_craftsman master_craftswoman techniker technikerin fachwirt "
           "fachwirtin fachkaufmann fachkauffrau geprufter_betriebswirt geprufte_betriebswirtin bilanzbuchhalter "
           "bilanzbuchhalterin fortbildungsabschluss"},
      {15, "grado_medio cfgm ciclo_formativo formacion_profesional fp"},
      {50, "phd ph_d doctorate doctoral doctor_of dphil doutorado doutor doctorado doctor doctorat dottorato"},
      {40, "master masters master_s msc m_sc mba meng m_eng mtech m_tech mcom m_com ms ma m_s m_a mestrado mestre "
           "maestria magister diplom mastere"},
      {35, "graduate_diploma graduate_certificate pos_graduacao pos_graduado especializacao postgraduate "
           "post_graduate postgrado posgrado especializacion lato_sensu"},
      {40, "graduate_degree"},
      {30, "bachelor bachelors bachelor_s bsc b_sc ba bs b_s b_a beng b_eng btech b_tech bcom b_com undergraduate "
           "bacharelado bacharel licenciatura graduacao graduado ensino_superior superior_completo "
           "four_year_degree four_year_college_degree college_graduate 4_year_degree universidad university "
           "superior universitario universitaria universitarios grado licenciado university_degree college_degree "
           "engineering_degree engenharia ingenieria ingeniero_tecnico ingeniera_tecnica amneslararexamen "
           "forskollararexamen grundlararexamen lararexamen sjukskoterskeexamen socionomexamen "
           "hogskoleingenjorsexamen kandidatexamen professionsbachelor licencjat inzynier"},
      {20, "two_year_degree 2_year_degree associate associates associate_s tecnologo technologist technical_degree "
           "technical_diploma technical_college_diploma trade_diploma vocational_diploma tecnico_superior hnd hnc "
           "higher_national_certificate higher_national_diploma foundation_degree"},
      {15, "vocational trade_school trade_certificate trade_qualification apprenticeship technical_school "
           "curso_tecnico ensino_tecnico tecnico tecnica ausbildung berufsausbildung fachkraft lehre lehrabschluss "
           "lehrabschlussprufung gesellenbrief staatlich_anerkannte staatlich_anerkannter efz fagbrev svendebrev "
           "erhvervsuddannelse yrkesutbildning social_og_sundhedsassistent social_og_sundhedshjaelper"},
      {10, "high_school year_12 secondary ged ensino_medio medio colegial segundo_grau bachillerato bachiller "
           "secundaria secundario preparatoria a_levels a_level leaving_certificate leaving_cert abitur "
           "gymnasieexamen studentereksamen havo vwo"}};
  // clang-format on
  return ranks;
}

// A course that ends with a certificate is no degree, wherever it was held: "Certificate in Nutrition, University of
// X".
bool isCertificate(std::string_view folded) {
  // A graduate or postgraduate certificate stands between a bachelor's and a master's degree.
  if (text::contains(folded, "graduate certificate ")) return false;
  static const Phrases courses = phrasesOf(
      "certificate certificado certificate_program certification certificacao certificacion bootcamp extension_course "
      "curso_de_extensao extensao_universitaria curso_de_extension short_course");
  return courses.in(folded);
}

// In Brazil and Portugal an MBA is a pós-graduação, no master's degree: "MBA em Gestão". For an "MBA" without such
// words it matters where the candidate lives, see answers/known.cpp.
bool isSpecialization(std::string_view folded) {
  static const Phrases marks{"mba em", "mba executivo", "pos graduacao", "lato sensu", "especializacao"};
  return text::contains(folded, " mba ") && marks.in(folded);
}

}  // namespace

std::set<int> EducationRanks(std::string_view text) {
  std::string folded = padded(foldQuestion(text));
  if (unfinished().in(folded)) return {};
  // The trade may stand before the degree in one word: "Industriemeister". But a "Hausmeister" is a caretaker.
  static const Pattern further(R"( (?:\w+)(fachwirt(?:in)?|fachkaufmann|fachkauffrau|meister(?:in)?) )"),
      caretaker(R"( (?:haus|burger)meister(?:in)? )");
  folded = further.replaceAll(caretaker.replaceAll(folded, "  "),
                              [](const Match& match) { return fmt::format(" {} ", match[1]); });
  std::set<int> ranks;
  // Nurses and carers have a "Diplom" of their trade's school, which is no university's.
  static const Pattern ofSchool(
      R"( diplom(?:iert\w*)? (?:.* )?(?:\w*pflege(?:r|rin|fach\w+|hilfe)?|krankenschwester|hebamme|\w*sozialbetreu\w+|hf) )"),
      ofUniversity(R"( (?:fh|univ\w*|fachhochschule) )");
  if (ofSchool.matches(folded) && !ofUniversity.matches(folded)) {
    static const Pattern diploma(R"( diplom(?:iert\w*)? )");
    folded = diploma.replaceAll(folded, "  ");
    ranks.insert(text::contains(folded, " hf ") ? 20 : 15);
  }
  if (isSpecialization(folded)) {
    folded = text::replaceAll(folded, " mba ", "  ");
    ranks.insert(35);
  }
  // Where a course was held is no degree, but "BSc, AWS certification" and "High school certificate" name one.
  if (isCertificate(folded))
    for (const std::string_view place : {"university", "universidad", "universidade", "universitaria", "universitario",
                                         "superior", "ensino superior", "college", "graduate"})
      folded = text::replaceAll(folded, padded(place), "  ");
  ranks.merge(ranksIn(folded, educationRanks()));
  return ranks;
}

std::set<int> EducationRanks(const Education& entry) {
  std::set<int> ranks = EducationRanks(entry.Degree);
  // These short names only count as an education's degree. In other texts "CAP" and "Licence" may be the papers of a
  // lorry driver, and "B e C" the classes of his driving licence, not a "B.E.".
  static const Pattern trade(R"(^cap\b)"),
      bachelor(R"(^licence(?:$| (?:d|de|en)\b)|^b ?(?:e|ed|ba|ca|arch|pharm|des)\b|^ll ?b\b)"),
      master(R"(^m ?(?:e|ed|ca|arch|pharm|des)\b|^ll ?m\b)");
  if (const std::string degree = foldQuestion(entry.Degree); ranks.empty())
    ranks = trade.matches(degree)      ? std::set{15}
            : bachelor.matches(degree) ? std::set{30}
            : master.matches(degree)   ? std::set{40}
                                       : ranks;
  // A certificate that takes a year or more is that of a trade: "Certificate, Welding Technology, 2012–2013".
  const auto start = parseMonth(entry.Start), end = parseMonth(entry.End);
  if (ranks.empty() && start && end && *end - *start >= 9 && text::contains(foldQuestion(entry.Degree), "certifica"))
    ranks = {15};
  return ranks;
}

std::set<int> FinishedEducation(const std::vector<Education>& education, const Time& now) {
  std::set<int> all;
  for (const Education& entry : education) {
    if (const auto end = parseMonth(entry.End); end && *end > monthOf(now)) continue;
    if (entry.End.empty() && !entry.Start.empty()) continue;  // he is still at it
    all.merge(EducationRanks(entry));
  }
  return all;
}

std::string_view EducationLabel(int rank) {
  static constexpr std::pair<int, std::string_view> labels[] = {
      {5, "Lower secondary school"}, {10, "High school"},       {15, "Vocational qualification"},
      {20, "Associate degree"},      {30, "Bachelor's degree"}, {35, "Postgraduate specialization"},
      {40, "Master's degree"},       {50, "Doctorate (PhD)"}};
  const auto found = std::ranges::find(labels, rank, [](const auto& one) { return one.first; });
  return found == std::end(labels) ? std::string_view() : found->second;
}

std::string HighestEducation(const std::vector<Education>& education, const Time& now) {
  const std::set<int> ranks = FinishedEducation(education, now);
  return ranks.empty() ? "" : std::string(EducationLabel(*ranks.rbegin()));
}

}  // namespace quillon::profile
