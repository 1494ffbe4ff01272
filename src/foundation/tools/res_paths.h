/*
 * Gives names to resource paths, so that callers don't spell them out. The fixed paths are
 * constants in a namespace, while folders that vary are built by static functions from the layout
 * or a BackgroundStyle. Constants name a single resource and carry no extension; the functions
 * return folders that end with "/", to which a caller appends a name. Nothing here checks that a
 * resource exists, so a mistyped path shows up when it is loaded.
 */
#pragma once

#include <QString>

// Where the client's resources are, relative to the root of the resources and without extension
// (engine/storage/resources.h).
namespace GameResPath {
// Being inline, each of these constants is one object for the whole program, however many sources
// include the header.
inline const QString DefaultAvatarPrefab = "Avatar/mrtx";

inline const QString DefaultAvatar = "DefaultAvatar/avatar_1";

inline const QString RoomMusicRes = "Audio/RoomMusic";
inline const QString MainMusicRes = "Audio/MainMusic";
// QString decodes a narrow literal as UTF-8, so this source has to stay UTF-8 or the paths with
// Chinese names stop matching their resources.
inline const QString JuanZhouBtnSoundRes = "Audio/卷轴按钮";
inline const QString ShareBtnSoundRes = "Audio/按钮通用1015";
inline const QString CoinSound = "Audio/Coin";
inline const QString FlyCutAudio = "Audio/飞刀";
inline const QString AddCoin = "Audio/金币";
inline const QString ChipOneRes = "Audio/ChipOne";
inline const QString ChipMany = "Audio/ChipMany";
inline const QString ChipAll = "Audio/ChipAll";
inline const QString StoneSoundRes = "Audio/STONE0";
inline const QString StartCountdown = "Audio/StartCountdown";
inline const QString Left2Countdown = "Audio/Left2Countdown";
inline const QString LastCountdown = "Audio/LastCountdown";
// From here to CountSound1Res the number in the name equals the resource's name: CountSound10Res
// is "Audio/10".
inline const QString CountSound10Res = "Audio/10";
inline const QString CountSound9Res = "Audio/9";
inline const QString CountSound8Res = "Audio/8";
inline const QString CountSound7Res = "Audio/7";
inline const QString CountSound6Res = "Audio/6";
inline const QString CountSound5Res = "Audio/5";
inline const QString CountSound4Res = "Audio/4";
inline const QString CountSound3Res = "Audio/3";
inline const QString CountSound2Res = "Audio/2";
inline const QString CountSound1Res = "Audio/1";
inline const QString CameraClickRes = "Audio/camera_click";
inline const QString VideoAlarm = "Audio/JipuError";

inline const QString TelWordPrefab = "Prefabs/TelWord";
inline const QString DiscussItemPrefab = "Prefabs/DiscussWord";
inline const QString OKPrefab = "Prefabs/OKPrefab";
inline const QString OKCancelDialogPrefab = "Prefabs/OKCancelDialogPrefab";
inline const QString TipPrefab = "Prefabs/TipPrefab";
inline const QString RingPrefab = "Prefabs/RingPrefab";
inline const QString TelHandNumPrefab = "Prefabs/TelHandnum";
inline const QString ShareBoardPrefab = "Prefabs/ShareBoardPrefab";

// The constants don't always repeat the resource's name, so search for the path as well when
// renaming: VNUIWaitRingPrefab stands for "VNUIWaitRing" and VNUIDialogToast for "UIToast".
inline const QString DialogPrefab = "Dialog/Prefabs/DialogPrefab";
inline const QString DialogTipPrefab = "Dialog/Prefabs/DialogTipPrefab";
inline const QString DialogOKPrefab = "Dialog/Prefabs/DialogOKPrefab";
inline const QString VNUIDialogPrefab = "Dialog/Prefabs/VNUIDialogPrefab";
inline const QString VNUIGoldFarmDialogTipPrefab = "Dialog/Prefabs/VNUIGoldFarmDialogTipPrefab";
inline const QString VNUIWaitRingPrefab = "Dialog/Prefabs/VNUIWaitRing";
inline const QString VNUIDialogTimerPrefab = "Dialog/Prefabs/VNUIDialogTimerPrefab";
inline const QString UIDialogTimerOnBtnPrefab = "Dialog/Prefabs/UIDialogTimerOnBtnPrefab";
inline const QString UIDialogNoPromptPrefab = "Dialog/Prefabs/UIDialogNoPrompt";
inline const QString VNUIDialogToast = "Dialog/Prefabs/UIToast";
// The constant ends in a double b, the resource in a single one.
inline const QString VNUIDialogTipPrefabb = "Dialog/Prefabs/VNUIDialogTipPrefab";

inline const QString VNUISharePlatformChoosePrefab = "GameScenes/Prefabs/SharePlatformChoose";

inline const QString GameStartAnimationPrefab = "UIPrefabs/GameStartPrefab";

// Not the same resource as latestTrianglePrefab below, whose path ends in "Prefab"; swapping the
// two similar names compiles but loads something else.
inline const QString LatestTrianglePerfab = "resPrefab/latestTriangle";
inline const QString J = "resPrefab/J";
inline const QString S = "resPrefab/S";
inline const QString pointColloderPrefab = "resPrefab/pointColloderPrefab";
inline const QString wStonePrefab = "resPrefab/wStonePrefab";
inline const QString bStonePrefab = "resPrefab/bStonePrefab";
inline const QString pointPrefab = "resPrefab/pointPrefab";
inline const QString bTrendPointPrefab = "resPrefab/bTrendPointPrefab";
inline const QString wTrendPointPrefab = "resPrefab/wTrendPointPrefab";
inline const QString H_CrossLinePrefab = "resPrefab/H_CrossLinePrefab";
inline const QString V_CrossLinePrefab = "resPrefab/V_CrossLinePrefab";
inline const QString latestTrianglePrefab = "resPrefab/latestTrianglePrefab";
inline const QString LittleHandPrefab = "resPrefab/LittleHandPrefab";
inline const QString LittleHandConfirmPrefab = "resPrefab/LittleHandConfirmPrefab";
inline const QString banPrefab = "resPrefab/banPrefab";
inline const QString TriMarkPrefab = "resPrefab/TriangleMarkPrefab";
inline const QString LetMarkPrefab = "resPrefab/LetterMarkPrefab";
inline const QString starPrefab = "resPrefab/starPrefab";
inline const QString vBoardLinePrefab = "resPrefab/vBoardLinePrefab";
inline const QString hBoardLinePrefab = "resPrefab/hBoardLinePrefab";
inline const QString coordinatePrefab = "resPrefab/coordinatePrefab";
inline const QString PieceCountLabelPrefab = "resPrefab/PieceCountLabel";

// In spite of the names, these values also leave out the extension.
inline const QString CommonInfoXml = "Config/CommonInfo_wai";
inline const QString ShopConfigXml = "Config/shop_config";
}  // namespace GameResPath

// The style is turned into a folder name by VnuiGameResPath::Folder, so a new value needs a branch
// there.
enum class BackgroundStyle { Normal = 0, Dark = 1 };

// Resource folders that depend on the layout and on the style.
class VnuiGameResPath {
 public:
  // Decided anew at each call from AppRoot::IsPCUI, unlike the small backgrounds, which have one
  // folder for both layouts.
  static QString GameBackgroundPath();
  static QString GameBackgroundSmallPath() { return "Texture/GameBackgroundSmall/"; }
  static QString GetStyleResPath(BackgroundStyle style) { return "Texture/StyleUIRes/" + Folder(style); }
  static QString GetStyleAtlasPath(BackgroundStyle style) {
    return "SpriteAtlasSet/StyleAtlas/" + Folder(style);
  }

 private:
  // Shared by the textures and the atlases, which must therefore use the same subfolder names:
  // Dark gives "Texture/StyleUIRes/Dark/" and "SpriteAtlasSet/StyleAtlas/Dark/". A value other
  // than Dark falls back to "Normal/".
  static QString Folder(BackgroundStyle style) {
    return style == BackgroundStyle::Dark ? "Dark/" : "Normal/";
  }
};
