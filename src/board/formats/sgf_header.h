#pragma once

#include "board/formats/csgf.h"

// No record comes near it; a longer text isn't read.
constexpr int kMaxRecordLength = 4'000'000;

// Reads the header's properties, wherever in the text they stand, and prepares an empty record for its rules.
bool BeginRecord(const QString& sgfdata, ChessData& chessdata, Game& gameinfo);
