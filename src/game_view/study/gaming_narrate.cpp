/*
 * Fills the commentary panel for one move of a room: a heading, the comments and a list of
 * variations that can be opened. SwitchToHand drives all three, and InitModule calls it for the
 * round last viewed. Comments come either as structured rows with an author or as one plain text.
 * Each variation gets a row in varPool and a link in links_ at the same index, which is how a
 * press finds what to open.
 */
#include "game_view/study/gaming_narrate.h"

#include "board/rooms/local_room.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "players/profile/profile_service.h"

namespace {

// Other people's words: their faces are shown, but what looks like one of our tags stays as typed.
QString CommentWords(QString text) {
  // The invisible U+2060 after each "<" keeps it from starting a tag. It is put in before the
  // faces are converted, so that any markup from that step stays intact.
  return UIHelper::ChatFaceOldToNew(text.replace(u'<', u"<\u2060"_s));
}

// Adds markup without checking the text, so words typed by users must pass through CommentWords
// first.
QString ColoredComment(const QString& color, const QString& text) {
  return u"<color=%1>%2</color>"_s.arg(color, text);
}

QVariantMap CommentRow(const SP_RichComment& comment) {
  const SP_SQUserInfo& author = comment.m_clsSQUserInfo;
  QString name = CommentWords(author.m_wstrNameGradeLinkTxt), nameColor = u"#181818"_s, textColor = nameColor;
  // Without a name or an id the comment keeps the dark default colour and has no "> name:" before
  // it.
  if (!name.isEmpty() && author.m_n64ID != 0) {
    const int bgr = author.m_TextColor;
    name = u"> %1: "_s.arg(name);
    nameColor = u"#80A585"_s;
    // The colour holds red in its lowest byte, so 0x0000FF becomes #FF0000.
    textColor = QString::asprintf("#%02X%02X%02X", bgr & 0xff, bgr >> 8 & 0xff, bgr >> 16 & 0xff);
  }
  const QString badge = UIHelper::GetAttestationSP(author.m_nOccupation, false);
  return {{u"text"_s, QString(ColoredComment(nameColor, name) +
                              ColoredComment(textColor, CommentWords(comment.m_wstrComment)))},
          {u"badge"_s, badge.isEmpty() ? badge : u"Badges/"_s + badge},
          {u"uid"_s, QString::number(author.m_n64ID)}};
}

QString HandCountText(int hand) {
  return LanguageManager::Inst().GetText(u"Gaming_Hand_Count"_s, MakeArgs(hand));
}

}  // namespace

GamingNarrate::GamingNarrate(QObject* parent) : UIControllerBase(parent) {
  textContent->SetRich(true);
  textContent->Hide();
  TextCommentPool->OnPress(this, [this](int index) {
    const QString uid = TextCommentPool->Value(index, u"uid"_s).toString();
    if (uid.toLongLong() != 0) ProfileService::Inst().ShowUserInfoPanel(uid, DstEnum::uid);
  });
  // Opens a copy of the link, which remains valid even if links_ is refilled while it opens.
  varPool->OnPress(this, [this](int index) { ChessChangeMap(links_.at(index)).Open(); });
}

void GamingNarrate::InitModule(std::shared_ptr<Room> room) {
  curRoom = std::move(room);
  if (curRoom) SwitchToHand(curRoom->GetChessData().setPieceData().GetLastViewRound());
}

// A negative number is treated as 0. The heading is set even without a room; the comments and
// variations need one.
void GamingNarrate::SwitchToHand(int hand) {
  hand = std::max(hand, 0);
  textHand->SetText(u"【%1】"_s.arg(HandCountText(hand)));
  if (!curRoom) return;
  ShowComments(hand);
  ShowVariations(hand);
}

// Changes the heading only; comments and variations stay those of the last SwitchToHand.
void GamingNarrate::RefreshNarrate(int round) {
  textHand->SetText(HandCountText(round));
}

bool GamingNarrate::HasVarGraph(int hand) const {
  return curRoom && curRoom->GetChessData().setPieceData().GetBranchNum(hand, BRANCH_COMMENT) > 0;
}

