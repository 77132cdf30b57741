/*
 * Finds the first qualification that a posting demands and a profile doesn't show. `UnshownDemand`
 * cuts title and description into sentences and keeps those that demand something, by their own
 * words or by the heading above them. These are checked for a degree, a Brazilian driving category
 * and, through `licencesIn`, for named licences, while `Qualifications` answers what the profile
 * shows. The sentences have to be taken in order, as a heading sets `listed` and `wishes` for what
 * follows. The first gap ends the search; an empty string means that none was found.
 */
#include "service/licences.h"

#include <algorithm>

#include "base/pattern.h"
#include "base/text.h"
#include "judge/places.h"
#include "profile/degrees.h"
#include "service/judgement.h"
#include "service/names.h"
#include "service/telling.h"

namespace quillon::standins {
namespace {

// Any named licence is known by the words around its name. Only what shows one under another name stands here: his
// profession mostly does.
// clang-format off
constexpr std::pair<std::string_view, std::string_view> otherNames[] = {
    {"bar,oab,juris doctor,jd,practising,solicitor",
     "lawyer*,attorney*,advogad*,solicitor*,barrister*,counsel,oab,jd,juris doctor"},
    {"aprn,pmhnp*,fnp,nurse practitioner", "aprn,pmhnp*,fnp,nurse practitioner*"},
    {"nmc,rn,registered nurse,nursing,nurse,coren", "nurse*,nursing,midwife*,rn,nmc,enferm*,coren"},
    {"gmc,board,medical,crm", "doctor,physician*,surgeon*,medico,medica,gmc,md,residencia medica"},
    {"hcpc",
     "hcpc,physiotherap*,therapist*,paramedic*,radiographer*,dietitian*,podiatrist*,biomedical*,psychologist*"},
    {"gphc,pharmacist", "pharmac*,gphc,farmac*"},
    {"crefito", "fisioterap*,terapeuta ocupacional,crefito"},
    {"acca,cima,aca,cpa,chartered accountant", "acca,cima,aca,cpa,chartered"},
    {"lmsw,lcsw,social work", "lmsw,lcsw,social worker*"},
    {"qualified teacher,qts,teaching,teacher,licenciatura", "teacher*,qts,professor*,licenciatura"},
    {"crea", "crea,engenheir*"}, {"crc", "crc,contador*,contabil*"}, {"crn", "crn,nutricion*"},
    {"cau", "cau,arquitet*"}, {"crp", "crp,psicolog*"},
    {"c e,class 1,class 2,hgv,lgv,cdl,driver cpc",
     "class 1,class 2,cdl,hgv,lgv,driver cpc,lorry driver*,bus driver*"},
    {"driving,driver s,drivers,cnh,motorista", "driving,driver*,cnh,motorista*,condutor*"},
    {"bls,cpr,basic life support,suporte basico de vida", "bls,cpr,basic life support,suporte basico de vida"},
    {"radiograph*,x ray,x rays,radiation,raio x,raios x", "radiograph*,x ray,x rays,radiation,radiolog*,raio x,"
     "raios x"},
    {"first aid,primeiros socorros", "first aid,primeiros socorros"},
    {"food handler*,food hygiene,food safety,manipulador de alimentos,manipulacao de alimentos",
     "food handler*,food hygiene,food safety,manipulador de alimentos,manipulacao de alimentos"},
    {"forklift,counterbalance,empilhadeira", "forklift,counterbalance,empilhadeira"},
};
// Lists for `Words::names`, where a final `*` stands for any ending; apostrophes are written as
// blanks, as in “don t need”. A word of `open` drops a sentence even if it demands something.
// `around` is separated by blanks instead, as it is turned into `Words` itself. Its entries end a
// name, so adding a word that belongs to a licence would cut that name short.
constexpr std::string_view
    demands =
        "hiring,looking for,seeking,must,required,requires,require,requirement*,essential,mandatory,need,needs,needed,"
        "necessary,minimum,have to,only if,obrigatori*,necessari*,exige,exigem,exigimos,exigid*,exigencia*,e preciso,"
        "precisa ter,requisito*,requer,indispensave*,indispensavel,imprescindive*,pedimos,formacao,you have,"
        "you will have,you bring,you ll have,you hold,we ask for,we re asking",
    wished =
        "plus,desirable,preferred,preferably,preferable,ideally,welcome,nice,helpful,helps,useful,advantage*,"
        "beneficial,bonus,asset,or the wish,not needed,not required,not essential,isn t essential,not necessary,"
        "desejave*,desejavel,diferencia*,bem vind*,sera um plus,ajuda,nao obrigatori*,nao e obrigatori*,"
        "preferencialmente",
    open =
        "equivalent,or experience,ou experiencia,equivalente,no degree,nao exigimos,nao exige,not need,don t need,"
        "nao e necessari*,nao precisa,cursando,studying,train you,we teach,teach you,course,offer,oferecemos,towards,"
        "part qualified,paid for,can be earned,can be done,pago por,ajudamos,we pay,we ll pay,we provide,pagamos,"
        "custeamos,willing to get,willing to obtain,within * months",
    // Beside these stands the name of a licence. The first ones belong to it: "Chartered Engineer".
    titled = "certified,chartered,licensed,registered,accredited,credenciad*",
    papers = "licence*,license*,certificate*,certification*,registration*,accreditation*,registro,inscricao,licenca,"
             "certificado,certificacao,habilitacao,admission,admitted,membership,qualified,qualification*,permit,card,"
             "ticket,curso,cnh,edition,ativo,ativa",
    bodies = "coren,crea,crefito,oab,crm,crc,crn,cau,crp,creci,cref,cro,crf,core,susep",  // whose name is enough
    valid = "active,current,valid,ativo,ativa,valido,valida,em dia",
    leading = "in,with,of,to,for,as,from,by,on,the,a,an,no,na,de,do,da,em,como,para,pelo,pela,junto,ao",
    joining = "de,do,da,dos,das,of",
    // None of these is part of a name.
    around =
        "a an the and or with must have has hold holding valid current full active your you our we i state national "
        "professional relevant appropriate need needs required requires is are be been by for in to as new clean own "
        "recognised recognized industry formal trade other any all two three one some good fully newly suitably at on "
        "from if who that which this these also plus least minimum years year experience work working skills essential "
        "mandatory necessary preferred desirable ideally bring requirements requirement ability completion "
        "incorporation post credit business payment identity residence o os as um uma e ou com seu sua ter tem possuir "
        "ativo ativa valido valida regular profissional profissionais completo completa atualizado atualizada "
        "obrigatorio obrigatoria necessario necessaria exige exigimos pedimos preciso requisitos requisito conclusao "
        "assinada trabalho clientes ponto dia respectivo orgao classe precisa deve estar esta sera e fuel van own "
        "conselho area tecnico tecnica superior graduacao";
// clang-format on

// "RDH", "CEng", "NR-10"
bool isShort(std::string_view word) {
  // Two capitals at least, so “Ohio” fails, or capitals with digits. Two bytes are too few: “RN”
  // and “JD” are left to `otherNames`.
  static const Pattern letters(R"(^(?:\p{Lu}\pL{0,3}\p{Lu}\pL{0,4}|\p{Lu}{2,5}-?\d{1,5})$)");
  return word.size() > 2 && letters.matches(word);
}
// Words of up to three bytes are skipped, so “of” and “and” leave no letter: “Registered Dental
// Hygienist” gives “rdh”.
std::string initialsOf(std::string_view text) {
  std::string initials;
  const Words words(text);
  for (const std::string_view word : text::fields(words.text()))
    if (word.size() > 3) initials += word[0];
  return initials;
}

// What he says of his qualifications, each for itself.
class Qualifications {
 public:
  // The texts stay apart so that a phrase can't be pieced together from the end of one and the
  // start of the next.
  explicit Qualifications(const profile::Profile& profile) {
    const auto add = [&](const auto& texts) {
      for (const std::string& text : texts) items_.emplace_back(text);
    };
    add(std::vector{profile.Basics.Headline, profile.Basics.Summary});
    add(profile.Skills);
    add(profile.Certs);
    for (const profile::Experience& role : profile.Experience) items_.emplace_back(role.Title), add(role.Skills);
    for (const profile::Education& entry : profile.Education) items_.emplace_back(entry.Degree + " " + entry.Field);
    // Answers without a yes are left out, since their question would otherwise count as a licence
    // held. The key `drivers_license` is stored as category B, for both `show("driving")` and
    // `category` to find.
    for (const profile::Answer& answer : profile.Answers)  // "Do you have a driver's license?" "Yes"
      if (Words(answer.Text).names("yes,sim,si"))
        items_.emplace_back(answer.Key == "drivers_license" ? "driving cnh b" : answer.Question);
  }
  bool names(std::string_view phrases) const {
    return std::ranges::any_of(items_, [&](const Words& item) { return item.names(phrases); });
  }
  // A licence, by the name that a posting gives it.
  bool show(const std::string& name) const {
    // Tries other names first, then letters such as “RDH”, then the texts one by one. A single
    // text has to hold all words of the name; a match spread over two doesn't count.
    const Words wanted(name);
    const std::string initials = initialsOf(name);
    for (const auto& [asked, shown] : otherNames)
      if (wanted.names(asked) && names(shown)) return true;
    // Brackets are stripped, so the “(MTE)” that `licencesIn` puts behind a name can prove it
    // alone.
    for (const std::string_view word : text::fields(name))  // "Ohio RN" is known by its letters
      if (isShort(text::trimOf(word, "()")) && names(text::lower(text::trimOf(word, "()")))) return true;
    return std::ranges::any_of(items_, [&](const Words& item) {
      const auto has = [&](std::string_view word) {
        // Longer words are compared by their first five bytes, so “hygienist” meets “hygiene”
        // through “hygie”; shorter ones have to match in full.
        return word.size() > 5 ? item.names(fmt::format("{}*", word.substr(0, 5))) : item.has(word);
      };
      // Initials work both ways: “Registered Dental Hygienist” is found as “rdh” in a text, and
      // “RDH” in the initials of a text that spells it out.
      return std::ranges::all_of(text::fields(wanted.text()), has) || (initials.size() > 2 && item.has(initials)) ||
             (isShort(name) && text::contains(initialsOf(item.text()), text::lower(name)));
    });
  }
  // The highest category of his driving licence.
  char category() const {
    char found = 0;
    for (const Words& item : items_) found = std::max(found, CategoryIn(item, true));
    return found;
  }
  // The Brazilian driving licence: each category holds those before it. 0 when none is named.
  static char CategoryIn(const Words& text, bool highest) {
    // Of “ab” the last letter counts; “a” alone isn't matched.
    static const Pattern category(
        R"( (?:cnh|categoria|habilitacao)(?: (?:de )?categoria)? (a?[b-e])(?: ou ([b-e]))? )");
    // 0 marks nothing found yet, so the first letter is taken in either mode. “CNH D ou E” gives d
    // for a posting, where the lower one will do, and e for a profile, where the higher one
    // includes it.
    char found = 0;
    for (const Match& match : category.findAll(text.text()))
      for (const size_t group : {1, 2})
        if (const char one = match.has(group) ? match[group].back() : char(0);
            one && (!found || (one > found) == highest))
          found = one;
    return found;
  }

