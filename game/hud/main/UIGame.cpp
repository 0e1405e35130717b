#include "game/hud/main/UIGame.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/ui/Animate.h"
#include "engine/ui/parts/GlidroSequence.h"
#include "engine/world/SerializeData.h"
#include "game/account/Entry.h"
#include "game/account/LostAnswer.h"
#include "game/account/Town.h"
#include "game/account/UserDataManager.h"
#include "game/account/runs/RunResults.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/GameType.h"
#include "game/core/AudioClipManager.h"
#include "game/core/EventName.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/core/SerializeDataKey.h"
#include "game/core/TextUtils.h"
#include "game/hud/PanelButton.h"
#include "game/level/flow/ProcessManager.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/ui/UIColors.h"
#include "game/view/panels/SecondsLeft.h"

namespace vobrk {

using Event = EventName::GameEvent;

namespace {

const PanelClass<UIGame> registered;

struct BannerLook {
    const char* sprite;
    Color shadow;
};
constexpr std::array banners{BannerLook{"CommonUI/banner_red", {1, 0, 0, 0.5f}},
                             BannerLook{"CommonUI/banner_yellow", {1, 0.92f, 0.016f, 0.5f}},
                             BannerLook{"CommonUI/banner_green", {0, 1, 0, 0.5f}},
                             BannerLook{"CommonUI/banner_blue", {0, 0, 1, 0.5f}}};

bool IsEchoDream() { return RoomCustomDataManager::Instance()->gameType == GameType::EchoDream; }

}  // namespace

void UIGame::Awake() {
    BaseUIPanel::Awake();
    AddListener(Event::OnShowBanner, On(this, &UIGame::ShowBanner));
    AddListener(Event::OnFinish, On(this, &UIGame::OnFinish));
    AddListener(Event::OnLocalCharacterDead, On(this, &UIGame::OnLocalCharacterDead));
    AddListener(Event::OnLocalCharcterReborn, On(this, &UIGame::OnLocalCharacterReborn));
    AddListener(Event::OnNewReviveTimeCountDown, On(this, &UIGame::OnNewReviveTimeCountDown));
    AddListener(Event::OnChangeUIMode, On(this, &UIGame::ChangeUIType));
    if (!SceneName::IsDreamDramaMap()) {
        AddListener(Event::OnReviveCount, On(this, &UIGame::OnReviveCount));
        AddListener(Event::OnCloseReviveCount, On(this, &UIGame::OnCloseReviveCount));
    }

    bannerText->GetComponent<GlidroSequence>()->onComplete.Add(
        Listener<>([this] { bannerText->SetActive(false); }));

    townBtn->SetActive(SceneName::IsLobby());
    townBtn->SetClick([] { Town::Instance().OnChangeUI(); });
    endBtn->SetActive(!RunResults::FirstPanel().empty());
    endBtn->SetClick([this] { OnEndBtnClick(); });
    ChangeUIType(Utils::lobbyTypeShow());
}

// The scene's data are there by now.
void UIGame::Start() {
    if (showGuideID.empty()) OfferGuide(SceneSerializeData::Value(SerializeDataKey::GuideButtonKey));
    // The town has its own of these.
    Opens(*settingBtn, "NewSettingNotification", !SceneName::IsLobby());
    Opens(*exchangeBtn, "ExchangeNotification",
          !SceneName::IsLobby() && Utils::IsSwitchedOn("ExchangeButtonOpen"));
    Opens(*LevelBtn, "NewBigMapNotification", !RoomCustomDataManager::Instance()->bigMapName.empty(), true);
    Opens(*showReviveNotificationBtn, "ReviveNotification", false);
    Opens(*resourceBackPackBtn, "LootBackPackNotification", SceneName::IsSZBattle() || SceneName::IsSeason());
    ping->SetActive(!SceneName::IsLobby() && !SceneName::IsPrologueOrBeginnerGuide() &&
                    !ReplayRecord::IsAlone());
    if (!showGuideID.empty() && SceneName::IsDreamDramaMap())
        UIPanelManager::ShowPanel("GuideIntroduceNotification", showGuideID);
}

void UIGame::OfferGuide(const std::string& tips) {
    showGuideID = tips;
    Opens(*guideIntroduceBtn, "GuideIntroduceNotification", !tips.empty(), tips);
}

void UIGame::OnShow() {
    BaseUIPanel::OnShow();
    if (UserDataManager::Instance()->hunterLevel > 1) return;
    Utils::SetUIGreyBtn(*exchangeBtn);
    if (SceneName::IsRoomScene()) Utils::SetUIGreyBtn(*settingBtn);
}

// --- What happens in the level

void UIGame::ShowBanner(int color, const std::string& text, const std::string& sound) {
    if (LockvaneManager::IsReconnecting()) return;
    const bool isKnown = color >= 0 && color < static_cast<int>(banners.size());
    const BannerLook& look = banners[static_cast<size_t>(isKnown ? color : int(BannerColor::Yellow))];
    bannerText->SetSprite(look.sprite);
    bannerText->text = Utils::GetTranslationSafely(text);
    bannerText->style.outlineColor = look.shadow;
    bannerText->alpha = 0;
    bannerText->SetActive(true);
    auto* sequence = bannerText->GetComponent<GlidroSequence>();
    sequence->KillSequnce(false);
    sequence->Play();
    if (!sound.empty()) AudioClipManager::PlayEffectSound(sound);
}

void UIGame::OnFinish(bool isWon) {
    OnLocalCharacterReborn();
    OnCloseReviveCount();
    finishBannerText->SetSprite(isWon ? "CommonUI/banner_green" : "CommonUI/banner_red");
    finishBannerText->text = isWon ? "Victory!" : "Game Over!";
    finishBannerObj->SetActive(true);
    Animate::Pop(*finishBannerText.Object(), 0.35f);
    if (IsEchoDream()) MyLockvaneManager::IsStopInSinglePlayerMode(true);
}

void UIGame::OnEndBtnClick() {
    LostAnswer::Came();  // the results show the rewards
    finishBannerObj->SetActive(false);
    const std::string panel = RunResults::FirstPanel();
    IsEchoDream() ? UIPanelManager::ShowPanel(panel, false) : UIPanelManager::ShowPanel(panel);
}

// --- Death and revival

void UIGame::Update() {
    if (reviveCountTimeText->Owner()->IsActiveSelf())
        reviveCountTimeText->text = Utils::FormatTerm("复活时间剩余秒", SecondsLeft(gameOver));
    if (!newReviveGroup->Owner()->IsActiveSelf()) return;
    const std::string before = std::exchange(newReviveTime->text, std::to_string(SecondsLeft(ownRevival)));
    if (newReviveTime->text != before) Animate::Pop(*newReviveTime.Object(), 0.3f);
}

void UIGame::OnLocalCharacterDead() {
    const ProcessManager* process = ProcessManager::Instance();
    showReviveNotificationBtn->SetActive(ReplayRecord::replayMode != ReplayMode::LOAD_REPLAY && process &&
                                         process->IsDelayGameOverTime() && !SceneName::IsDreamDramaMap());
}

void UIGame::OnLocalCharacterReborn() {
    newReviveGroup->SetActive(false);
    showReviveNotificationBtn->SetActive(false);
    UIPanelManager::HidePanel("ReviveNotification");
}

void UIGame::OnReviveCount(int seconds) {
    gameOver = LockvaneManager::Time() + seconds;
    reviveCountTimeText->SetActive(true);
}

void UIGame::OnCloseReviveCount() { reviveCountTimeText->SetActive(false); }

void UIGame::OnNewReviveTimeCountDown(int seconds, PropertyHolder* holder) {
    if (!holder->isLocalPlayer()) return;
    ownRevival = LockvaneManager::Time() + seconds;
    newReviveGroup->SetActive(true);
}

}  // namespace vobrk
