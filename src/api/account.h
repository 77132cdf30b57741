/*
 * Pairs the members of the account records with their JSON keys. Each record lists its pairs once
 * in a static fields template, and nested records are reached through their own fields. The client
 * calls in account_calls.cpp read replies into these types and hand them on, and the defaulted
 * comparisons tell whether two copies differ.
 */
#pragma once
// The account as the service describes it. The interface receives these records unchanged.
#include <optional>
#include <string>

#include "base/json.h"

namespace quillon::api {

struct AccountUser {
  std::string ID, Email, Name;
  bool EmailVerified = false, Sandbox = false;
  // self is deduced, so one list can serve a const record being written and a mutable one being
  // read. The strings are the contract with the service: a member can be renamed freely, its key
  // can't.
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("email", self.Email);
    field("name", self.Name);
    field("emailVerified", self.EmailVerified);
    field("sandbox", self.Sandbox);
  }
  // A new member joins this comparison by itself, but it must be added to fields by hand or it
  // won't travel.
  bool operator==(const AccountUser&) const = default;
};
struct AccountDetails {
  AccountUser User;
  bool HasPassword = false;
  // Starts as a given list, not an absent one. The client calls makePresent after reading too,
  // since a reply can replace this default.
  List<std::string> Methods = List<std::string>::given();  // of signing in
  bool RecentSignIn = false;
  static void fields(auto& self, auto&& field) {
    field("user", self.User);
    field("hasPassword", self.HasPassword);
    field("methods", self.Methods);
    field("recentSignIn", self.RecentSignIn);
  }
  bool operator==(const AccountDetails&) const = default;
};

// One device that is signed in.
struct AccountSession {
  std::string ID, Kind, DeviceName;
  Time CreatedAt, LastUsedAt;
  bool Current = false;  // this one
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("kind", self.Kind);
    field("deviceName", self.DeviceName);
    field("createdAt", self.CreatedAt);
    field("lastUsedAt", self.LastUsedAt);
    field("current", self.Current);
  }
  bool operator==(const AccountSession&) const = default;
};

struct SignInOption {
  std::string Name, Label;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("label", self.Label);
  }
  bool operator==(const SignInOption&) const = default;
};
struct SignInOptions {
  List<SignInOption> Providers = List<SignInOption>::given();
  // A flag here, unlike the Email of the user records, which is the address.
  bool Email = false;  // e-mail and password
  static void fields(auto& self, auto&& field) {
    field("providers", self.Providers);
    field("email", self.Email);
  }
  bool operator==(const SignInOptions&) const = default;
};

struct MeUser {
  std::string ID, Email, Name, Status, KeyPrefix;
  Time CreatedAt;
  // Empty for a user without such a time, so that it can't be confused with a real one.
  std::optional<Time> LastSeenAt;
  bool EmailVerified = false;
  // Doesn't start as given, unlike Methods and Providers, and Client::Me returns it as read.
  List<std::string> AuthMethods;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("email", self.Email);
    field("name", self.Name);
    field("status", self.Status);
    field("keyPrefix", self.KeyPrefix);
    field("createdAt", self.CreatedAt);
    field("lastSeenAt", self.LastSeenAt);
    field("emailVerified", self.EmailVerified);
    field("authMethods", self.AuthMethods);
  }
  bool operator==(const MeUser&) const = default;
};
struct Me {
  MeUser User;
  static void fields(auto& self, auto&& field) { field("user", self.User); }
  bool operator==(const Me&) const = default;
};

}  // namespace quillon::api
