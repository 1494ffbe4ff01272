/*
 * Holds the RSA key pair with which sign-in data is protected. The constructor reads it from a PEM
 * file or makes a new pair and writes it there; after that PublicXml() gives out the public half
 * and Decrypt() uses the private one. The helpers above them turn a key into PEM and back and take
 * single numbers out of it.
 */
#include "service/core/sign_in_key.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>

#include <QDir>
#include <QFile>

#include "engine/literals.h"

namespace {

// Gives a null pointer when the text holds no private key; the constructor relies on that to make
// a new one.
std::shared_ptr<EVP_PKEY> Read(const QByteArray& pem) {
  const std::unique_ptr<BIO, decltype(&BIO_free)> memory(
      BIO_new_mem_buf(pem.constData(), static_cast<int>(pem.size())), BIO_free);
  return {PEM_read_bio_PrivateKey(memory.get(), nullptr, nullptr, nullptr), EVP_PKEY_free};
}

// No cipher and no passphrase are given, so the PEM text is plain and the file's permissions have
// to guard it.
QByteArray Write(EVP_PKEY* key) {
  const std::unique_ptr<BIO, decltype(&BIO_free)> memory(BIO_new(BIO_s_mem()), BIO_free);
  PEM_write_bio_PrivateKey(memory.get(), key, nullptr, nullptr, 0, nullptr, nullptr);
  char* text = nullptr;
  // text points into the BIO's own memory, so it is copied before the BIO is freed.
  const long size = BIO_get_mem_data(memory.get(), &text);
  return QByteArray(text, size);
}

// A number as Base64 of its big-endian bytes without leading zeros, as RSAKeyValue wants it: an
// exponent of 65537 is the bytes 1, 0, 1 and gives "AQAB". OpenSSL allocates the number because
// the pointer starts as null, and it is freed here.
QByteArray Number(const EVP_PKEY* key, const char* name) {
  BIGNUM* number = nullptr;
  if (!EVP_PKEY_get_bn_param(key, name, &number)) return {};
  QByteArray bytes(BN_num_bytes(number), Qt::Uninitialized);
  BN_bn2bin(number, reinterpret_cast<unsigned char*>(bytes.data()));
  BN_free(number);
  return bytes.toBase64();
}

}  // namespace

// A key that can be read is kept as it is. Otherwise a new one takes its place, and what was
// encrypted for an earlier key can't be read any more.
SignInKey::SignInKey(const QString& folder) {
  QFile file(folder + u"/sign_in_key.pem"_s);
  if (file.open(QIODevice::ReadOnly)) key_ = Read(file.readAll());
  if (key_) return;
  file.close();
  key_ = {EVP_RSA_gen(2048), EVP_PKEY_free};
  QDir().mkpath(folder);
  // The file is ours alone before the key is in it.
  if (file.open(QIODevice::WriteOnly) && file.setPermissions(QFile::ReadOwner | QFile::WriteOwner))
    file.write(Write(key_.get()));
}

QString SignInKey::PublicXml() const {
  return u"<RSAKeyValue><Modulus>%1</Modulus><Exponent>%2</Exponent></RSAKeyValue>"_s.arg(
      QString::fromLatin1(Number(key_.get(), OSSL_PKEY_PARAM_RSA_N)),
      QString::fromLatin1(Number(key_.get(), OSSL_PKEY_PARAM_RSA_E)));
}

std::optional<QString> SignInKey::Decrypt(const QString& base64) const {
  const QByteArray cipher = QByteArray::fromBase64(base64.toLatin1());
  const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> context(
      EVP_PKEY_CTX_new(key_.get(), nullptr), EVP_PKEY_CTX_free);
  // The buffer has the size of the key, 256 bytes for 2048 bits. size goes in as the room there is
  // and comes out as the length of the text.
  QByteArray plain(EVP_PKEY_get_size(key_.get()), Qt::Uninitialized);
  auto size = static_cast<size_t>(plain.size());
  if (EVP_PKEY_decrypt_init(context.get()) <= 0 ||
      EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0 ||
      EVP_PKEY_decrypt(context.get(), reinterpret_cast<unsigned char*>(plain.data()), &size,
                       reinterpret_cast<const unsigned char*>(cipher.constData()),
                       static_cast<size_t>(cipher.size())) <= 0)
    return {};
  return QString::fromUtf8(plain.constData(), static_cast<qsizetype>(size));
}
