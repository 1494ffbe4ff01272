#pragma once

#include <QString>

#include <memory>
#include <optional>

struct evp_pkey_st;

// The RSA key pair with which clients send their open id and access token. It is made at the first start and
// stays in the service's data folder, readable by its owner only.
class SignInKey {
 public:
  explicit SignInKey(const QString& folder);

  QString PublicXml() const;                                    // RSAKeyValue, as the client takes it
  std::optional<QString> Decrypt(const QString& base64) const;  // nothing when it isn't for this key

 private:
  std::shared_ptr<evp_pkey_st> key_;
};
