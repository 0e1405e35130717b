#include "game/panels/profile/memoirs/NewMemoirsNotification.h"

#include "engine/base/Routine.h"
#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/app/ScreenshotTool.h"
#include "game/config/GameType.h"
#include "game/config/tables/Settings.h"
#include "game/core/AudioClipManager.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/ApiMessage.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/Toast.h"
#include "game/words/Marks.h"

namespace vobrk {

static const PanelClass<NewMemoirsNotification> registered;

void NewMemoirsNotification::Awake() {
    BaseUIPanel::Awake();
    clickMask->SetClick([this] { canClick = false; });
    musicBtn->SetClick([this] { OnMusicBtnClick(); });
    shareBtn->SetClick([this] { OnShareBtnClick(); });
    OnReply<S2C_MemoirsShareReward>(&OnMemoirsShareRewardCallBack);
}

void NewMemoirsNotification::Show() {
    BaseUIPanel::Show();
    Reset();
    const S2C_MemoirsInfoData& data = User().memoirsInfoData;
    bookIcon->SetSprite(RankSign(data.day != 0 ? data.hunterLevel : User().hunterLevel));
    bookNameTxt->text = WithoutMarks(QuillonNetwork::playerName());
    LastPageObj->Show(data);
    isPlayMusic = false;
    OnMusicBtnClick();
    story = StartRoutine(FirstCoroutine());
}

void NewMemoirsNotification::OnHide() {
    StopRoutine(story);
    if (SceneName::IsLobby()) AudioClipManager::PlayBGM("lobby", true);
}

void NewMemoirsNotification::Reset() {
    StopRoutine(story);
    canClick = false;
    for (Group<AliceTalkItem>* talk : {&leftTalkobj, &rightTalkobj}) (*talk)->Hide(true);
    if (doors) doors->Kill();
    PlaceDoors(0);
    for (SceneObject* later : {FirstTips.Object(), BookObj.Object(), OpenBookObj.Object(), shareBtn.Object()})
        later->SetActive(false);
    normalPageObj->SetActive(true);
    LastPageObj->SetActive(false);
    clickMask->SetActive(true);
}

// Pauses only this panel's music. The volume in the settings doesn't change.
void NewMemoirsNotification::OnMusicBtnClick() {
    isPlayMusic = !isPlayMusic;
    isPlayMusic ? AudioClipManager::PlayBGM("MemoirsBGM", true) : AudioClipManager::PauseBGM();
    musicSprite->SetSprite(Text("NewMemoirsNotification/DemonHuntBookMusicIcon_{0}", int{isPlayMusic}));
}

void NewMemoirsNotification::OnShareBtnClick() {
    shareBtn->SetActive(RoomCustomDataManager::Instance()->gameType == GameType::Tower);
    hideObj->SetActive(false);
    Contained("share", [] {
        ScreenshotTool::Jietu();
        Toast("截图已保存");
    });
    hideObj->SetActive(true);
    const auto* channel = ChannelIDConfig::Instance->TryGet(User().appid_Id);
    const bool isRewarded = !channel || channel->TypeName != "DouYin";
    if (!isRewarded || User().anniversaryInfoData.isGetMemoirsShareReward) return;
    C2S_MemoirsShareReward request;
    request.type = 1;
    Send(request);
}

void NewMemoirsNotification::OnMemoirsShareRewardCallBack(const S2C_MemoirsShareReward& reply) {
    if (reply.rtCode != ApiMessage::Success) return;
    Toast("奖励已发放");
    LogManager::LogByMaterialType(reply.itemData.typeArray, reply.itemData.numArray, {-1, -1, -1, 5});
}

}  // namespace vobrk
