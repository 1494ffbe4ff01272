#pragma once

#include <QString>

// The view types: one static text each, the name of the view's template and its key in UIManager. Thirty-five
// of them name another template in the tabbed layout, so always write UIType::UIMainPage, never the text.
struct UIType {
#define VIEW(name, text) inline static QString name = QStringLiteral(text)
  VIEW(UIUserService, "UIUserService");
  VIEW(UIUserInfo, "UIUserInfo");
  VIEW(UICommonTip, "UICommonTip");
  VIEW(UIShop, "UIShop");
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
  VIEW(UIGamingEnd, "UIGamingEnd");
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
  VIEW(UILadPassthroughRewards, "UILadPassthroughRewards");
  VIEW(UILadRandomRecord, "UILadRandomRecord");
  VIEW(UILadBankList, "UILadBankList");
  VIEW(UIGamingRecordBook, "UIGamingRecordBook");
  VIEW(UIGamingRecordBook_Video, "UIGamingRecordBook_Video");
  VIEW(UIGamingEndNormal, "UIGamingEndNormal");
  VIEW(UIShare, "UIShare");
  VIEW(UIDeviceState, "UIDeviceState");
  VIEW(UIInviteGame, "UIInviteGame");
  VIEW(UIConcern, "UIConcern");
  VIEW(UIGamingAI, "UIGamingAI");
  VIEW(UIFriendlyInvite, "UIFriendlyInvite");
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
  inline static const QString pageTeach = QStringLiteral("教学");
  inline static const QString pageMain = QStringLiteral("主页");
  inline static const QString pageLive = QStringLiteral("观战");
  inline static const QString pageBook = QStringLiteral("棋谱");
  inline static const QString pageBookOther = QStringLiteral("他人棋谱");
  inline static const QString pageKaiRo = QStringLiteral("澄弈");
  inline static const QString pageLAD = QStringLiteral("死活题");
  inline static const QString pageLadRandomRecord = QStringLiteral("做一题记录");
  inline static const QString pageLadBankLib = QStringLiteral("专项训练");
  inline static const QString pageLadPassRecord = QStringLiteral("闯关记录");
  inline static const QString pageLadPass = QStringLiteral("死活题闯关");
  inline static const QString pageFeidao = QStringLiteral("九路飞刀");
  inline static const QString pageJingJieList = QStringLiteral("澄弈精解");
  inline static const QString pageMyLib = QStringLiteral("我的题库");
  inline static const QString pageCallGM = QStringLiteral("呼叫网管");
  inline static const QString pageGM = QStringLiteral("网管");
  inline static const QString pageChat = QStringLiteral("聊天");
  inline static const QString pageRecordBook = QStringLiteral("记谱");
  inline static const QString pageConcern = QStringLiteral("关注列表");
  inline static const QString pageNormalEnd = QStringLiteral("对战结果");
  inline static const QString pageFriendlyInvite = QStringLiteral("约战");
  inline static const QString pageBackgroundPre = QStringLiteral("背景预览");
};
