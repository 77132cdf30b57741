#pragma once
// The families of jobs to which a title belongs, and the interface by which the service's classification is asked for.
#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"

namespace quillon::judge {

// What the Quillon service's classifier says about a job title.
struct TitleClass {
  std::vector<std::string> Families;  // in the order of FamilyOrder
  bool Software = false;              // a software role
  static void fields(auto& self, auto&& field) {
    field("families", self.Families, json::omitEmpty);
    field("software", self.Software, json::omitEmpty);
  }
  bool operator==(const TitleClass&) const = default;
};

inline constexpr std::array<std::string_view, 17> FamilyOrder{"engineering",
                                                              "data",
                                                              "design",
                                                              "product",
                                                              "marketing",
                                                              "sales",
                                                              "customer_support",
                                                              "finance_accounting",
                                                              "legal",
                                                              "hr_people",
                                                              "operations",
                                                              "healthcare_clinical",
                                                              "education",
                                                              "admin",
                                                              "science",
                                                              "industrial",
                                                              "retail_hospitality"};
bool IsFamily(std::string_view key);

// Gives the classes of titles. A pointer to it may be null everywhere: then no title has families.
class Classifier {
 public:
  virtual ~Classifier() = default;
  // Nothing when the title isn't known. Called from many threads at once.
  virtual std::optional<TitleClass> Class(std::string_view title) const = 0;
};

class ClassifierFunc final : public Classifier {
 public:
  using Function = std::function<std::optional<TitleClass>(std::string_view title)>;
  explicit ClassifierFunc(Function function) : function_(std::move(function)) {}
  std::optional<TitleClass> Class(std::string_view title) const override { return function_(title); }

 private:
  Function function_;
};

class TitleClasses final : public Classifier, public std::map<std::string, TitleClass, std::less<>> {
 public:
  using std::map<std::string, TitleClass, std::less<>>::map;
  std::optional<TitleClass> Class(std::string_view title) const override {
    const auto found = find(title);
    return found == end() ? std::nullopt : std::optional(found->second);
  }
};

}  // namespace quillon::judge
