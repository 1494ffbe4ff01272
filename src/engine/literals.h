#pragma once

#include <QString>

// Text literals are written u"…"_s.
using Qt::Literals::StringLiterals::operator""_s;