 private:
  std::vector<Words> items_;
};

// `Name` is what the profile is searched for, `Written` what is returned as missing, in the
// posting's words.
struct Licence {
  std::string Name;     // with others that mean the same in brackets: "safety technician (MTE)"
  std::string Written;  // "safety technician registration"
};

// The licences that a sentence names.
std::vector<Licence> licencesIn(std::string_view sentence, bool tools) {
  // Punctuation marks become tokens of their own, so a comma ends a name and `take` can look for a
  // bracket.
  static const Pattern token(R"([\pL\pN][\pL\pN'’+&-]*|[^\s])");
  static const Words plain(around);
  std::vector<std::string_view> words;
  for (const Match& match : token.findAll(sentence)) words.push_back(match[0]);
  const auto in = [&](size_t at, std::string_view list) { return at < words.size() && Words(words[at]).names(list); };
  const auto names = [&](size_t at) {  // whether a word may be part of a name
    const char32_t first = at < words.size() ? text::decode(words[at]).rune : U' ';
    return (text::isLetter(first) || text::isDigit(first)) && !plain.has(words[at]);
  };
  const auto part = [&](size_t from, size_t to) {
    return std::vector(words.begin() + ptrdiff_t(from), words.begin() + ptrdiff_t(to));
  };
  std::vector<Licence> found;
  // The name from one word to another, beside the word at `paper`.
  const auto take = [&](size_t from, size_t to, size_t paper) {
    while (to > from && in(to - 1, joining)) --to;
    // The paper itself stays out: “dental hygienist license” gives “dental hygienist”. If nothing
    // is left, `all_of` holds for the empty range and the name is refused; `show` would find an
    // empty one in any profile.
    const auto name = part(from, to);
    // "An Ohio licence" is that of his trade.
    if (std::ranges::all_of(name, [](std::string_view word) {
          // Places and words under three bytes name nothing unless `otherNames` knows them, which
          // keeps the “RN” of “RN license”.
          return (word.size() < 3 || judge::NamesPlace(word)) &&
                 std::ranges::none_of(otherNames, [&](const auto& one) { return Words(word).names(one.first); });
        }))
      return false;
    // `Written` spans name and paper, whichever comes first: “license in dental hygiene” stays
    // whole while the name is “dental hygiene”.
    found.push_back({text::join(name, " "), text::join(part(std::min(from, paper), std::max(to, paper + 1)), " ")});
    const auto open = words.begin() + ptrdiff_t(std::max(to, paper + 1));
    if (open != words.end() && *open == "(")  // "(MTE)" is the same in letters
      found.back().Name +=
          fmt::format(" ({})", text::join(std::vector(open + 1, std::find(open, words.end(), ")")), " "));
    return true;
  };
  // The loop below adds to this, so the search for letters alone has to come after it: they count
  // only in a sentence that speaks of a licence.
  bool any = Words(sentence).names("must have,must hold,must be,hold,holds");
  for (size_t i = 0; i < words.size(); ++i) {
    const bool title = in(i, titled);
    any |= title || in(i, papers) || in(i, valid) || in(i, bodies);
    if (!title && !in(i, papers)) continue;
    // Up to five words before the paper are tried first; those behind it are read only if these
    // give no name.
    size_t from = i;
    while (from > 0 && i - from < 5 && names(from - 1) && !in(from - 1, papers)) --from;
    if (from < i && take(from, i, i)) continue;
    size_t to = i + 1;
    while (in(to, leading) || in(to, valid)) ++to;
    // At most six words. A joining word may stand inside but not in front: “curso de operador de
    // empilhadeira” gives “operador de empilhadeira”.
    const size_t begin = to;
    while (to < words.size() && to - begin < 6 && (names(to) || (to > begin && in(to, joining)))) ++to;
    const bool titles = title && begin == i + 1 && to > begin &&  // no "registered office"
                        (NamesRole(text::join(part(begin, to), " ")) || SoundsLikeRole(words[begin]));
    // Behind a paper a linking word is needed: “certificate in first aid” gives “first aid”,
    // “certificate holder” nothing. A title belongs to the name, which then starts at `i`.
    if (to > begin && (begin > i + 1 || titles)) take(titles ? i : begin, to, i);
  }
  // Letters alone are the name of one among others: "a licence, BLS and CPR"
  const auto ends = [&](size_t at) { return at >= words.size() || !names(at); };
  // Left out are software postings, whose short names would be tools, and sentences in capitals,
  // where a plain word like “MUST” passes `isShort`. A linking word in front also rules letters
  // out, as in “based in NYC”.
  if (any && !tools && text::upper(sentence) != sentence)
    for (size_t i = 0; i < words.size(); ++i)
      if ((isShort(words[i]) || in(i, bodies)) && ends(i + 1) && (i == 0 || ends(i - 1)) &&
          !(i > 0 && in(i - 1, leading)))
        found.push_back({std::string(words[i]), std::string(words[i])});
  return found;
}

}  // namespace

std::string UnshownDemand(const jobs::Job& job, const profile::Profile& profile, const Speech& say, const Time& now) {
  static const Pattern end(R"([.;!?]\s+|\n|•)"), piece(R"(,\s+|\s[-–—]\s|[()]|\s(?:but|mas)\s)"),
      dotted(R"(\b(\pL)\.(\pL)\.)");  // "J.D."
  const Qualifications his(profile);
  const auto finished = profile::FinishedEducation(profile.Education, now);
  const bool tools = ClassifyTitle(job.Title).Software;
  bool listed = true, wishes = false;  // below "Requirements:", as the title does, or below "Nice to have:"
  // Has to outlive the loop, which finds the title and the line borders by the addresses of the
  // pieces. `dotted` goes first, as `end` would split “J.D. required” behind the second dot.
  const std::string text = dotted.replaceAll(job.Title + "\n" + job.DescriptionText, [](const Match& match) {
    return fmt::format("{}{}", match[1], match[2]);
  });
  for (const std::string_view written : end.split(text)) {
    const bool title = written.data() == text.data();
    std::string sentence(text::trim(written));
    const size_t length = text::fields(sentence).size();
    // Up to four words with a colon count as a heading. One such as “Benefits:” clears both flags
    // and so ends the list of requirements.
    if (!title && length > 0 && length <= 4 &&
        (sentence.ends_with(":") || Words(sentence).names("requirement*,requisito*")))
      wishes = Words(sentence).names(wished), listed = !wishes && Words(sentence).names(demands);
    bool demanded = listed || Words(sentence).names(demands);
    // Cleared only after the title was judged by it, so that plain sentences of the description
    // aren't taken for demands.
    if (title) listed = false;
    if (Words(sentence).names(wished)) {  // "A licence is required, a CDA would be a plus"
      // A wish before the colon covers what follows: “Desirable: forklift ticket” is skipped
      // whole.
      if (Words(text::cut(sentence, ":").before).names(wished)) continue;
      std::vector<std::string_view> others;
      for (const std::string_view part : piece.split(sentence))
        if (!Words(part).names(wished)) others.push_back(part);
      sentence = text::join(others, ", ");
      // Judged anew without `listed`: what remains has to state the demand itself, even below
      // “Requirements:”.
      demanded = Words(sentence).names(demands);
    }
    const Words words(sentence);
    // A line that names nothing but a licence asks for it.
    const size_t at = size_t(written.data() - text.data()), after = at + written.size();
    // The borders are read from `text`, as `sentence` is already trimmed and may have lost parts.
    const bool line = (at == 0 || text[at - 1] == '\n' || text.substr(0, at).ends_with("•")) &&
                      (after == text.size() || text[after] == '\n');
    const bool alone = !wishes && line && length <= 9 && words.names(papers);
    // “Active RN license” passes through `valid` without a word of demand, while “or equivalent”
    // drops even a stated one.
    if ((!demanded && !alone && !words.names(valid)) || words.names(open)) continue;
    const auto asked = profile::EducationRanks(sentence);
    const bool degree = words.names(
        "degree*,bachelor*,master s,masters,phd,doctorate,bsc,msc,graduacao,graduad*,superior,mestrado,doutorado,"
        "licenciatura,especializacao,pos graduacao");  // an "MA license" is one of Massachusetts
    // The lowest rank asked for is compared with the highest one finished, so a bachelor's degree
    // meets “bachelor's or master's”. With nothing finished the demand counts as unshown.
    if (!title && demanded && degree && !asked.empty() && *asked.begin() >= 20 &&
        (finished.empty() || *finished.rbegin() < *asked.begin()))
      return EducationName(*asked.begin(), say);
    // Above B the profile's letter has to reach the one asked for: “CNH D ou E” against a C
    // returns “CNH D”. For B, whatever shows driving will do, and 0 means that no category was
    // asked for.
    if (const char category = Qualifications::CategoryIn(words, false);
        category > 'b' ? his.category() < category : category && !his.show("driving"))
      return fmt::format("CNH {}", char(category - 32));
    const auto licences = licencesIn(sentence, tools);
    const auto missing = std::ranges::find_if(licences, [&](const auto& name) { return !his.show(name.Name); });
    // "CAU ou CREA": one of them will do.
    const bool either =
        words.names("or,ou") && std::ranges::any_of(licences, [&](auto& name) { return his.show(name.Name); });
    // Without a choice in the sentence, one missing licence is enough, even if the others are
    // shown.
    if (missing != licences.end() && !either) return missing->Written;
  }
  return {};
}

}  // namespace quillon::standins
