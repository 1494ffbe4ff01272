#pragma once

#include <QString>

// The text with the value of every secret (sign, token, session key, password, open id …) replaced by "***",
// in addresses and forms (token=…), in JSON ("token":"…", also quoted inside another text) and in headers.
// Everything that is logged, shown in an error or written to a report goes through it; Log does so by itself.
QString MaskSecrets(const QString& text);
bool IsSecretName(const QString& name);  // a field, parameter or header of that name holds a secret
