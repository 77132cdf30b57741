/*
 * Signs catalogs and timestamps with fresh keys and runs them through a verifier whose clock,
 * keyrings and limits each test bends. The fixture keeps the trusted states as a real caller
 * would: accept stores what a verification answers, and later calls to verify hand it in again.
 * Documents are built relative to one fixed time, so a test moves the verifier's clock and not the
 * documents.
 */
#include "adapters/trust.h"

#include <gtest/gtest.h>

#include "adapters/test_catalog.h"
#include "base/digest.h"
#include "base/text.h"
#include "server/signing.h"

namespace quillon::adapters {
namespace {

using standins::SigningKey;

class Trust : public testing::Test {
 protected:
  const Time now = *Time::parse("2026-12-25T12:00:00Z");
  // Two separate keys, since one key in both keyrings is refused before any document is looked at.
  const SigningKey release = SigningKey::make(), timestamp = SigningKey::make();
  Verifier verifier{.ReleaseKeys = {{"release-1", {release.publicKey()}}},
                    .TimestampKeys = {{"time-1", {timestamp.publicKey()}}},
                    .Now = now};
  TrustState trusted;
  TimestampState trustedTime;

  // A positive age dates the catalog back, a negative one puts it in the future; its expiry moves
  // along. Notes change the bytes while the sequence stays the same.
  std::string catalog(uint64_t sequence, Duration age = 0s, std::string_view notes = "") const {
    Catalog made = TestCatalog(now - age);
    made.Sequence = sequence;
    made.Releases.front().Notes = notes;
    return json::write(made);
  }
  Result<CatalogResult> verify(const std::string& document, bool allowExpired = false) const {
    return verifier.VerifyCatalog({document, release.sign(document), trusted, allowExpired});
  }
  // Trusts it from now on.
  void accept(const std::string& document) {
    // A failed ASSERT only returns from this method, so the test goes on with the old state.
    const auto result = verify(document);
    ASSERT_TRUE(result) << result.error().text();
    trusted = result->State;
  }

