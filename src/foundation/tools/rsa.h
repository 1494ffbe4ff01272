#pragma once

#include <QByteArray>
#include <QString>

#include <memory>

struct evp_pkey_st;

// RSA with PKCS#1 v1.5 padding under a public key given as RSAKeyValue text (Modulus and Exponent in Base64).
// Empty when the key can't be read or the text doesn't fit one block (key bytes - 11).
QByteArray RsaEncrypt(const QByteArray& text, const QString& xmlPublicKey);

// The same for texts of any length, in blocks, and back. The keys are Base64 of DER: the private one as
// PKCS#1, the public one as SubjectPublicKeyInfo; either may be left out. What fails is logged and gives
// nothing.
class RSACryptoService {
 public:
  explicit RSACryptoService(const QString& privateKey, const QString& publicKey = {});

  QString Encrypt(const QString& text, bool oaep = false) const;  // gives Base64
  QString Decrypt(const QString& base64, bool oaep = false) const;

 private:
  std::shared_ptr<evp_pkey_st> privateKey_, publicKey_;
};
