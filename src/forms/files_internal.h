#pragma once
// File fields: attaches his documents, and finds out whether the site has taken them.
#include "forms/filler_internal.h"

namespace quillon::forms {

FieldResult fillFile(Filler& filler, FillerState& state, const Control& control, FieldResult field, Kept& kept);
// Called before the step is left: waits for uploads that the page has begun, and records whether they have succeeded.
void awaitFiles(Filler& filler, FillerState& state);
// asksKindOfPaper: whether a list asks what kind of document a file is: "Letter; Résumé". The second function gives the
// answer for the file that the form has got.
bool asksKindOfPaper(const Control& control);
answers::Value kindOfPaper(const Filler& filler, const FillerState& state, const Control& control);
// A file field that got its file in this step. The page may have drawn a new one since.
struct GivenPlace {
  std::string ID;  // the id of its control
  bool Holds = false;
  size_t Record = 0;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("holds", self.Holds);
  }
};
std::vector<GivenPlace> givenPlaces(const Filler& filler, const FillerState& state, const Control& control);
// The text around a file field.
std::string besideFile(const Filler& filler, std::string_view id);
// Whether the site has given the form back without this file. The page may still show the file's name, but a field that
// was drawn anew is empty.
bool cameBackWithout(const Filler& filler, const FillerState& state, std::string_view file);
// The error for a file that the page has removed from its field, with the page's message if there is one.
Error fileNotKept(const Filler& filler, std::string_view id);

}  // namespace quillon::forms
