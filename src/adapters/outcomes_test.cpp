#include "adapters/outcomes.h"

#include <gtest/gtest.h>

namespace quillon::adapters {
namespace {

TEST(OptionalBlank, IsWhatNobodyHasToLookAt) {
  struct {
    bool required;
    std::string_view value, error;
    bool harmless;
  } const cases[] = {{false, " ", "", true},
                     {false, "", "answerer: the AI is busy", true},
                     {false, "", "\"5\" matches no option", true},
                     {false, "", "\"soon\" is not a date", true},
                     {false, "", "upload failed", false},
                     {false, "x", "", false},
                     {true, "", "", false}};
  for (const auto& field : cases)
    EXPECT_EQ(OptionalBlank(field.required, field.value, field.error), field.harmless) << field.value << field.error;
}

}  // namespace
}  // namespace quillon::adapters
