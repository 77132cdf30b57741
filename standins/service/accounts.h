#pragma once
// The stand-in's people: accounts, devices, tokens, sign-ups and profile copies. All of it is invented, except what the
// user types in; it stays on this computer, in memory or in one private file.
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "auth/store.h"
#include "base/json.h"
#include "server/server.h"

namespace quillon::standins {

class Speech;

// One signed-in device. Of the refresh token only the digest is kept.
struct Device {
  std::string ID, Kind, Name, RefreshDigest;
  Time CreatedAt, LastUsedAt;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("kind", self.Kind);
    field("name", self.Name);
    field("refreshDigest", self.RefreshDigest);
    field("createdAt", self.CreatedAt);
    field("lastUsedAt", self.LastUsedAt);
  }
};
struct ProfileCopy {
  int64_t Version = 0;  // 0: there never was one
  bool Deleted = false;
  Time UpdatedAt;
  std::string DeviceName;
  json::Raw Snapshot;
  static void fields(auto& self, auto&& field) {
    field("version", self.Version);
    field("deleted", self.Deleted);
    field("updatedAt", self.UpdatedAt);
    field("deviceName", self.DeviceName);
    field("snapshot", self.Snapshot);
  }
};
struct Person {
  std::string ID, Email, Name, Status = "active", Salt, PasswordDigest;
  bool Verified = true;
  Time CreatedAt;
  std::vector<Device> Devices;
  ProfileCopy Copy;
  bool hasPassword() const { return !PasswordDigest.empty(); }  // who came by another way has none
  bool isPassword(std::string_view text) const;
  void setPassword(std::string_view text);
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("email", self.Email);
    field("name", self.Name);
    field("status", self.Status);
    field("salt", self.Salt);
    field("passwordDigest", self.PasswordDigest);
    field("verified", self.Verified);
    field("createdAt", self.CreatedAt);
    field("devices", self.Devices);
    field("copy", self.Copy);
  }
};

// The texts of a flat JSON body; members of other kinds are left out.
using Texts = std::map<std::string, std::string>;
Texts TextsOf(const Request& request);

// The account that is always there.
struct ReadyAccount {
  std::string_view Email, Name, Password;
  std::string_view Key;  // asks as this account, without a sign-in
};

class Accounts {
 public:
  // An empty folder keeps everything in memory.
  Accounts(files::fs::path folder, int64_t tokenSeconds, const ReadyAccount& ready);

  // The answer when the request is one of the account's, /v1/auth, /v1/account, /v1/me, /v1/profile or /auth.
  std::optional<Reply> answer(const Request& request, const std::string& address);
  // Whether the request's bearer is good, for all other calls.
  bool knows(const Request& request);
  // Makes a sign-in good again that the program kept: when accounts were lost, its account comes back as the program
  // knows it, under the same id. Whose the program's own data are stays true that way.
  void keep(const auth::Saved& signIn);

  // A refresh token of the ready account for a new device, and that device's session as the program stores it.
  std::string storedSignIn(const std::string& deviceName);
  void expireAccessTokens();

  // The profile copy of the account with this address, null when there is no such account. The change is a JSON object
  // that is laid over the copy; it comes as from another computer of this account.
  std::optional<ProfileCopy> copyOf(std::string_view email);
  std::optional<ProfileCopy> changeCopy(std::string_view email, std::string device, const json::Value& change);
  // The same with another snapshot in the place of the whole copy.
  std::optional<ProfileCopy> replaceCopy(std::string_view email, std::string device, json::Raw snapshot);

 private:
  struct Access {
    std::string Person, Device;
    std::chrono::steady_clock::time_point End;
  };
  struct Code {  // of a browser sign-in
    std::string Person, Challenge, RedirectURI, DeviceName;
  };
  struct Signup {
    std::string Email, Name, Password, DeviceName, Code, Link;
    std::chrono::steady_clock::time_point End;
    bool Confirmed = false;
    int Wrong = 0;
  };
  struct Bearer {
    quillon::standins::Person* Person = nullptr;
    quillon::standins::Device* Device = nullptr;  // null for the fixed key
  };

  Reply auth(const Request& request, const std::string& address);
  Reply token(const Texts& body);
  Reply signup(const Texts& body, const std::string& address);
  Reply exchange(const Texts& body);
  // The pages that his browser sees: the first one leads to the others.
  Reply page(const Request& request);
  Reply confirm(std::string_view token, const Speech& say);
  Reply resetPassword(const Request& request, const Speech& say);
  Reply browserSignIn(const Request& request, const Speech& say);
  std::string signInForm(const Query& wish, bool creates, const std::string& cancel, const Speech& say) const;
  // What a signed-in device asks about its account: the first one leads to the others.
  Reply account(const Request& request, Bearer bearer, const std::string& address);
  Reply me(const Bearer& bearer) const;
  Reply details(const Bearer& bearer) const;
  Reply sessions(const Bearer& bearer) const;
  Reply changePassword(const Bearer& bearer, Texts& body, const Speech& say);
  Reply changeEmail(const Bearer& bearer, Texts& body, const Speech& say, const std::string& address);
  Reply erase(const Bearer& bearer, Texts& body, const Speech& say);
  Reply profile(const Request& request, Bearer bearer);

  Person& add(std::string email, std::string name, std::string_view password);
  Person* find(std::string_view email);
  Person* byID(std::string_view id);
  Bearer bearerOf(const Request& request);
  Bearer ownerOf(std::string_view refreshToken);
  Reply signIn(Person& person, const std::string& deviceName);
  Reply tokens(Person& person, Device& device);
  void signOutOthers(Person& person, const Device* keep);
  void save();

  const files::fs::path folder_;
  const int64_t tokenSeconds_;
  const ReadyAccount ready_;
  const std::string pageKey_;  // what only the sign-in page itself knows, and who may read it
  std::mutex mutex_;
  std::vector<Person> people_;
  std::map<std::string, Access> access_;
  std::map<std::string, Code> codes_;
  std::map<std::string, Signup> signups_;
  std::map<std::string, std::string> resets_;  // token of a password link -> person, empty for an unknown address
  std::map<std::string, std::pair<std::string, std::string>> moves_;  // token of an e-mail link -> person, new address
};

}  // namespace quillon::standins
