#pragma once

#include <QMetaType>
#include <QPointF>
#include <QSizeF>
#include <QString>

#include <functional>

#include "engine/literals.h"

// One common tip. Name only what differs, in this order:
//   UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel, .content = text,
//   .actionCommit = …});
// Titles and buttons are keys of the text table; the content is shown letter for letter, unless it is rich.
struct TipData {
  enum class TipType { None, Commit, CommitCancel, CommitClose };
  enum class ButtonStyle { Normal, Highlight, SuperHighlight };
  enum class PopupSize { Native, Small, Big, Else };

  TipType type = TipType::Commit;
  QString title = u"CommonTip_Title_1"_s;
  QString content = {};
  bool richContent = false;     // our own tags count in it; pass what people wrote through KeepPlain()
  int contentAlignment = 4098;  // centred, on the vertical midline
  bool showImagetitle = true;
  QString contentCommit = u"CommonTip_Btn_2"_s;
  QString contentCancel = u"CommonTip_Btn_1"_s;
  bool hideOnCommit = true;
  QSizeF PopupSizeElse = {0, 0};
  bool showBtnClose = false;
  ButtonStyle commitStyle = ButtonStyle::Highlight;
  ButtonStyle cancelStyle = ButtonStyle::Normal;
  std::function<void()> actionCommit = {};
  std::function<void()> actionCancel = {};  // only of CommitCancel
  PopupSize popupSize = PopupSize::Native;
  QPointF position = {0, 0};  // from the centre
  bool hideAllOnCommit = false;
  double timer = -1;        // seconds until it is cancelled; not positive: never
  QString closeEvent = {};  // an event of the loose table that cancels it
  bool isSurprise = false;  // another player asks (UIBase::Surprise)
};
Q_DECLARE_METATYPE(TipData)
