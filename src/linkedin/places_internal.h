#pragma once
// LinkedIn's addresses and edit forms, in one table each, because they change. The words that its pages are recognised
// by stand in marks.js.
#include <string>
#include <string_view>
#include <vector>

#include "linkedin/task.h"

namespace quillon::linkedin::places {

inline constexpr std::string_view Site = "https://www.linkedin.com", Host = "www.linkedin.com";
inline constexpr std::string_view SessionCookie = "li_at";  // there while the user is signed in; its value is nobody's
                                                            // business
inline constexpr std::string_view SignIn = "/login", Home = "/feed/";
inline constexpr std::string_view Own = "/in/me/";  // leads to /in/NAME/
inline constexpr std::string_view Sent = "/mynetwork/invitation-manager/sent/";
inline constexpr std::string_view Connections = "/mynetwork/invite-connect/connections/";
inline constexpr std::string_view Dashboard = "/dashboard/", ProfileViews = "/analytics/profile-views/";  // from memory

std::string Person(std::string_view slug);
std::string Company(std::string_view slug);
std::string Job(std::string_view id);
std::string CompanySearch(std::string_view name);
std::string PeopleSearch(std::string_view companyID, std::string_view keywords);

// The part of an own profile's form that a text goes into.
struct Form {
  std::string Path;  // of the page, as a JavaScript pattern
  std::vector<std::string> Titles;
  std::vector<std::string> Labels;
  bool Alone = false;  // the form's only large box may have no label
  bool Picks = false;  // the text counts only once it was picked among the suggestions
  static void fields(auto& self, auto&& field) {
    field("Path", self.Path);
    field("Titles", self.Titles);
    field("Labels", self.Labels);
    field("Alone", self.Alone);
    field("Picks", self.Picks);
  }
};
struct EditForm {
  std::string_view Kind;  // of the task
  // Below the own profile, the newest first: two builds of the site live side by side. Of a position that of the page
  // which links to its form.
  std::vector<std::string_view> Addresses;
  Form Main;
  std::vector<std::string> Description;  // labels of the extra box of this name
};
const EditForm* EditFormOf(std::string_view kind);

// A field of the experience form by which it is recognised.
struct Expected {
  std::vector<std::string> Labels;
  std::string Value;
  static void fields(auto& self, auto&& field) {
    field("Labels", self.Labels);
    field("Value", self.Value);
  }
};
std::vector<Expected> PositionFields(const Task& task);

}  // namespace quillon::linkedin::places
