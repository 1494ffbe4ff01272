/*
 * Adds the product of two matrices to a third, one vertical strip of the result after another.
 * AddProduct packs its arguments into a Product and, on x86-64, asks the processor at run time
 * which vectors it has. The chosen driver cuts the columns into strips, and AddStrip works through
 * one strip at the width that its template arguments give.
 */
#include "platform/board_reader/matrix_product.h"

#include <algorithm>
#include <cstddef>

namespace board_reader {
namespace {

struct Product {
  StridedMatrix left;
  const float* right;
  float* result;
  int rows, depth, columns;
};

// One strip of kVectors vectors of the result, kRows rows at a time, summed in registers.
template <int kLanes, int kRows, int kVectors>
[[gnu::always_inline]] inline void AddStrip(const Product& p, int column) {
  // An alignment of 4 and may_alias let such a vector be laid over floats anywhere in the
  // matrices.
  typedef float Vector __attribute__((vector_size(kLanes * sizeof(float)), aligned(4), may_alias));
  for (int row = 0; row < p.rows; row += kRows) {
    const float* left[kRows];
    Vector sums[kRows][kVectors] = {};
    // When fewer than kRows rows remain, the last one stands in for the rest, so the loops keep
    // their fixed size and read nothing past the matrix. With 10 rows and kRows of 8, the second
    // round takes rows 8 and 9, then 9 six times more.
    for (int r = 0; r < kRows; ++r) left[r] = p.left.data + std::min(row + r, p.rows - 1) * p.left.row_stride;
    const float* right = p.right + column;
    std::ptrdiff_t at = 0;
    for (int k = 0; k < p.depth; ++k, right += p.columns, at += p.left.column_stride) {
#pragma GCC unroll 16
      for (int r = 0; r < kRows; ++r) {
#pragma GCC unroll 4
        for (int v = 0; v < kVectors; ++v)
          sums[r][v] += left[r][at] * reinterpret_cast<const Vector*>(right)[v];
      }
    }
#pragma GCC unroll 16
    for (int r = 0; r < kRows; ++r) {
      // The sums of the repeated rows are dropped here, or the last row would be added several
      // times.
      if (row + r >= p.rows) break;
      Vector* result = reinterpret_cast<Vector*>(p.result + (row + r) * p.columns + column);
#pragma GCC unroll 4
      for (int v = 0; v < kVectors; ++v) result[v] += sums[r][v];
    }
  }
}

void AddProductPlain(const Product& p) {
  for (int column = 0; column < p.columns; column += 8) AddStrip<4, 4, 2>(p, column);
}

#if defined(__x86_64__)
[[gnu::target("avx2,fma")]] void AddProductAvx2(const Product& p) {
  for (int column = 0; column < p.columns; column += 16) AddStrip<8, 6, 2>(p, column);
}

[[gnu::target("avx512f")]] void AddProductAvx512(const Product& p) {
  int column = 0;
  // A remainder of 64 is left to two strips of 32, as 48 would leave a narrow one of 16. So 112
  // columns go as 48, 32 and 32.
  for (; column + 48 <= p.columns && p.columns - column != 64; column += 48) AddStrip<16, 8, 3>(p, column);
  for (; column + 32 <= p.columns; column += 32) AddStrip<16, 8, 2>(p, column);
  if (column < p.columns) AddStrip<16, 8, 1>(p, column);
}
#endif

}  // namespace

void AddProduct(StridedMatrix left, const float* right, float* result, int rows, int depth, int columns) {
  const Product product{left, right, result, rows, depth, columns};
#if defined(__x86_64__)
  if (__builtin_cpu_supports("avx512f")) return AddProductAvx512(product);
  if (__builtin_cpu_supports("avx2") && __builtin_cpu_supports("fma")) return AddProductAvx2(product);
#endif
  AddProductPlain(product);
}

}  // namespace board_reader
