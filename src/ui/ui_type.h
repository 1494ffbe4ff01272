/*
 * Holds the keys by which screens are opened and the titles that pages carry. The view names start
 * with the text of the phone layout, apart from UIPCWindow, and are variables that UIType::Init
 * rewrites in place. Read them when they are needed: a copy taken before Init keeps the old text.
 * The titles are constants and stay the same in both layouts.
 */
#pragma once

#include <QString>

#include "engine/literals.h"

// The view types: one static text each, the name of the view's template and its key in UIManager. Thirty-five
// of them name another template in the tabbed layout, so always write UIType::UIMainPage, never the text.
struct UIType {
// Not const, because Init changes some of the texts. Being inline, each name is one object for the
// whole program, so a change reaches every user.
#define VIEW(name, text) inline static QString name = QStringLiteral(text)
  // A new view with its own template for the tabbed layout also needs an entry in kTabbed in
  // ui_type.cpp. Without it the tabbed layout looks for the plain name.
  VIEW(UIUserService, "UIUserService");
  VIEW(UIUserInfo, "UIUserInfo");
  VIEW(UICommonTip, "UICommonTip");
  VIEW(UIShop, "UIShop");
  // The text lacks the "View" of the member's name; the template file has to follow the text.
  VIEW(UIVIPDescribeView, "UIVIPDescribe");
  VIEW(UIExchange, "UIExchange");
  VIEW(UISetting, "UISetting");
  VIEW(UIHelp, "UIHelp");
  VIEW(UIFeedback, "UIFeedback");
  VIEW(UIRefBranch, "UIRefBranch");
  VIEW(UISignatrue, "UISignatrue");
  VIEW(UIAbout, "UIAbout");
  VIEW(UIConnectAccount, "UIConnectAccount");
  VIEW(UIMail, "UIMail");
  VIEW(UINotice, "UINotice");
  VIEW(UIShareGame, "UIShareGame");
  VIEW(UIRegister, "UIRegister");
  VIEW(UITwelveTip, "UITwelveTip");
  VIEW(UIBrowser, "UIBrowser");
  // Here too the text is shorter than the member's name. It is also close to UIGameUpDownGrade,
  // which is a key of its own.
  VIEW(UIUpDownGradeRule, "UIUpDownGrade");
  VIEW(UIGameUpDownGrade, "UIGameUpDownGrade");
  VIEW(UIModifyName, "UIModifyName");
  VIEW(UIModifyGender, "UIModifyGender");
  VIEW(UIPropHead, "UIPropHead");
  VIEW(UIModifyGrade, "UIModifyGrade");
  VIEW(UIModifyHead, "UIModifyHead");
  VIEW(UIHeadShow, "UIHeadShow");
  VIEW(UIHeadProcessing, "UIHeadProcessing");
  VIEW(UISystemMessage, "UISystemMessage");
  VIEW(UISystemMsgList, "UISystemMsgList");
  VIEW(UIRuleDesNormal, "UIRuleDesNormal");
  VIEW(UIVersionCheck, "UIVersionCheck");
  VIEW(UIAISetting, "UIAISetting");
  VIEW(UIFillInviter, "UIFillInviter");
  // Spelt "Jingjie", while the list below has "JingJie". Keys are matched with their case, so
  // neither spelling can stand in for the other.
  VIEW(UIKairoJingjie, "UIKairoJingjie");
  VIEW(UIKairoScoreDetail, "UIKairoScoreDetail");
  VIEW(UIRecordSetting, "UIRecordSetting");
  VIEW(UIShowFly, "UIShowFly");
  VIEW(UILADGetSkill, "UILADGetSkill");
  VIEW(UICallGMInGame, "UICallGMInGame");
  VIEW(UICallGM, "UICallGM");
  VIEW(UICallGMByUser, "UICallGMByUser");
  VIEW(UIGMPanel, "UIGMPanel");
  VIEW(UIGMAlterPlayerInfo, "UIGMAlterPlayerInfo");
  VIEW(UIGMLiveView, "UIGMLiveView");
  VIEW(UIStartPrivilege, "UIStartPrivilege");
  VIEW(UISennetPrivilege, "UISennetPrivilege");
  VIEW(UIJudgeWinner, "UIJudgeWinner");
  VIEW(UIInvitedConfirm, "UIInvitedConfirm");
  VIEW(UIShowVideo, "UIShowVideo");
  // Not among the names that Init rewrites, so it stays "UIGamingEnd" in both layouts, while
  // UIGamingEndNormal gains "_PC" in the tabbed one.
  VIEW(UIGamingEnd, "UIGamingEnd");
  // Carries the suffix from the start and is not in Init's table, so it reads the same in both
  // layouts.
  VIEW(UIPCWindow, "UIPCWindow_PC");
  VIEW(UIMainPage, "UIMainPage");
  VIEW(UILogin, "UILogin");
  VIEW(UIViewList, "UIViewList");
  VIEW(UIChatMainPage, "UIChatMainPage");
  VIEW(UITeach, "UITeach");
  VIEW(UIChessBook, "UIChessBook");
  VIEW(UIKairo, "UIKairo");
  VIEW(UIChessBookOther, "UIChessBookOther");
  VIEW(UIKairoJingJieList, "UIKairoJingJieList");
  VIEW(UIMyLADLib, "UIMyLADLib");
  VIEW(UIGameChoice, "UIGameChoice");
  VIEW(UIMatchGame, "UIMatchGame");
  VIEW(UIGamingNormal, "UIGamingNormal");
  VIEW(UIGamingLAD, "UIGamingLAD");
  VIEW(UIGamingLive, "UIGamingLive");
  VIEW(UIGamingChessbook, "UIGamingChessbook");
  VIEW(UIGamingLADStudy, "UIGamingLADStudy");
  VIEW(UIGamingLADRandom, "UIGamingLADRandom");
  VIEW(UIGamingLADBank, "UIGamingLADBank");
  VIEW(UIGamingLadPassthrough, "UIGamingLadPassthrough");
  VIEW(UIGamingLadPassthroughHistory, "UIGamingLadPassthroughHistory");
  // Keeps this name in the tabbed layout too, unlike the other passthrough views around it.
  VIEW(UILadPassthroughRewards, "UILadPassthroughRewards");
  VIEW(UILadRandomRecord, "UILadRandomRecord");
  VIEW(UILadBankList, "UILadBankList");
  VIEW(UIGamingRecordBook, "UIGamingRecordBook");
  VIEW(UIGamingRecordBook_Video, "UIGamingRecordBook_Video");
  VIEW(UIGamingEndNormal, "UIGamingEndNormal");
  // A starting value only: Init sets it to "UIShare" when mobile is true and to "UIShare_PC"
  // otherwise, whatever the layout.
  VIEW(UIShare, "UIShare");
  VIEW(UIDeviceState, "UIDeviceState");
  VIEW(UIInviteGame, "UIInviteGame");
  VIEW(UIConcern, "UIConcern");
  VIEW(UIGamingAI, "UIGamingAI");
  VIEW(UIFriendlyInvite, "UIFriendlyInvite");
  // Member and text differ: the template is UISearchPanel, or UISearchPanel_PC in the tabbed
  // layout, where the suffix goes on the text.
  VIEW(UISearchPage, "UISearchPanel");
  VIEW(UIPhotoRecognition, "UIPhotoRecognition");
  VIEW(UILadPassthroughMainPage, "UILadPassthroughMainPage");
  VIEW(UILADStageInfo, "UILADStageInfo");
  VIEW(UILadPassthroughHistory, "UILadPassthroughHistory");
  VIEW(UIBackgroundPre, "UIBackgroundPre");
#undef VIEW

