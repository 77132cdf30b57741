/*
 * Keeps a local certificate authority on disk and makes a TLS server context for each host name on
 * demand. open reuses the stored key and certificate while enough validity is left, and otherwise
 * writes a new certificate. contextFor signs a certificate for the host with the authority's key,
 * which also serves as the host's own key, and caches the context. The Authority owns the key, the
 * certificate and the contexts until it is destroyed, so callers must not free what they are
 * given.
 */
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

#include "base/digest.h"
#include "base/text.h"
#include "server/server.h"

namespace quillon::standins {
namespace {

constexpr int validDays = 800;

// A value that OpenSSL can't parse leaves the extension out without an error. X509_add_ext stores
// a copy, so the original is freed here.
void extend(X509* certificate, X509* issuer, int kind, const std::string& value) {
  X509V3_CTX context;
  X509V3_set_ctx(&context, issuer, certificate, nullptr, nullptr, 0);
  if (X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, &context, kind, value.c_str())) {
    X509_add_ext(certificate, extension, -1);
    X509_EXTENSION_free(extension);
  }
}

// Without an issuer it makes the self-signed authority, otherwise a server certificate. The caller
// owns the result.
X509* makeCertificate(const std::string& name, EVP_PKEY* key, X509* issuer, EVP_PKEY* issuerKey) {
  X509* certificate = X509_new();
  // Versions count from 0, so 2 means X.509 v3, which extensions require.
  X509_set_version(certificate, 2);
  uint64_t serial = randomBelow(UINT64_MAX >> 1) + 1;
  ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate), serial);
  // Starting a day back tolerates a client whose clock is somewhat behind.
  X509_gmtime_adj(X509_getm_notBefore(certificate), -86400);
  X509_gmtime_adj(X509_getm_notAfter(certificate), 86400L * validDays);
  X509_set_pubkey(certificate, key);
  X509_NAME* subject = X509_get_subject_name(certificate);
  // A common name holds 64 characters; the alternative name is what counts.
  const std::string common(text::firstBytes(name, 60));
  X509_NAME_add_entry_by_txt(subject, "CN", MBSTRING_UTF8, reinterpret_cast<const unsigned char*>(common.c_str()), -1,
                             -1, 0);
  // The subject must be complete by now, because a self-signed certificate copies it as its
  // issuer.
  X509_set_issuer_name(certificate, issuer ? X509_get_subject_name(issuer) : subject);
  if (issuer) {
    extend(certificate, issuer, NID_subject_alt_name, isLoopbackLiteral(name) ? "IP:" + name : "DNS:" + name);
    extend(certificate, issuer, NID_ext_key_usage, "serverAuth");
  } else {
    extend(certificate, certificate, NID_basic_constraints, "critical,CA:TRUE");
    extend(certificate, certificate, NID_key_usage, "critical,keyCertSign,cRLSign");
    extend(certificate, certificate, NID_subject_key_identifier, "hash");
  }
  // Comes last, as the signature covers every field and extension set above.
  X509_sign(certificate, issuerKey, EVP_sha256());
  return certificate;
}

}  // namespace

Result<std::shared_ptr<Authority>> Authority::open(const files::fs::path& folder) {
  std::shared_ptr<Authority> authority(new Authority(folder));
  TRY(files::makeFolders(folder));
  const auto keyFile = folder / "ca.key";
  auto key = files::read(keyFile), certificate = files::read(authority->certificateFile());
  if (key && certificate) {
    BIO* bytes = BIO_new_mem_buf(key->data(), int(key->size()));
    authority->key_ = PEM_read_bio_PrivateKey(bytes, nullptr, nullptr, nullptr);
    BIO_free(bytes);
    bytes = BIO_new_mem_buf(certificate->data(), int(certificate->size()));
    authority->certificate_ = PEM_read_bio_X509(bytes, nullptr, nullptr, nullptr);
    BIO_free(bytes);
    int days = 0, seconds = 0;
    // The stored pair is reused only with at least 400 of the 800 days left; at 399 a new
    // certificate is made.
    if (authority->key_ && authority->certificate_ &&
        ASN1_TIME_diff(&days, &seconds, nullptr, X509_get0_notAfter(static_cast<X509*>(authority->certificate_))) ==
            1 &&
        days >= validDays / 2)
      return authority;
    // Only the certificate is dropped; a readable key is used again below. The exchange leaves
    // null behind, so the destructor can't free it twice.
    X509_free(static_cast<X509*>(std::exchange(authority->certificate_, nullptr)));
  }
  EVP_PKEY* made = authority->key_ ? static_cast<EVP_PKEY*>(authority->key_) : EVP_EC_gen("P-256");
  X509* own = makeCertificate("Quillon local stand-ins", made, nullptr, made);
  // Handed over before the files are written, so that a failed write frees both through the
  // destructor.
  authority->key_ = made;
  authority->certificate_ = own;
  const auto textOf = [](auto write) {
    BIO* bytes = BIO_new(BIO_s_mem());
    write(bytes);
    char* data = nullptr;
    const long size = BIO_get_mem_data(bytes, &data);
    // Copied out before BIO_free, because data points into the BIO's own memory.
    std::string out(data, size_t(size));
    BIO_free(bytes);
    return out;
  };
  TRY(files::writeAtomic(
      keyFile, textOf([&](BIO* out) { PEM_write_bio_PrivateKey(out, made, nullptr, nullptr, 0, nullptr, nullptr); })));
  TRY(files::writeAtomic(authority->certificateFile(), textOf([&](BIO* out) { PEM_write_bio_X509(out, own); }), 0644));
  return authority;
}

Authority::~Authority() {
  for (const auto& [host, context] : contexts_) SSL_CTX_free(static_cast<SSL_CTX*>(context));
  EVP_PKEY_free(static_cast<EVP_PKEY*>(key_));
  X509_free(static_cast<X509*>(certificate_));
}

// The lock is held while the certificate is made, so simultaneous connections to one host share a
// single context.
void* Authority::contextFor(const std::string& host) {
  std::lock_guard lock(mutex_);
  void*& context = contexts_[host];
  if (context) return context;
  SSL_CTX* made = SSL_CTX_new(TLS_server_method());
  auto* key = static_cast<EVP_PKEY*>(key_);
  X509* certificate = makeCertificate(host, key, static_cast<X509*>(certificate_), key);
  SSL_CTX_use_certificate(made, certificate);
  SSL_CTX_use_PrivateKey(made, key);
  // The context holds its own reference to the certificate, so only the local one is released
  // here; key_ still belongs to the authority.
  X509_free(certificate);
  return context = made;
}

}  // namespace quillon::standins
