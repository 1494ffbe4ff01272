/*
 * Encrypts and decrypts with RSA through OpenSSL's EVP interface. Keys are first read from XML or
 * DER into an EVP_PKEY, where null stands for an unreadable key; Convert then runs the data
 * through the chosen operation block by block. RsaEncrypt reads its key at each call and allows
 * one block, while RSACryptoService reads its keys once and keeps them. OpenSSL objects are held
 * by owners that free them on each return path.
 */
#include "foundation/tools/rsa.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

#include <memory>

#include "engine/text/xml.h"
#include "foundation/log.h"

namespace {

// Makes a deleter type out of a free function. It has no state, and unique_ptr doesn't call it for
// null.
template <auto Free>
struct With {
  template <class T>
  void operator()(T* object) const {
    Free(object);
  }
};
template <class T, auto Free>
using Owned = std::unique_ptr<T, With<Free>>;
using RsaKey = Owned<EVP_PKEY, EVP_PKEY_free>;
using KeyContext = Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free>;
using BigNumber = Owned<BIGNUM, BN_free>;

// The Base64 holds a big-endian number: "AQAB" is the bytes 1, 0, 1 and so 65537. Empty text gives
// zero, which ReadKey rejects for the modulus.
BigNumber ReadNumber(const XmlElement& element) {
  const QByteArray bytes = QByteArray::fromBase64(element.Text().toLatin1());
  return BigNumber(
      BN_bin2bn(reinterpret_cast<const uchar*>(bytes.constData()), static_cast<int>(bytes.size()), nullptr));
}

RsaKey ReadKey(const QString& xml) {
  XmlDocument document;
  if (!XmlDocument::Parse(xml.toUtf8(), &document)) return nullptr;
  const BigNumber modulus = ReadNumber(document.Root().Child("Modulus"));
  const BigNumber exponent = ReadNumber(document.Root().Child("Exponent"));
  if (!modulus || !exponent || BN_is_zero(modulus.get())) return nullptr;
  const Owned<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free> builder(OSSL_PARAM_BLD_new());
  // The builder keeps pointers to the numbers until OSSL_PARAM_BLD_to_param, so both must live
  // until then.
  OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_N, modulus.get());
  OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_E, exponent.get());
  const Owned<OSSL_PARAM, OSSL_PARAM_free> parameters(OSSL_PARAM_BLD_to_param(builder.get()));
  const KeyContext context(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
  // Stays null when the import fails, and the caller then sees a missing key.
  EVP_PKEY* key = nullptr;
  if (EVP_PKEY_fromdata_init(context.get()) > 0)
    EVP_PKEY_fromdata(context.get(), &key, EVP_PKEY_PUBLIC_KEY, parameters.get());
  return RsaKey(key);
}

RsaKey ReadDer(const QString& base64, EVP_PKEY* (*read)(const uchar* der, long size)) {
  const QByteArray der = QByteArray::fromBase64(base64.toLatin1());
  RsaKey key(read(reinterpret_cast<const uchar*>(der.constData()), static_cast<long>(der.size())));
  // A SubjectPublicKeyInfo can hold other kinds of key, hence the test for RSA. An empty text
  // means that the key was left out and isn't logged.
  const bool usable = key && EVP_PKEY_is_a(key.get(), "RSA");
  if (!usable && !base64.isEmpty()) Log::Error("RSACryptoService: a key can't be read");
  return usable ? std::move(key) : nullptr;
}

using Start = int (*)(EVP_PKEY_CTX*);
using Step = int (*)(EVP_PKEY_CTX*, uchar* out, size_t* outSize, const uchar* in, size_t inSize);

// Takes the bytes through the step in blocks of this size; an empty text is one block. Nothing when one
// fails.
QByteArray Convert(EVP_PKEY* key, const QByteArray& bytes, qsizetype block, int padding, Start start,
                   Step step) {
  const KeyContext context(EVP_PKEY_CTX_new(key, nullptr));
  bool done = start(context.get()) > 0 && EVP_PKEY_CTX_set_rsa_padding(context.get(), padding) > 0;
  QByteArray converted;
  qsizetype at = 0;
  do {
    const QByteArray piece = bytes.mid(at, block);
    QByteArray out(EVP_PKEY_get_size(key), '\0');
    // Goes in as the room in the buffer and comes back as the bytes written, which are fewer than
    // the key size when decrypting.
    auto size = static_cast<size_t>(out.size());
    done = done && step(context.get(), reinterpret_cast<uchar*>(out.data()), &size,
                        reinterpret_cast<const uchar*>(piece.constData()), piece.size()) > 0;
    converted += out.left(static_cast<qsizetype>(size));
    at += block;
  } while (done && at < bytes.size());
  // Blocks converted before a failure are dropped, so a caller doesn't get part of a text.
  return done ? converted : QByteArray();
}

int PaddingOf(bool oaep) {
  return oaep ? RSA_PKCS1_OAEP_PADDING : RSA_PKCS1_PADDING;
}

}  // namespace

QByteArray RsaEncrypt(const QByteArray& text, const QString& xmlPublicKey) {
  const RsaKey key = ReadKey(xmlPublicKey);
  if (!key) return {};
  // A block one byte larger than the text makes Convert run once, also for empty text; a text too
  // long for the padding fails there.
  return Convert(key.get(), text, text.size() + 1, RSA_PKCS1_PADDING, EVP_PKEY_encrypt_init,
                 EVP_PKEY_encrypt);
}

// The d2i functions advance the pointer they are given, so the lambdas pass the address of their
// own copy. The shared pointers take over the deleters, and a null key leaves them empty.
RSACryptoService::RSACryptoService(const QString& privateKey, const QString& publicKey)
    : privateKey_(ReadDer(
          privateKey,
          [](const uchar* der, long size) { return d2i_PrivateKey(EVP_PKEY_RSA, nullptr, &der, size); })),
      publicKey_(
          ReadDer(publicKey, [](const uchar* der, long size) { return d2i_PUBKEY(nullptr, &der, size); })) {}

QString RSACryptoService::Encrypt(const QString& text, bool oaep) const {
  if (!publicKey_) return Log::Error("_publicKeyRsaProvider is null"), QString();
  // For a 2048-bit key of 256 bytes this is 245, or 214 with OAEP.
  const int block = EVP_PKEY_get_size(publicKey_.get()) - (oaep ? 42 : 11);  // less what the padding needs
  return QString::fromLatin1(Convert(publicKey_.get(), text.toUtf8(), block, PaddingOf(oaep),
                                     EVP_PKEY_encrypt_init, EVP_PKEY_encrypt)
                                 .toBase64());
}

// UTF-8 is decoded after the blocks are joined, since Encrypt may cut a character in two.
QString RSACryptoService::Decrypt(const QString& base64, bool oaep) const {
  if (!privateKey_) return Log::Error("_privateKeyRsaProvider is null"), QString();
  return QString::fromUtf8(Convert(privateKey_.get(), QByteArray::fromBase64(base64.toLatin1()),
                                   EVP_PKEY_get_size(privateKey_.get()), PaddingOf(oaep),
                                   EVP_PKEY_decrypt_init, EVP_PKEY_decrypt));
}
