/*
 * Reads SGF text into a tree of moves, where a node is marked right if one of its property values
 * contains 正解, and finds whether a marked node can be reached from a given one.
 */
#pragma once

#include <QPoint>

#include <algorithm>
#include <string>
#include <vector>

// For tests: the answers of a problem of the set, read without the client's reader. The root is no move.
struct TestAnswerTree {
  QPoint point;
  bool markedRight = false;
  std::vector<TestAnswerTree> next;

  static TestAnswerTree Of(const std::string& sgf) {
    TestAnswerTree root;
    size_t at = 1;
    root.ReadLine(sgf, at);
    return root;
  }

  bool Wins() const { return markedRight || std::ranges::any_of(next, &TestAnswerTree::Wins); }

 private:
  void ReadLine(const std::string& sgf, size_t& at) {
    for (TestAnswerTree* last = this; at < sgf.size() && sgf[at] != ')'; ++at) {
      // The inner call returns standing on its ')', which the loop's ++at then passes, so this
      // line goes on after the variation.
      if (sgf[at] == '(') last->ReadLine(sgf, ++at);
      if (sgf[at] != '[') continue;
      const std::string value = sgf.substr(at + 1, sgf.find(']', at) - at - 1);
      if (sgf[at - 2] == ';' && (sgf[at - 1] == 'B' || sgf[at - 1] == 'W')) {
        // For ";B[cd]" this adds a child at (2, 3).
        last = &last->next.emplace_back();
        last->point = {value[0] - 'a', value[1] - 'a'};
      }
      last->markedRight |= value.find("正解") != std::string::npos;
      at += value.size() + 1;
    }
  }
};
