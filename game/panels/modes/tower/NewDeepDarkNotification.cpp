#include "game/panels/modes/tower/NewDeepDarkNotification.h"

#include "game/account/UserDataManager.h"
#include "game/account/runs/DeepDarkSave.h"
#include "game/app/PlayerPrefsManager.h"
#include "game/config/RankedPlaces.h"
#include "game/config/tables/Modes.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/messages/RankMessages.h"
#include "game/protocol/messages/TowerMessages.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

static const auto registered = PanelClass<NewDeepDarkNotification>().Sample(true);

bool WasDeepDarkLeft() {
    const auto scene = PlayerPrefsManager::GetPlayerPrefs<std::string>(
        PlayerPrefsKey::LastSpecialJoinRoomName, "", QuillonNetwork::player().UserId);
    return scene.find(SceneName::Scene_DeepDark) != scene.npos;
}

int FloorOfDeepDarkSave() {
    return std::max(PlayerPrefsManager::GetPlayerPrefs<int>(PlayerPrefsKey::DeepDarkGameLevel, 0,
                                                            QuillonNetwork::player().UserId) -
                        1,
                    0);
}

NewDeepDarkNotification::NewDeepDarkNotification()
    : TowerPages({.type = GameType::DeepDark,
                  .unlockItem = UnlockItem::EndlessMap,
                  .firstScene = "DeepDark_Town001",
                  .introduction = "DeepDarkIntroduce",
                  .rewardPanel = "NewDeepDarkRewardNotification",
                  .taken = "BoxGetSuccess",
                  .closed = "RankClosed",
                  .isGatheringRoom = &SceneName::IsRoom}) {}

void NewDeepDarkNotification::Awake() {
    TowerPages::Awake();
    myBestRecordTitleText->SetActive(false);
    HearBoxes<S2C_DeepDarkLeveTreasure, S2C_DeepDarOpenTreasure>();
    OnReply<S2C_RankEndless>([this](const S2C_RankEndless& reply) {
        ShowRanking(TowerRanking::Of(reply), reply.endTime,
                    UIUtils::FastGetBaseTxLocalizeConfigLocalize("DeepDarkRanking", 0));
    });
    SetStartBtn();
}

void NewDeepDarkNotification::ShowWithParams(bool canEnter) {
    Show();
    startBtn->SetActive(canEnter);
    SetStartBtn();
}

void NewDeepDarkNotification::SetStartBtn() {
    const bool wasLeft = WasDeepDarkLeft() && deepDarkSave->exists();
    startBtn->text = Utils::GetTranslationSafely(wasLeft ? "载入存档" : "开始战斗");
    myBestRecordText->SetActive(wasLeft);
    myBestRecordText->text =
        wasLeft ? Utils::FormatTerm("挑战进行中，当前：<color=#F7C323>{0}层</color>", FloorOfDeepDarkSave())
                : "";
    startBtn->SetClick([this, wasLeft] {
        if (!wasLeft) return Enter();
        UIPanelManager::ShowPanel("NewDeepDarkLoadNotification", FloorOfDeepDarkSave(),
                                  PlayerPrefsManager::GetPlayerPrefs<std::string>(
                                      PlayerPrefsKey::DeepDarkGameTime, "", QuillonNetwork::player().UserId));
    });
}

void NewDeepDarkNotification::UpdateByReconnect() {
    TowerPages::UpdateByReconnect();
    SetStartBtn();
}

void NewDeepDarkNotification::ShowPage(int page) {
    TowerPages::ShowPage(page);
    if (page != 0) AskRanking();
}

TowerPages::Period NewDeepDarkNotification::ReadPeriod() const {
    return PeriodOf(NewDeepDarkConfig::Instance->TryGet(UserDataManager::Instance()->darkNumOfPeriods),
                    &NewDeepDarkConfigRow::DeepDarkLevel);
}

void NewDeepDarkNotification::AskRanking() {
    C2S_RankEndless request;
    request.rank = RankedPlaces::deepDark;
    Send(request);
}

void NewDeepDarkNotification::AskBoxes() { Send(C2S_DeepDarkLeveTreasure()); }

void NewDeepDarkNotification::OpenBox(int box) {
    C2S_DeepDarkOpenTreasure request;
    request.levelOpenTreasure = box;
    claim.Ask<S2C_DeepDarOpenTreasure>(request);
}

}  // namespace vobrk
