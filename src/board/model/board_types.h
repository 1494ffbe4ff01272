#pragma once

#include <algorithm>
#include <cstdint>

// The values that every part of the board model shares. The numbers travel on the wire and in stored records.

enum class StoneColor : int {
  SC_NONE = 0,
  SC_BLACK = 1,
  SC_WHITE = 2,
  SC_BOTH = 3,
  SC_INVALID = 4,  // no winner yet
  SC_BlackPass = 5,
  SC_WhitePass = 6,
};

enum BoardSize : int { BS_9 = 9, BS_13 = 13, BS_19 = 19, BS_MAX = 19, BS_CELLS_MAX = 361 };

// The rule family; CHIZI is capture-go.
enum class ChessRule : int { UNKOWN = 0, CHINA = 1, JAPAN = 2, CHIZI = 3 };

enum class ReferencePointType : int {
  RPT_NONE = 0,
  RPT_ALPHABET = 1,
  RPT_NUMBER = 2,
  RPT_TRIANGLE = 3,
  RPT_SQUARE = 4,
  RPT_CIRCLE = 5,
  RPT_X = 6,
  RPT_ARROW = 7,
  RPT_SENTE = 8,
  RPT_EXPLAIN = 9,
  RPT_HANDNUM = 10,
  RPT_Boomb = 11,
};

enum class PutStoneResult : int {
  PUTSTONE_SUCCESS = 0,
  PUTSTONE_INVALID = 1,
  PUTSTONE_OCCUPIED = 2,
  PUTSTONE_TRY_PUT_SUCCESS = 3,  // this and the next two: the problem rooms' answers
  PUTSTONE_RIGHT = 4,
  PUTSTONE_WRONG = 5,
};

// A point with a colour or mark in one integer: x in bits 0-4, y in bits 5-9, the value above them.
class ChessUtil {
 public:
  static int MakeXYInt(int x, int y, int value) {
    return (x & 31) | ((y << 5) & 0x3FF) | (static_cast<int>(static_cast<unsigned>(value) << 10) & 0xFFFF);
  }
  static void ParseXYInt(int packed, int& x, int& y, int& value) {
    x = packed & 31;
    y = (packed >> 5) & 31;
    value = (packed >> 10) & 63;
  }
  static int GetServerSetPiece(int x, int y, StoneColor color) {
    return MakeXYInt(x, y, static_cast<int>(color));
  }
  static void ParseServerSetPiece(int packed, int& x, int& y, StoneColor& color) {
    int value;
    ParseXYInt(packed, x, y, value);
    color = static_cast<StoneColor>(value);
  }
  static int MakeRefPoint(int x, int y, ReferencePointType type) {
    return MakeXYInt(x, y, static_cast<int>(type));
  }
  static void ParseRefPoint(int packed, int& x, int& y, ReferencePointType& type) {
    int value;
    ParseXYInt(packed, x, y, value);
    type = static_cast<ReferencePointType>(value);
  }
  // The wide form leaves 8 bits for the mark.
  static int MakeRefPointEx(int x, int y, int type) {
    return (x & 31) | ((y << 5) & 0x3FF) | (static_cast<int>(static_cast<unsigned>(type) << 10) & 0x3FFFF);
  }
  static void ParseRefPointEx(int packed, int& x, int& y, int& type) {
    x = packed & 31;
    y = (packed >> 5) & 31;
    type = (packed >> 10) & 255;
  }

  static StoneColor GetOpponentStone(StoneColor stone) {
    return stone == StoneColor::SC_BLACK ? StoneColor::SC_WHITE : StoneColor::SC_BLACK;
  }
  static bool IsStone(StoneColor stone) {
    return stone == StoneColor::SC_BLACK || stone == StoneColor::SC_WHITE;
  }
};

// Bits and bit fields. A length of 0 means the whole word, and shifts wrap at the word's width.
class BitUtil {
 public:
  static bool CheckBits(int32_t n, int32_t bits, int32_t mask) { return (n & mask) == bits; }
  static bool CheckBits(int32_t n, int32_t bits) { return (n & bits) == bits; }
  static void SetBits(int32_t& n, int32_t bits, int32_t mask) { n = (n & ~mask) | (bits & mask); }
  static void SetBits(int32_t& n, int32_t bits) { n |= bits; }
  static void ResetBits(int32_t& n, int32_t mask) { n &= ~mask; }

  static int32_t GetSegment(int32_t n, int i, int length) {
    return static_cast<int32_t>(static_cast<uint32_t>(n >> (i & 31)) & Low32(length));
  }
  static int32_t MakeSegment(int32_t n, int i, int length) {
    return static_cast<int32_t>((static_cast<uint32_t>(n) & Low32(length)) << (i & 31));
  }
  static int32_t GetSegment64(uint64_t n, int i, int length) {
    return static_cast<int32_t>(static_cast<uint32_t>((n >> (i & 63)) & Low64(length)));
  }
  // Only masks: the value already stands at its place.
  static uint64_t MakeSegment64(int32_t n, int i, int length) {
    return static_cast<uint64_t>(static_cast<int64_t>(n)) & (Low64(length) << (i & 63));
  }

 private:
  static uint32_t Low32(int length) { return ~uint32_t{0} >> ((32 - length) & 31); }
  static uint64_t Low64(int length) { return ~uint64_t{0} >> ((64 - length) & 63); }
};

class CommonUtil {
 public:
  static int max(int a, int b) { return std::max(a, b); }
  static int min(int a, int b) { return std::min(a, b); }
};
