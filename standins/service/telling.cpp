#include "service/telling.h"

#include <algorithm>
#include <vector>

#include "base/pattern.h"
#include "base/text.h"

namespace quillon::standins {
namespace {

std::string smallFirst(std::string_view text) {
  const text::Decoded first = text::decode(text);
  std::string out;
  text::append(out, text::lower(first.rune));
  return out.append(text.substr(std::min(text.size(), size_t(first.size))));
}

bool isIn(std::string_view list, std::string_view word) {
  const auto words = text::split(list, ",");
  return std::ranges::find(words, word) != words.end();
}

// Verbs that notes begin with, as "I" has them.
constexpr std::string_view english =
    "lead,run,own,manage,train,coordinate,carry,keep,teach,build,design,write,plan,support,hold,look,make,prepare,"
    "serve,"
    "treat,translate,handle,review,organise,organize,supervise,mentor,advise,develop,maintain,answer,cook,bake,sell,"
    "buy,"
    "drive,find,help,test,track,report,represent,care,deliver,edit,produce,oversee,chair,host,assist,cover,check";
constexpr std::string_view portuguese =
    "coordena,lidera,gerencia,cuida,orienta,atende,organiza,planeja,desenvolve,treina,supervisiona,elabora,acompanha,"
    "executa,controla,cria,escreve,vende,negocia,monta,opera,projeta,ensina,apoia,publica,edita,responde,administra,"
    "analisa,realiza,implementa,representa,participa,programa,prepara,revisa,cozinha,comanda,forma,visita,entrega,"
    "calcula,fiscaliza,pesquisa,define,promove,trata";

std::string englishVerb(std::string_view word) {  // "Owns" is "own", "Carries" is "carry", "Teaches" is "teach"
  const std::string plain = text::lower(word);
  if (isIn(english, plain)) return plain;
  if (plain.ends_with("ies") && isIn(english, plain.substr(0, plain.size() - 3) + "y"))
    return plain.substr(0, plain.size() - 3) + "y";
  for (const size_t ending : {1, 2})
    if (plain.ends_with("s") && plain.size() > ending && isIn(english, plain.substr(0, plain.size() - ending)))
      return plain.substr(0, plain.size() - ending);
  return {};
}

std::string portugueseVerb(std::string_view word) {
  static constexpr std::string_view irregular[][2] = {
      {"fez", "fiz"},        {"faz", "faço"},        {"deu", "dei"},        {"foi", "fui"},
      {"teve", "tive"},      {"manteve", "mantive"}, {"trouxe", "trouxe"},  {"mantém", "mantenho"},
      {"conduz", "conduzo"}, {"produz", "produzo"},  {"traduz", "traduzo"}, {"reduz", "reduzo"},
      {"dirige", "dirijo"},  {"pôs", "pus"},         {"obteve", "obtive"},  {"atingiu", "atingi"}};
  const std::string plain = text::lower(word);
  for (const auto& [his, mine] : irregular)
    if (plain == his) return std::string(mine);
  if (isIn(portuguese, plain)) return plain.substr(0, plain.size() - 1) + "o";
  static const Pattern own(R"(^(?:\pL+ei|\pL{2,}[^aeou\s]i|fiz|fui|trouxe|pus)$)"), his(R"(^(\pL{2,})(ou|eu|iu)$)");
  if (own.matches(plain)) return plain;
  const auto match = his.find(plain);
  if (!match || isIn("museu,liceu,europeu,coliseu,grupou", plain)) return {};
  const std::string stem((*match)[1]);
  if ((*match)[2] != "ou") return stem + "i";
  // The sound stays the same: "trocou" is "troquei", "entregou" is "entreguei", "alcançou" is "alcancei".
  if (stem.ends_with("c")) return stem.substr(0, stem.size() - 1) + "quei";
  if (stem.ends_with("g")) return stem + "uei";
  if (stem.ends_with("ç")) return stem.substr(0, stem.size() - 2) + "cei";
  return stem + "ei";
}

}  // namespace

std::string InFirstPerson(std::string_view note, const Speech& say) {
  const std::string text = AsSentence(note);
  const auto parts = text::cut(text, " ");
  if (!parts.found) return {};
  static const Pattern did(
      R"(^(?:\pL{2,}ed|Built|Cut|Led|Wrote|Won|Ran|Grew|Made|Kept|Set|Brought|Taught|Held|Took|Found|Sold|Drove|Gave|Began|Rebuilt|Rewrote|Oversaw|Put|Got|Halved|Drew|Chose|Spoke|Sent|Became|Met|Paid|Read|Did|Saw)$)");
  if (!say.portuguese() && did.matches(parts.before)) return smallFirst(text);
  const std::string verb = say.portuguese() ? portugueseVerb(parts.before) : englishVerb(parts.before);
  return verb.empty() ? verb : fmt::format("{} {}", verb, parts.after);
}

std::string WithArticle(std::string_view preposition, std::string_view company) {
  const Words words(text::cut(company, " ").before);
  const bool masculine = words.names(
      "colegio,centro,instituto,grupo,jornal,hospital,banco,supermercado,supermercados,laboratorio,escritorio,"
      "restaurante,"
      "hotel,tribunal,ministerio,cafe,atacado,lar,clube,sindicato,estudio,atelie,bistro,cursinho,museu,teatro,"
      "consorcio,"
      "condominio,cartorio,mercado,senai,senac,sesi,sesc,sebrae,shopping,conselho,departamento,governo,buffet,call");
  return fmt::format("{}{} {}", preposition == "em" ? "n" : "d", masculine ? "o" : "a", company);
}

std::string AsSpelledIn(std::string_view posting, std::string_view skill) {
  const std::string small = text::lower(skill);
  // A name keeps its capitals; "Project management" has one because it stood at a beginning.
  for (size_t at = posting.find(small); at != posting.npos; at = posting.find(small, at + 1))
    if (at > 0 && posting[at - 1] == ' ') return small;
  return std::string(skill);
}

}  // namespace quillon::standins
