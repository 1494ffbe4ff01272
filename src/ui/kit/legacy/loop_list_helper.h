#pragma once

#include <QVariantMap>

#include <iterator>

#include "engine/literals.h"
#include "ui/kit/lists/loop_view_loading_tips_ctrl.h"

// Fills a row from a list of data that may have changed since the rows were counted:
//   rows->FillOnDemand(count, [this](int index, QVariantMap& row) {
//     row = LoopListHelper::OnGetItemByIndex(index, lines_, u"ItemChat"_s, FillLine);
//   });
struct LoopListHelper {
  // An empty row where the list has no such element, or a null one. `fill` takes the row and the element;
  // `templateName` becomes the row's value "template", for lists that draw rows of several kinds.
  template <class List, class Fill>
  static QVariantMap OnGetItemByIndex(int index, const List& data, const QString& templateName, Fill fill,
                                      LoopViewLoadingTipsCtrl* tips = nullptr) {
    if (index < 0 || index >= std::ssize(data)) return {};
    const auto& element = data[index];
    if constexpr (requires { *element; }) {
      if (!element) return {};
    }
    if (tips && index == 0) tips->ResetLoadingTipStatus();
    QVariantMap row{{u"template"_s, templateName}};
    fill(row, element);
    return row;
  }
};
