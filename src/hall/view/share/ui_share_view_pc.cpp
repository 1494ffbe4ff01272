/*
 * Shows a title and a link with its QR code, and copies both texts as two lines. The copy button
 * reads them back from the labels that OnShow filled, so what is copied is what is shown.
 */
#include "hall/view/share/ui_share_view_pc.h"

#include <QClipboard>
#include <QGuiApplication>

#include "engine/literals.h"
#include "foundation/msgs.h"
#include "hall/share/qr_code_tool.h"

void UIShareViewPC::Create() {
  UIBase::Create();
  btnClose->OnClick(this, [this] { Close(); });
  btnCopy->OnClick(this, [this] {
    QGuiApplication::clipboard()->setText(titleText->Text() + u'\n' + linkText->Text());
    textCopeFinish->Show();
  });
}

void UIShareViewPC::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // This comes before the check for arguments, so the notice of an earlier copy disappears on
  // every showing.
  textCopeFinish->Hide();
  if (args.isEmpty()) return;
  titleText->SetText(Arg<QString>(args, 0));
  linkText->SetText(Arg<QString>(args, 1));
  imgQRCode->SetPicture(QRCodeTool::NormalEncodeQRCode(linkText->Text(), {280, 300}));
  imgQRCode->SetVisible(!imgQRCode->Picture().isNull());
}

void UIShareViewPC::InitComponet() {
  Msgs::Inst().Fire(eEventType::GAME_VIEW_OPEN_PLAYERMASK);
}

// 1 gives 大赛直播 and 4 gives 玩家直播 after the bracketed name; a number outside the list, negative ones
// included, falls back to the product's name.
QString UIShareViewPC::MakeLiveH5ShareType(int showType) {
  const QString product = u"科翎围棋"_s;
  return u"【科翎围棋】"_s +
         QStringList{product, u"大赛直播"_s, u"网络对局"_s, product, u"玩家直播"_s}.value(showType, product);
}
