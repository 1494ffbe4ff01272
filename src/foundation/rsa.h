#pragma once

#include <QByteArray>
#include <QString>

// RSA with PKCS#1 v1.5 padding under a public key given as RSAKeyValue text (Modulus and Exponent in Base64).
// Empty when the key can't be read or the text doesn't fit one block (key bytes - 11).
QByteArray RsaEncrypt(const QByteArray& text, const QString& xmlPublicKey);
