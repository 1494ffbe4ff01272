/*
 * Keeps strings in one JSON map on disk, each encrypted under a random key that lies in a file
 * beside it. A write encrypts the value, encodes it as Base64 and saves the whole map; a read goes
 * the same way back. What fails on reading ends in the caller's fallback, what fails on writing in
 * the log. Nothing is cached, so each call reads the map anew.
 */
#include "login/protected_keys.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <QDir>
#include <QSaveFile>

#include <memory>
#include <optional>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "foundation/log.h"

namespace {

constexpr int kKeySize = 32, kNonceSize = 12, kTagSize = 16;

uchar* Bytes(QByteArray& bytes) {
  return reinterpret_cast<uchar*>(bytes.data());
}
const uchar* Bytes(const QByteArray& bytes) {
  return reinterpret_cast<const uchar*>(bytes.constData());
}

// Empty when the generator fails, so that the zeros of the buffer are never taken for random
// bytes.
QByteArray RandomBytes(int count) {
  QByteArray bytes(count, '\0');
  return RAND_bytes(Bytes(bytes), count) == 1 ? bytes : QByteArray();
}

QString File(const char* name) {
  return DataFolder() + u"/Protected/"_s + QLatin1String(name);
}

// Folder and file are ours alone before anything is in them.
bool WritePrivately(const QString& path, const QByteArray& bytes) {
  constexpr auto kOurs = QFile::ReadOwner | QFile::WriteOwner;
  const QString folder = QFileInfo(path).path();
  QSaveFile file(path);
  // The chain stops at the first failure. The bytes go into a temporary file, and only commit()
  // puts that in the place of the old one, which stays whole until then.
  return QDir().mkpath(folder) && QFile::setPermissions(folder, kOurs | QFile::ExeOwner) &&
         file.open(QIODevice::WriteOnly) && file.setPermissions(kOurs) && file.write(bytes) == bytes.size() &&
         file.flush() && file.commit();
}

QByteArray InstallationKey() {
  const QString path = File("key");
  QByteArray key = ReadWholeFile(path);
  // A key file that is absent or of another size gives way to a new key. Values encrypted under
  // the former key then fail their tag check and read as absent.
  if (key.size() == kKeySize) return key;
  key = RandomBytes(kKeySize);
  return WritePrivately(path, key) ? key : QByteArray();
}

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;
Cipher NewCipher() {
  return {EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free};
}

// The entry's name is bound to its value, so that one can't be put in another's place.
QByteArray Encrypt(const QByteArray& text, const QByteArray& name) {
  // Each value needs a fresh nonce: GCM no longer protects when one key meets the same nonce
  // twice.
  const QByteArray key = InstallationKey(), nonce = RandomBytes(kNonceSize);
  QByteArray cipher(text.size(), '\0'), tag(kTagSize, '\0');
  int size = 0;
  const Cipher context = NewCipher();
  // The update without an output buffer feeds in the name, which the tag covers but the result
  // doesn't hold; it has to come before the text. The tag can be fetched only after the final
  // step, which adds no bytes in this mode.
  const bool done = !key.isEmpty() && !nonce.isEmpty() &&
                    EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce)) &&
                    EVP_EncryptUpdate(context.get(), nullptr, &size, Bytes(name), int(name.size())) &&
                    EVP_EncryptUpdate(context.get(), Bytes(cipher), &size, Bytes(text), int(text.size())) &&
                    EVP_EncryptFinal_ex(context.get(), Bytes(tag), &size) &&
                    EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, kTagSize, tag.data());
  return done ? nonce + tag + cipher : QByteArray();
}

std::optional<QByteArray> Decrypt(const QByteArray& stored, const QByteArray& name) {
  // Nonce and tag make 28 bytes. Exactly 28 is an encrypted empty string, anything shorter can't
  // come from Encrypt.
  if (stored.size() < kNonceSize + kTagSize) return {};
  const QByteArray key = InstallationKey(), nonce = stored.left(kNonceSize);
  QByteArray tag = stored.mid(kNonceSize, kTagSize);
  const QByteArray cipher = stored.mid(kNonceSize + kTagSize);
  // The spare bytes give the final step a valid place even when the text is empty; left(size) cuts
  // them off.
  QByteArray text(cipher.size() + kTagSize, '\0');
  int size = 0, rest = 0;
  const Cipher context = NewCipher();
  // The tag goes in before the final step, which compares it. Until that has succeeded the
  // decrypted bytes are unverified, so none are returned.
  const bool done = !key.isEmpty() &&
                    EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce)) &&
                    EVP_DecryptUpdate(context.get(), nullptr, &size, Bytes(name), int(name.size())) &&
                    EVP_DecryptUpdate(context.get(), Bytes(text), &size, Bytes(cipher), int(cipher.size())) &&
                    EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, kTagSize, tag.data()) &&
                    EVP_DecryptFinal_ex(context.get(), Bytes(text) + size, &rest) > 0;
  if (!done) return {};
  return text.left(size);
}

// Whatever doesn't parse to a map counts as an empty one, and the next Save writes over it.
Json Values() {
  const Json stored = Json::Parse(ReadWholeFile(File("values.json")));
  return stored.IsMap() ? stored : Json::MakeMap();
}

void Save(const Json& values) {
  if (!WritePrivately(File("values.json"), values.Write())) Log::Error("the protected keys can't be written");
}

}  // namespace

QString ProtectedKeys::GetString(const QString& key, const QString& fallback) {
  const Json stored = Values()[key];
  if (stored.IsNull()) return fallback;
  const auto text = Decrypt(QByteArray::fromBase64(stored.ToText().toLatin1()), key.toUtf8());
  // A stored empty string comes back as empty, not as the fallback; the optional keeps it apart
  // from a failure.
  return text ? QString::fromUtf8(*text) : fallback;
}

void ProtectedKeys::SetString(const QString& key, const QString& value) {
  const QByteArray cipher = Encrypt(value.toUtf8(), key.toUtf8());
  if (cipher.isEmpty()) return Log::Error("a value can't be protected and is not kept");
  Save(Values().Set(key, QString::fromLatin1(cipher.toBase64())));
}

void ProtectedKeys::DeleteKey(const QString& key) {
  Json values = Values();
  if (values.Remove(key)) Save(values);
}
