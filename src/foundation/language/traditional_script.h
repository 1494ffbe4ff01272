#pragma once

#include <QString>

// A text in Traditional Chinese characters; its words stay the same. The dictionaries are read at the first
// call, so that a client in Simplified Chinese never pays for them.
//
// Nobody needs to call this for a screen: AppText does, for all that it draws. What is stored, sent, compared
// or typed into a field is never converted.
QString ToTraditional(const QString& text);
