/*
 * Encrypts a short text with an RSA public key read from XML. ReadKey decodes the two numbers and
 * builds an OpenSSL key from them, and RsaEncrypt runs one padded encryption with it. OpenSSL
 * objects are held by unique pointers that carry their free function, so early returns release
 * them.
 */
#include "foundation/rsa.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/rsa.h>

#include <memory>

#include "engine/xml.h"

namespace {

template <auto Free>
struct With {
  template <class T>
  void operator()(T* object) const {
    Free(object);
  }
};
template <class T, auto Free>
using Owned = std::unique_ptr<T, With<Free>>;
using Key = Owned<EVP_PKEY, EVP_PKEY_free>;
using KeyContext = Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free>;
using Number = Owned<BIGNUM, BN_free>;

// The decoded bytes are read as an unsigned big-endian number: "AQAB" gives 01 00 01, which is
// 65537.
Number ReadNumber(const XmlElement& element) {
  const QByteArray bytes = QByteArray::fromBase64(element.Text().toLatin1());
  return Number(
      BN_bin2bn(reinterpret_cast<const uchar*>(bytes.constData()), static_cast<int>(bytes.size()), nullptr));
}

Key ReadKey(const QString& xml) {
  XmlDocument document;
  if (!XmlDocument::Parse(xml.toUtf8(), &document)) return nullptr;
  const Number modulus = ReadNumber(document.Root().Child("Modulus"));
  const Number exponent = ReadNumber(document.Root().Child("Exponent"));
  // An empty text decodes to no bytes and so to the number 0, which is refused as a modulus.
  if (!modulus || !exponent || BN_is_zero(modulus.get())) return nullptr;
  // The builder refers to the numbers until OSSL_PARAM_BLD_to_param copies them, so both must live
  // until then.
  const Owned<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free> builder(OSSL_PARAM_BLD_new());
  OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_N, modulus.get());
  OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_E, exponent.get());
  const Owned<OSSL_PARAM, OSSL_PARAM_free> parameters(OSSL_PARAM_BLD_to_param(builder.get()));
  const KeyContext context(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
  // Stays null when a step below fails, and the caller then gets a null key.
  EVP_PKEY* key = nullptr;
  if (EVP_PKEY_fromdata_init(context.get()) > 0)
    EVP_PKEY_fromdata(context.get(), &key, EVP_PKEY_PUBLIC_KEY, parameters.get());
  return Key(key);
}

}  // namespace

QByteArray RsaEncrypt(const QByteArray& text, const QString& xmlPublicKey) {
  const Key key = ReadKey(xmlPublicKey);
  if (!key) return {};
  const KeyContext context(EVP_PKEY_CTX_new(key.get(), nullptr));
  // Goes in as the room in the block and comes back as the length written. A 2048-bit key gives
  // 256 bytes.
  size_t size = EVP_PKEY_get_size(key.get());
  QByteArray block(static_cast<qsizetype>(size), '\0');
  const bool done = EVP_PKEY_encrypt_init(context.get()) > 0 &&
                    EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) > 0 &&
                    EVP_PKEY_encrypt(context.get(), reinterpret_cast<uchar*>(block.data()), &size,
                                     reinterpret_cast<const uchar*>(text.constData()), text.size()) > 0;
  return done ? block : QByteArray();
}