void GamingNarrate::ShowComments(int hand) {
  QString plain;
  SetPieceType type{};
  std::shared_ptr<SP_RichCommentArray> comments;
  curRoom->GetChessData().GetComment(plain, type, comments, hand);
  // Structured comments take precedence, and the plain text is shown only when there are none.
  // Entries of other types than text get no row, so a list without text entries leaves both places
  // empty.
  const bool structured = comments && !comments->empty();
  std::vector<QVariantMap> rows;
  if (structured)
    for (const SP_RichCommentPtr& comment : *comments)
      if (comment->m_eType == SP_RICHCOMMENT_T::SP_RICHCOMMENT_TEXT) rows.push_back(CommentRow(*comment));
  TextCommentPool->Fill(rows);
  plain = plain.trimmed();  // each comment ends its line
  textContent->SetVisible(!structured && !plain.isEmpty());
  textContent->SetText(ColoredComment(u"#181818"_s, CommentWords(plain)));
}

// Variations belong to the move they replace: with 30 moves on the board, those of round 31 are
// listed.
void GamingNarrate::ShowVariations(int hand) {
  SetPieceData& record = curRoom->GetChessDataRemote(false).setPieceData();
  const RoomKeyPtr key = curRoom->GetRoomKey();
  const auto* book = dynamic_cast<ChessbookRoom*>(curRoom.get());
  const int round = hand + 1;
  std::vector<QVariantMap> rows;
  links_.clear();
  for (int num = 0; num < record.GetBranchNum(round, BRANCH_COMMENT); ++num) {
    const SetPieceBranch* variation = record.GetBranch(round, num, BRANCH_COMMENT);
    // Skipped before either list grows, so rows and links keep the same indexes.
    if (!variation) continue;
    // The start is written into a clone, which leaves the record's own branch as it was.
    const SetPieceBranchPtr branch = variation->Clone();
    branch->_branchRound = round;
    branch->_branchIndex = num;
    const auto [rate, score] = ReadFigures(branch->desc, branch->currStone);
    const int type = rate == kNoFigure ? ChangeMapInfo::Comment : ChangeMapInfo::CommentWithFigures;
    ChessChangeMap& link = links_.emplace_back();
    // A room key takes precedence over the id of a stored record.
    if (key)
      link.InitInfo(branch, *key, num, type, rate, score);
    else if (book && book->chessbook)
      link.InitInfo(branch, book->chessbook->id, num, type, rate, score);
    // After move 30 the first variation reads [变化图-30-1]. The label counts from 1, the stored
    // index from 0.
    rows.push_back({{u"TextVar"_s, u"[变化图-%1-%2]>>"_s.arg(hand).arg(num + 1)},
                    {u"TextDes"_s, CommentWords(branch->desc)},
                    {u"KairoWinRate"_s, rate != kNoFigure}});
  }
  varPool->Fill(rows);
}

// Takes the text between the marks: "黑 65.3% | +2.5目" gives Black 0.653 and 2.5. Asked for White,
// the same text has no 白 and gives kNoFigure twice. Any colour but black is looked up as white.
std::pair<float, float> GamingNarrate::ReadFigures(QString description, StoneColor color) {
  description.remove(u' ');
  const qsizetype word = description.indexOf(color == StoneColor::SC_BLACK ? u'黑' : u'白');
  const qsizetype percent = description.indexOf(u'%'), unit = description.indexOf(u'目');
  if (word < 0) return {kNoFigure, kNoFigure};
  const auto between = [&description](qsizetype from, qsizetype to, float divisor) {
    bool isNumber = false;
    // Marks that are missing or in the wrong order would make the length negative. It is held at
    // 0, and the empty text then counts as no figure.
    QString text = description.mid(from + 1, std::max<qsizetype>(to - from - 1, 0));
    const float number = text.remove(u'|').remove(u'+').toFloat(&isNumber);
    return isNumber ? number / divisor : kNoFigure;
  };
  return {between(word, percent, 100), between(percent, unit, 1)};
}