  // The catalog must parse, as its sequence is read without a check. The window of 7 days is
  // within the usual limit of 14.
  Timestamp naming(const std::string& document, uint64_t sequence, Duration age = 0s) const {
    return {1,
            sequence,
            now - age,
            now - age + 24h * 7,
            ParseCatalog(document)->Sequence,
            sha256Hex(document),
            int64_t(document.size())};
  }
  Result<TimestampResult> verify(const Timestamp& of, std::optional<std::string_view> named = {},
                                 bool allowExpired = false) const {
    const std::string document = json::write(of);
    return verifier.VerifyTimestamp({document, timestamp.sign(document), trustedTime, allowExpired, named});
  }
  void accept(const Timestamp& of) {
    const auto result = verify(of);
    ASSERT_TRUE(result) << result.error().text();
    trustedTime = result->State;
  }
  static std::string why(const auto& result) { return result ? "accepted" : result.error().text(); }
};

TEST_F(Trust, OneChangedByteIsNoticed) {
  std::string document = catalog(5);
  const std::string signature = release.sign(document);
  EXPECT_TRUE(verifier.VerifyCatalog({document, signature, trusted}));
  // One flipped bit in the middle; the signature is checked before parsing, so the answer is the
  // same whether or not the JSON is still well-formed.
  document[document.size() / 2] ^= 1;
  EXPECT_TRUE(verifier.VerifyCatalog({document, signature, trusted}).error().is(ErrBadSignature));
  // A signature of 63 bytes is treated like a wrong one, and so is a good signature by a key of
  // the other role.
  EXPECT_TRUE(verifier.VerifyCatalog({catalog(5), signature.substr(1), trusted}).error().is(ErrBadSignature));
  EXPECT_TRUE(verifier.VerifyCatalog({catalog(5), timestamp.sign(catalog(5)), trusted}).error().is(ErrBadSignature));
}

TEST_F(Trust, CatalogsOnlyMoveForward) {
  accept(catalog(5));
  EXPECT_EQ(why(verify(catalog(4))), "adapters: catalog sequence is stale: trusted sequence 5 is newer than 4");
  EXPECT_EQ(why(verify(catalog(5, 0s, "other"))),
            "adapters: catalog sequence was reused for different bytes: sequence 5 has different bytes");
  EXPECT_TRUE(verify(catalog(5))->Unchanged);
  // The limit itself is allowed: from 5, a step of exactly 2^40 passes and one more is refused.
  EXPECT_TRUE(verify(catalog(5 + (uint64_t(1) << 40))));
  EXPECT_TRUE(verify(catalog(6 + (uint64_t(1) << 40))).error().is(ErrSequenceJump));
  // The hash and times are still there, so this is a damaged state and not a first use.
  trusted.Sequence = 0;
  EXPECT_EQ(why(verify(catalog(5))), "adapters: invalid persisted trust state: zero sequence has content");
}

TEST_F(Trust, AClockThatWasSetBackChangesNothing) {
  accept(catalog(5));
  // The verifier takes the later of its clock and the trusted catalog's issue time, so it still
  // judges as of that issue time.
  verifier.Now = now - 24h * 365;
  EXPECT_TRUE(verify(catalog(6)));  // it is never earlier than the catalog that is trusted
  // One hour ahead of that time is more than the usual skew of ten minutes.
  EXPECT_TRUE(verify(catalog(6, -1h)).error().is(ErrCatalogNotYetValid));
}

TEST_F(Trust, OnlyTheTrustedCatalogIsReadAfterItsEnd) {
  accept(catalog(5));
  const Time verified = trusted.VerifiedAt;
  // The catalog ended after 7 days, so on day 8 it is expired.
  verifier.Now = now + 24h * 8;
  EXPECT_TRUE(verify(catalog(5)).error().is(ErrCatalogExpired));
  const auto again = verify(catalog(5), true);
  ASSERT_TRUE(again);
  // Reading it again doesn't renew VerifiedAt, though the clock has moved.
  EXPECT_TRUE(again->Expired && again->Unchanged && again->State.VerifiedAt == verified);
  EXPECT_TRUE(
      text::contains(why(verify(catalog(6), true)), "only the already-trusted catalog may be re-read after expiry"));
}

TEST_F(Trust, KeysHaveLimits) {
  accept(catalog(5));
  // The reference outlives the insertion of "spare", as map nodes stay in place, but not the new
  // keyring assigned further down.
  TrustedKey& key = verifier.ReleaseKeys["release-1"];
  key.Retired = true;
  EXPECT_TRUE(verify(catalog(5)));  // what it signed before
  EXPECT_EQ(why(verify(catalog(6))),
            R"(key id "release-1": adapters: catalog signing key is not valid for this catalog: key is retired)");
  // Catalog 6 is issued at now, one second after the key's last moment.
  key = {release.publicKey(), now - 1s};
  EXPECT_TRUE(verify(catalog(6)).error().is(ErrSigningKeyNotValid));
  // The key starts at sequence 7, so 6 is too low.
  key = {release.publicKey(), {}, false, 7};
  EXPECT_TRUE(verify(catalog(6)).error().is(ErrSigningKeyNotValid));
  // Both ids hold the key that signed. "release-1" comes first in the map but is refused for its
  // limit, so the next one is taken.
  verifier.ReleaseKeys["spare"] = {release.publicKey()};
  EXPECT_EQ(verify(catalog(6))->KeyID, "spare");

  // The first id has a bad form and the second key has 31 bytes; with no usable key the keyring
  // counts as empty.
  verifier.ReleaseKeys = {{".x", {release.publicKey()}}, {"short", {release.publicKey().substr(1)}}};
  EXPECT_TRUE(verify(catalog(6)).error().is(ErrUntrustedSigningKey));  // neither is a key
  verifier.ReleaseKeys = {{"release-1", {release.publicKey()}}, {"both", {timestamp.publicKey()}}};
  EXPECT_TRUE(verify(catalog(6)).error().is(ErrKeyRoleConflict));
  EXPECT_TRUE(verify(naming(catalog(6), 1)).error().is(ErrKeyRoleConflict));
}

TEST_F(Trust, ATimestampNamesExactlyOneCatalog) {
  // The second differs in size, the third only in content: "5" and "6" are equally long, so the
  // digest has to tell them apart.
  const std::string named = catalog(5), other = catalog(5, 0s, "x"), next = catalog(6);
  EXPECT_TRUE(verify(naming(named, 1), named));
  EXPECT_TRUE(text::contains(why(verify(naming(named, 1), other)), "it names a catalog of"));
  EXPECT_TRUE(text::contains(why(verify(naming(named, 1), next)), "it names catalog sha256"));
  Timestamp wrong = naming(named, 1);
  // Size and digest are right here, so only the comparison of sequences can object.
  wrong.CatalogSequence = 6;
  EXPECT_EQ(why(verify(wrong, named)),
            "adapters: catalog timestamp is for another catalog: it names catalog sequence 6, not 5");
  // Digests have one spelling, in lower case; this fails in parsing, before any catalog matters.
  wrong.CatalogSHA256 = text::upper(wrong.CatalogSHA256);
  EXPECT_TRUE(verify(wrong).error().is(ErrInvalidTimestamp));
}

TEST_F(Trust, TimestampsOnlyMoveForward) {
  const std::string named = catalog(5);
  accept(naming(named, 3));
  EXPECT_TRUE(verify(naming(named, 2)).error().is(ErrTimestampStale));
  // With equal sequences the bytes are compared before the issue times, hence "reused" and not
  // "stale".
  EXPECT_TRUE(verify(naming(named, 3, 1s)).error().is(ErrTimestampReused));
  EXPECT_TRUE(verify(naming(named, 4, 1s)).error().is(ErrTimestampStale));  // issued earlier
  // The same issue time as the trusted one is enough; only an earlier one is refused.
  EXPECT_TRUE(verify(naming(named, 4)));

  verifier.Now = now + 24h * 8;
  EXPECT_TRUE(verify(naming(named, 3)).error().is(ErrTimestampExpired));
  EXPECT_TRUE(verify(naming(named, 3), {}, true)->Expired);
  // Permission to read expired timestamps covers the trusted one only, not a newer one.
  EXPECT_TRUE(verify(naming(named, 4), {}, true).error().is(ErrTimestampExpired));
  verifier.Now = now;
  // The timestamps run for 7 days, one more than this allows.
  verifier.MaxTimestampLifetime = 24h * 6;
  EXPECT_TRUE(verify(naming(named, 4)).error().is(ErrTimestampLifetime));
}

TEST_F(Trust, NewTimestampKeysBeginANewChainButNoEarlierTime) {
  const std::string named = catalog(5);
  accept(naming(named, 9));
  // The chain hangs on the key's fingerprint, so after sequence 9 a 1 is still too old.
  verifier.TimestampKeys = {{"renamed", {timestamp.publicKey()}}};
  EXPECT_TRUE(verify(naming(named, 1)).error().is(ErrTimestampStale));  // the same key under another id

  const SigningKey fresh = SigningKey::make();
  verifier.TimestampKeys = {{"time-2", {fresh.publicKey()}}};
  const auto judged = [&](const Timestamp& of) {
    const std::string document = json::write(of);
    return verifier.VerifyTimestamp({document, fresh.sign(document), trustedTime});
  };
  // The old signer is gone from the keyring, so counting starts over and 1 is accepted after 9.
  EXPECT_EQ(judged(naming(named, 1))->State.KeyID, "time-2");
  // The issue time carries over from the old chain, so one second earlier is refused.
  EXPECT_TRUE(judged(naming(named, 1, 1s)).error().is(ErrTimestampStale));
}

TEST_F(Trust, SignatureFilesHaveOneForm) {
  const std::string file = release.signatureFile("x"), bare(text::trim(file));
  EXPECT_EQ(*ParseSignature(file), release.sign("x"));
  // 64 bytes make 86 base64 characters and two of padding, and the padding may not be left out.
  EXPECT_FALSE(ParseSignature(text::withoutSuffix(bare, "==")));
  EXPECT_FALSE(ParseSignature(bare.substr(0, 64) + "\n" + bare.substr(64)));
  // 63 bytes are proper base64 without padding, but no signature.
  EXPECT_FALSE(ParseSignature(text::base64(std::string(63, 'a'))));
  // The last character before the padding holds four spare bits.
  std::string spare = bare;
  // A proper last character has its spare bits at zero (A, Q, g or w), so the next one in ASCII is
  // also base64 and sets the lowest spare bit.
  spare[85] = char(spare[85] + 1);
  EXPECT_FALSE(ParseSignature(spare));
}

}  // namespace
}  // namespace quillon::adapters
