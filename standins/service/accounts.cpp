/*
 * Keeps people and their devices, signs them in, and writes them to accounts.json when there is a
 * folder. Requests enter through answer(), which takes the mutex and passes them to the pages, the
 * sign-in calls or the calls of a signed-in device. Password, code and finished sign-up all end in
 * signIn() and tokens(). Helpers such as find(), add() and save() don't lock, and a public method
 * that holds the mutex must not call another that takes it. Pointers to people and devices point
 * into vectors and may not outlive a change of these.
 */
#include "service/accounts.h"

#include "base/digest.h"
#include "base/log.h"
#include "base/text.h"
#include "service/speech.h"

namespace quillon::standins {
namespace {

using Steady = std::chrono::steady_clock;

// 24 bytes divide evenly by 3, so base64 makes exactly 32 characters of them and needs no padding.
std::string newToken(std::string_view prefix) { return std::string(prefix) + text::base64Url(randomBytes(24)); }

// The answer to a sign-in as it goes over the wire. storedSignIn() reads the same type back, so
// fields() serves both directions.
struct TokensAnswer {
  struct Session {
    std::string ID, Name;
    static void fields(auto& self, auto&& field) {
      field("id", self.ID);
      field("deviceName", self.Name);
    }
  };
  struct User {
    std::string ID, Email, Name;
    static void fields(auto& self, auto&& field) {
      field("id", self.ID);
      field("email", self.Email);
      field("name", self.Name);
    }
  };
  std::string Access, Refresh;
  int64_t ExpiresIn = 0;
  Session Here;
  User Who;
  static void fields(auto& self, auto&& field) {
    field("accessToken", self.Access);
    field("refreshToken", self.Refresh);
    field("expiresIn", self.ExpiresIn);
    field("session", self.Here);
    field("user", self.Who);
  }
};

}  // namespace

// A body that is no JSON gives an empty map, so callers see missing texts and no error. keys() and
// items() are walked side by side: the same index is one member.
std::map<std::string, std::string> TextsOf(const Request& request) {
  std::map<std::string, std::string> texts;
  const auto body = json::read<json::Value>(request.Body);
  if (!body) return texts;
  for (size_t i = 0; i < body->keys().size(); ++i) texts[body->keys()[i]] = body->items()[i].string();
  return texts;
}

// Must join salt and text exactly as setPassword() does, or no stored digest fits any more. The
// comparison takes constant time, so its length doesn't tell how much of the digest agreed.
bool Person::isPassword(std::string_view text) const {
  return hasPassword() && constantTimeEqual(PasswordDigest, sha256Hex(fmt::format("{}{}", Salt, text)));
}
// Uses the salt that is there already, so a new person needs one before this is called. The caller
// saves.
void Person::setPassword(std::string_view text) { PasswordDigest = sha256Hex(fmt::format("{}{}", Salt, text)); }

Accounts::Accounts(files::fs::path folder, int64_t tokenSeconds, const ReadyAccount& ready)
    : folder_(std::move(folder)), tokenSeconds_(tokenSeconds), ready_(ready), pageKey_(randomHex(16)) {
  // A missing or unreadable file leaves the list empty. The ready account is then added only if
  // its address isn't found, so one that was loaded keeps its changed name or password.
  if (!folder_.empty())
    if (const auto content = files::read(folder_ / "accounts.json"))
      people_ = json::read<std::vector<Person>>(*content).value_or(std::vector<Person>());
  if (!find(ready_.Email)) add(std::string(ready_.Email), std::string(ready_.Name), ready_.Password);
}

// ---- people -------------------------------------------------------------------------------------------------------

Person* Accounts::find(std::string_view email) {
  // Capitals, and blanks around the address that is asked for, don't matter. The pointer is good
  // until people_ changes.
  for (Person& person : people_)
    if (text::equalFold(person.Email, text::trim(email))) return &person;
  return nullptr;
}

Person* Accounts::byID(std::string_view id) {
  for (Person& person : people_)
    if (person.ID == id) return &person;
  return nullptr;
}

Person& Accounts::add(std::string email, std::string name, std::string_view password) {
  Person person{.ID = "user_" + randomHex(8),
                .Email = std::move(email),
                .Name = std::move(name),
                .Salt = randomHex(16),
                .CreatedAt = Time::now().utc()};
  // Without a password the digest stays empty and hasPassword() is false; keep() adds people this
  // way.
  if (!password.empty()) person.setPassword(password);
  // May move the whole list, so pointers to people from before this call are no longer good. The
  // address isn't checked for a double here: callers use find() first.
  people_.push_back(std::move(person));
  save();
  return people_.back();
}

void Accounts::save() {
  if (folder_.empty()) return;
  // The file is written only when the folder could be made. A failure is logged and no more: the
  // request is still answered and the change lives on in memory.
  auto done = files::makeFolders(folder_);
  if (done) done = files::writeAtomic(folder_ / "accounts.json", json::write(people_));
  if (!done) log::error("keep the accounts: {}", done.error());
}

void Accounts::expireAccessTokens() {
  std::lock_guard lock(mutex_);
  // Refresh tokens are left alone, so a device can get a new access token with its own and needs
  // no new sign-in.
  access_.clear();
}

Accounts::Bearer Accounts::bearerOf(const Request& request) {
  const std::string_view sent = text::withoutPrefix(request.header("Authorization"), "Bearer ");
  // The fixed key stands for the ready account without any session, hence the null device.
  if (sent == ready_.Key) return {find(ready_.Email), nullptr};
  const auto token = access_.find(std::string(sent));
  // End is on the steady clock, so setting the computer's clock neither lengthens nor shortens a
  // token's life. A token is over at the very moment of End.
  if (token == access_.end() || token->second.End <= Steady::now()) return {};
  Person* person = byID(token->second.Person);
  if (!person) return {};
  // The device is looked up although the token is still good. Signing out removes only the device
  // and leaves access_ as it is, so this search is what ends its access tokens at once. LastUsedAt
  // reaches the file with the next save().
  for (Device& device : person->Devices) {
    if (device.ID != token->second.Device) continue;
    device.LastUsedAt = Time::now().utc();
    return {person, &device};
  }
  return {};
}

bool Accounts::knows(const Request& request) {
  std::lock_guard lock(mutex_);
  return bearerOf(request).Person != nullptr;
}

Accounts::Bearer Accounts::ownerOf(std::string_view refreshToken) {
  // Only digests are kept, so the token is hashed to compare it. tokens() replaces the digest each
  // time, so a refresh token that was used once finds nobody.
  const std::string digest = sha256Hex(refreshToken);
  for (Person& person : people_)
    for (Device& device : person.Devices)
      if (device.RefreshDigest == digest) return {&person, &device};
  return {};
}

void Accounts::keep(const auth::Saved& signIn) {
  std::lock_guard lock(mutex_);
  // The token is known already: nothing was lost, and the device keeps its dates.
  if (ownerOf(signIn.RefreshToken).Device) return;
  Person* person = byID(signIn.UserID);
  if (!person) person = find(signIn.Email);
  if (!person) person = &add(signIn.Email, signIn.Name, {});
  // add() drew an id of its own, and an account found by its address may have another one; the
  // program's id wins over both.
  if (!signIn.UserID.empty()) person->ID = signIn.UserID;
  const Time now = Time::now().utc();
  // A session with this id but another refresh token gives way to the new entry, so the id doesn't
  // stand twice in the list.
  std::erase_if(person->Devices, [&](const Device& device) { return device.ID == signIn.SessionID; });
  person->Devices.push_back({.ID = signIn.SessionID,
                             .Kind = "desktop",
                             .Name = signIn.DeviceName,
                             .RefreshDigest = sha256Hex(signIn.RefreshToken),
                             .CreatedAt = now,
                             .LastUsedAt = now});
  save();
}

// ---- signing in ---------------------------------------------------------------------------------------------------

Reply Accounts::tokens(Person& person, Device& device) {
  const std::string access = newToken("ql_at_"), refresh = newToken("ql_rt_");
  // The access token is kept only in memory, so after a restart a device has to use its refresh
  // token. The device must be one of person.Devices, since bearerOf() looks for it there.
  access_[access] = {person.ID, device.ID, Steady::now() + std::chrono::seconds(tokenSeconds_)};
  device.RefreshDigest = sha256Hex(refresh);
  device.LastUsedAt = Time::now().utc();
  save();
  return Reply::json(json::write(
      TokensAnswer{access, refresh, tokenSeconds_, {device.ID, device.Name}, {person.ID, person.Email, person.Name}}));
}

Reply Accounts::signIn(Person& person, const std::string& deviceName) {
  const Time now = Time::now().utc();
  // Each sign-in adds a device, even under a name that is there already. The new device may move
  // the others, so pointers to this person's devices from before are no longer good. tokens()
  // fills in the refresh digest and saves.
  return tokens(
      person,
      person.Devices.emplace_back(Device{
          .ID = "sess_" + randomHex(8), .Kind = "desktop", .Name = deviceName, .CreatedAt = now, .LastUsedAt = now}));
}

std::string Accounts::storedSignIn(const std::string& deviceName) {
  std::lock_guard lock(mutex_);
  // Needs the ready account under its address, as the pointer isn't tested. Goes through a real
  // sign-in and reads the tokens out of its reply, since only the digest of the refresh token is
  // kept.
  const Reply reply = signIn(*find(ready_.Email), deviceName);
  const auto tokens = json::read<TokensAnswer>(reply.Body).value_or(TokensAnswer());
  const Texts saved{{"refreshToken", tokens.Refresh}, {"userId", tokens.Who.ID},     {"email", tokens.Who.Email},
                    {"name", tokens.Who.Name},        {"sessionId", tokens.Here.ID}, {"deviceName", tokens.Here.Name}};
  return json::write(saved);
}

void Accounts::signOutOthers(Person& person, const Device* keep) {
  // Copied first: keep points into the very vector that erase_if() shifts. Null keeps no device.
  const std::string kept = keep ? keep->ID : "";
  std::erase_if(person.Devices, [&](const Device& device) { return device.ID != kept; });
}

std::optional<Reply> Accounts::answer(const Request& request, const std::string& address) {
  const std::string_view path = request.Path;
  std::lock_guard lock(mutex_);
  // Both sign-in branches come before the bearer is asked for, because who is signing in has none
  // yet.
  if (path.starts_with("/auth/")) return page(request);
  if (path.starts_with("/v1/auth/")) return auth(request, address);
  // Null tells the caller that the request belongs to someone else. The slash after /v1/account
  // keeps a longer word such as /v1/accounts out.
  if (path != "/v1/me" && path != "/v1/profile" && path != "/v1/account" && !path.starts_with("/v1/account/"))
    return std::nullopt;
  const Bearer bearer = bearerOf(request);
  if (!bearer.Person) return refusal(401, Speech::of(request)("sign in again", "entre de novo"));
  return path == "/v1/profile" ? profile(request, bearer) : account(request, bearer, address);
}

Reply Accounts::auth(const Request& request, const std::string& address) {
  if (request.Path == "/v1/auth/providers" && request.Method == "GET")
    return Reply::json(R"({"providers":[{"name":"google","label":"Google"}],"email":true})");
  if (request.Method != "POST") return refusal(405, "method not allowed");
  const Texts body = TextsOf(request);
  const auto value = [&](const char* key) {
    const auto found = body.find(key);
    return found == body.end() ? std::string() : found->second;
  };
  if (request.Path == "/v1/auth/token") return token(body);
  if (request.Path == "/v1/auth/signup") return signup(body, address);
  if (request.Path == "/v1/auth/signup/exchange") return exchange(body);
  if (request.Path == "/v1/auth/login") {
    Person* person = find(value("email"));
    // Unknown address, unverified account and wrong password get one answer, so it doesn't tell
    // which it was. Who has no password is refused here too.
    if (!person || !person->Verified || !person->isPassword(value("password")))
      return refusal(401, "wrong email or password");
    return signIn(*person, value("deviceName"));
  }
  if (request.Path == "/v1/auth/password/forgot") {
    const std::string token = randomHex(16);
    const Person* person = find(value("email"));
    // An unknown address gets a link as well, with an empty person behind it, so the reply doesn't
    // tell whether there is such an account.
    resets_[token] = person ? person->ID : "";
    return Reply::json(json::write(Texts{{"devLink", address + "/auth/reset?token=" + token}}));
  }
  if (request.Path == "/v1/auth/logout") {
    // The refresh token alone names the session; no bearer is needed. An unknown token is answered
    // with 204 as well.
    const std::string digest = sha256Hex(value("refreshToken"));
    for (Person& person : people_)
      std::erase_if(person.Devices, [&](const Device& device) { return device.RefreshDigest == digest; });
    save();
    return {.Status = 204};
  }
  return refusal(404, "not found");
}

Reply Accounts::token(const Texts& body) {
  const auto value = [&](const char* key) {
    const auto found = body.find(key);
    return found == body.end() ? std::string() : found->second;
  };
  if (value("grantType") == "refresh_token") {
    const Bearer owner = ownerOf(value("refreshToken"));
    return owner.Device ? tokens(*owner.Person, *owner.Device) : refusal(401, "invalid_grant: sign in again");
  }
  // Taken out of the map before it is checked, so a code works once at most, even when the checks
  // below fail.
  const auto code = codes_.extract(value("code"));
  // The PKCE check: the challenge from the start of the sign-in must be the base64url form of the
  // SHA-256 of the verifier sent now. The raw digest is encoded here, not its hex text.
  if (!code || code.mapped().RedirectURI != value("redirectUri") ||
      code.mapped().Challenge != text::base64Url(sha256(value("codeVerifier"))))
    return refusal(400, "invalid_grant: sign in again");
  Person* person = byID(code.mapped().Person);
  return person ? signIn(*person, code.mapped().DeviceName) : refusal(400, "invalid_grant: sign in again");
}

Reply Accounts::signup(const Texts& body, const std::string& address) {
  // 15 minutes are the 900 seconds that the answer names in expiresIn; change both together.
  Signup signup{.End = Steady::now() + 15min};
  for (const auto& [key, place] : {std::pair("email", &signup.Email),
                                   {"name", &signup.Name},
                                   {"password", &signup.Password},
                                   {"deviceName", &signup.DeviceName}})
    if (const auto found = body.find(key); found != body.end()) *place = found->second;
  if (!text::contains(signup.Email, "@")) return refusal(400, "that is no email address");
  if (text::characters(signup.Password) < 10) return refusal(400, "the password needs at least 10 characters");
  if (const Person* known = find(signup.Email); known && known->Verified)
    return refusal(400, "this email has an account already: sign in instead");
  // Padded to six digits: 42 becomes 000042.
  signup.Code = fmt::format("{:06}", randomBelow(1'000'000));
  signup.Link = randomHex(16);
  const std::string token = randomHex(16);
  // Written before signup is moved into the map, as it still reads the code and the link.
  const std::string answer = json::write(Texts{
      {"devCode", signup.Code}, {"devLink", address + "/auth/confirm?token=" + signup.Link}, {"signupToken", token}});
  signups_[token] = std::move(signup);
  // Texts holds only strings, so the number is put in front by hand: substr(1) drops the opening
  // brace that the new beginning brings along.
  return Reply::json(R"({"expiresIn":900,)" + answer.substr(1));
}

Reply Accounts::exchange(const Texts& body) {
  const auto token = body.find("signupToken"), code = body.find("code");
  const auto place = token == body.end() ? signups_.end() : signups_.find(token->second);
  if (place == signups_.end() || place->second.End <= Steady::now()) return refusal(401, "this sign-up is over");
  Signup& signup = place->second;
  // Without a code the call only asks whether the sign-up is confirmed by now, and gets {} until
  // it is.
  if (!signup.Confirmed && code != body.end() && !code->second.empty()) {
    // Four wrong codes leave the sign-up open. The fifth removes it, and after that even the right
    // code gets 401.
    if (text::trim(code->second) == signup.Code) {
      signup.Confirmed = true;
    } else if (++signup.Wrong >= 5) {
      signups_.erase(place);
      return refusal(400, "too many wrong codes: sign up again");
    } else {
      return refusal(400, "wrong code");
    }
  }
  if (!signup.Confirmed) return Reply::json("{}");
  // Moved out before the entry is erased, because signup refers into the map.
  const Signup done = std::move(signup);
  signups_.erase(place);
  // Looked up again, since an account with this address may have been made after signup() checked.
  Person* person = find(done.Email);
  return signIn(person ? *person : add(done.Email, done.Name, done.Password), done.DeviceName);
}

}  // namespace quillon::standins
