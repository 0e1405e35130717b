#include "game/session/developer/UIMain.h"

#include <ctime>
#include "engine/base/EnumName.h"

#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/config/HubPages.h"
#include "game/config/Modes.h"
#include "game/config/tables/Settings.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/session/developer/UIEditorRoom.h"
#include "game/session/records/SaveRecordManager.h"
#include "game/session/run/SingleRecord.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/Confirm.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

namespace {

const PanelClass<UIMain> registered;

// What the dropdown offers.
std::vector<GameType::Mode> Modes() {
    std::vector<GameType::Mode> modes{{}};
    for (const ModeInfo& mode : modeInfos) {
        if (mode.type != GameType::NewTw) modes.push_back(mode.type);  // it has no rooms
    }
    return modes;
}

Kept<bool> hasOfferedWayBack{Lifetime::Process};

template <class... Args>
void LeadTo(const char* panel, Button& button, Args... args) {
    button.AddClick([=] { UIPanelManager::ShowPanel(panel, args...); });
}

}  // namespace

void UIMain::Awake() {
    BaseUIPanel::Awake();
    using Event = EventName::TutorialMenuEvent;
    AddListener(Event::OnJoinedRoom, Listener<>([this] {
                    Hide();
                    UIPanelManager::ShowPanel<UIEditorRoom>();
                }));
    AddListener(Event::OnReconnectRoomMsgBack,
                Listener<bool>([this](bool isIn) { reconnectRoomBtn->SetActive(isIn); }));
    reconnectRoomBtn->SetActive(false);
    reconnectRoomBtn->AddClick([] { TutorialMenuMgr::Instance()->ReconnectRoom(); });
    createRoomBtn->AddClick([this] { OnCreateRoomBtnClick(); });
    clearAllReplayBtn->AddClick(&SaveRecordManager::ClearAllReplay);
    loadSingleRecrodBtn->SetActive(SingleRecord::HaveRecord());
    loadSingleRecrodBtn->AddClick([] {
        if (SingleRecord::LoadRoomDataAndSet()) RoomCustomDataManager::Instance()->SetSceneSingleRecord();
    });
    disconnectBtn->AddClick([] { TutorialMenuMgr::Disconnect(); });
    BindShortcuts();
    gameTypeDropdown->options.clear();
    for (GameType::Mode mode : Modes())
        gameTypeDropdown->options.push_back(
            {mode ? std::string(EnumName(mode)) : Utils::GetTranslationSafely("自动"), nullptr});
    gameTypeDropdown->SetValueWithoutNotify(0);
    if (!std::exchange(*hasOfferedWayBack, true)) TutorialMenuMgr::Instance()->Init();
}

void UIMain::BindShortcuts() {
    consoleBtn->AddClick([] { UINotificationUtil::ShowConsoleNotification(); });
    characterBtn->AddClick([] {
        auto role = std::make_shared<MyRoleData>(UserDataManager::Instance()->roleDataArray.at(0));
        UINotificationUtil::ShowNewCharacterNotification(role, false, -1, {});
    });
    LeadTo("NewCardPackageNotification", *newCardPackageBtn);
    LeadTo("NewStoreNotification", *showShopBtn, "BaseCardShop");
    LeadTo("SummonCardNotification", *showcardpool);
    LeadTo("FactorBackpackNotification", *showfactorbackpack, 0);
    LeadTo("NewWarTokenNotification", *showzhanlin);
    LeadTo("NewPetsNotification", *showPetBtn);
    showWeeklyActivityBtn->AddClick([this] {
        Send(C2S_RecommendGift());
        C2S_FundGift fund;
        fund.fundID = BaseSettingConfig::Instance->Get("EchoDreamFundID")->Value1;
        Send(fund);
        After(0.2,
              [] { UIPanelManager::ShowPanel("HuntingActivityNotification", HubPages::WeeklyGames, 0); });
    });
}

void UIMain::OnShow() {
    BaseUIPanel::OnShow();
    const std::time_t now = std::time(nullptr);
    char name[32];
    std::strftime(name, sizeof name, "A%d~%H.%M.%S", std::localtime(&now));
    roomInputField->SetText(name);
}

void UIMain::OnCreateRoomBtnClick() {
    const std::string room = roomInputField->text;
    if (room.empty()) return Toast("房间名不能为空");
    if (!SaveRecordManager::ExistsRecord(room)) return JoinOrCreateRoom();
    Confirm(Utils::GetTranslationSafely("是否删除存档") + room, [this, room] {
        SaveRecordManager::DeleteRecord(room);
        JoinOrCreateRoom();
    });
}

void UIMain::JoinOrCreateRoom() {
    TutorialMenuMgr::Instance()->JoinOrCreateRoomInMainScene(roomInputField->text,
                                                             Modes().at(gameTypeDropdown->Value()), 0, "");
}

// Opens it with the scene.
class MainMenu : public Component {
protected:
    void Start() override { UIPanelManager::ShowPanel<UIMain>(); }
};

namespace {
const Kinds<Component>::Of<MainMenu> opener;
}

}  // namespace vobrk