  // Gives every name the text of the layout. UIManager calls it when it wakes; calling it again is harmless.
  static void Init(bool tabbed, bool mobile);
};

// Titles of the pages, in tabs and headers.
struct UIPageName {
  // Texts to be shown, not keys: ShowUI takes such a title as tabName, next to a view type from
  // UIType.
  inline static const QString pageTeach = u"教学"_s;
  inline static const QString pageMain = u"主页"_s;
  inline static const QString pageLive = u"观战"_s;
  inline static const QString pageBook = u"棋谱"_s;
  inline static const QString pageBookOther = u"他人棋谱"_s;
  inline static const QString pageKaiRo = u"澄弈"_s;
  inline static const QString pageLAD = u"死活题"_s;
  inline static const QString pageLadRandomRecord = u"做一题记录"_s;
  inline static const QString pageLadBankLib = u"专项训练"_s;
  inline static const QString pageLadPassRecord = u"闯关记录"_s;
  inline static const QString pageLadPass = u"死活题闯关"_s;
  inline static const QString pageFeidao = u"九路飞刀"_s;
  inline static const QString pageJingJieList = u"澄弈精解"_s;
  inline static const QString pageMyLib = u"我的题库"_s;
  inline static const QString pageCallGM = u"呼叫网管"_s;
  inline static const QString pageGM = u"网管"_s;
  inline static const QString pageChat = u"聊天"_s;
  inline static const QString pageRecordBook = u"记谱"_s;
  inline static const QString pageConcern = u"关注列表"_s;
  inline static const QString pageNormalEnd = u"对战结果"_s;
  inline static const QString pageFriendlyInvite = u"约战"_s;
  inline static const QString pageBackgroundPre = u"背景预览"_s;
};
