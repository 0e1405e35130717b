#include "game/session/developer/UIEditorRoom.h"

#include <algorithm>
#include <set>

#include "engine/assets/AssetPackage.h"
#include "engine/base/BaseTypeTranslate.h"
#include "engine/platform/SettingsStore.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/config/tables/BigMaps.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Skins.h"
#include "game/config/tables/Weapons.h"
#include "game/core/Collections.h"
#include "game/core/EventName.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/session/developer/EditorRoomNotification.h"
#include "game/session/developer/UIMain.h"
#include "game/session/records/SaveRecordManager.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

namespace {

const PanelClass<UIEditorRoom> registered;

constexpr std::string_view lastRole = "EditorRoom_Role", lastScene = "EditorRoom_Scene";

using Strings = std::vector<std::string>;

const std::string& ChosenIn(const MyDropdown& dropdown) { return dropdown.text; }

// Raises no event. Chooses the first option if `chosen` isn't offered.
void Choose(MyDropdown& dropdown, const std::string& chosen) {
    auto place = std::ranges::find(dropdown.options, chosen, &MyDropdown::OptionData::text);
    const bool isThere = place != dropdown.options.end();
    dropdown.SetValueWithoutNotify(isThere ? static_cast<int>(place - dropdown.options.begin()) : 0);
}

void Offer(MyDropdown& dropdown, const Strings& texts, const std::string& chosen = {}) {
    dropdown.options.clear();
    for (const std::string& text : texts) dropdown.options.push_back({text, nullptr});
    Choose(dropdown, chosen);
}

// "0", and as many levels as the table has for this hero.
template <class Table>
Strings LevelsOf(const std::string& role) {
    Strings levels{"0"};
    while (Table::Instance->ContainsKey(role + std::to_string(levels.size())))
        levels.push_back(std::to_string(levels.size()));
    return levels;
}

Strings ScenesWith(std::string_view part) {
    const std::set<std::string_view> exincludeSet{SceneName::Scene_Driver, SceneName::Scene_Lobby,
                                                  SceneName::Scene_Login, SceneName::Scene_Main,
                                                  SceneName::Scene_Room};
    Strings names;
    for (const AssetInfo* scene : AssetPackage::Default().WithTag("Scene")) names.push_back(scene->address);
    for (const LongBigMapConfig::Row& row : LongBigMapConfig::Instance->rowList()) names.push_back(row.ID);
    auto lower = [](std::string_view text) {
        std::string result(text);
        for (char& letter : result) letter = static_cast<char>(std::tolower(static_cast<uint8_t>(letter)));
        return result;
    };
    std::erase_if(names, [&](const std::string& name) {
        return name.empty() || exincludeSet.contains(name) || lower(name).find(lower(part)) == name.npos;
    });
    return names;
}

// The levels that can be watched, in their order.
std::vector<int> RecordedLevels(const std::string& room) {
    constexpr std::string_view before = "Level", ending = ".data";
    std::vector<int> levels;
    for (const std::string& file : SaveRecordManager::GetRecordLevelArray(room)) {
        const size_t at = file.rfind(before);
        if (at == file.npos || !file.ends_with(ending)) continue;
        const size_t begin = at + before.size();
        levels.push_back(BaseTypeTranslate::ToInt(file.substr(begin, file.size() - ending.size() - begin)));
    }
    std::ranges::sort(levels);
    return levels;
}

void Publish(const MyRoleData& role) {
    const UserDataManager& user = *UserDataManager::Instance();
    std::vector<S2C_DailyTaskData> tasks = user.dailyTaskDataArray;
    for (const S2C_DailyTaskData& task : user.magicBoxManualData.manualTask) {
        if (std::ranges::find(tasks, task.taskId, &S2C_DailyTaskData::taskId) == tasks.end())
            tasks.push_back(task);
    }
    Run().SetPlyaerCharacter(role, tasks, user.achievementDataArray, user.curWearAchievementRow);
}

}  // namespace

void UIEditorRoom::Awake() {
    BaseUIPanel::Awake();
    using Event = EventName::TutorialMenuEvent;
    for (auto event : {Event::OnCreateRoom, Event::OnPlayerConnect, Event::OnPlayerDisconnect})
        AddListener(event, On(this, &UIEditorRoom::UpdateView));
    AddListener(Event::OnLeftRoom, Listener<>([this] {
                    Hide();
                    UIPanelManager::HidePanel("EditorRoomNotification", true);  // was that room's
                    UIPanelManager::ShowPanel<UIMain>();
                }));

    Offer(*sceneDropDown, ScenesWith(""), SettingsStore::Default().Get<std::string>(lastScene, "Test03"));
    Strings weapons{""};
    for (const WeaponConfig::Row& row : WeaponConfig::Instance->rowList()) weapons.push_back(row.WeaponName);
    for (MyDropdown* dropdown : {&*weaponDropDown, &*weapon2DropDown}) {
        Offer(*dropdown, weapons);
        dropdown->onValueChanged.Add(Listener<int>([this](int) { OnWeaponValueChanged(); }));
    }
    sceneNameInputField->onValueChanged.Add(Listener<std::string>([this](auto&) { RefreshSceneNameList(); }));
    characterDropDown->onValueChanged.Add(Listener<int>([this](int) { OnCharacterValueChange(); }));
    characterLevelDropDown->onValueChanged.Add(Listener<int>([this](int level) {
        ChangeRole(
            [](MyRoleData& role, int value) {
                role.roleLevel = value;
                role.myStrengthenIdList.clear();
            },
            level);
    }));
    characterSkinDropDown->onValueChanged.Add(Listener<int>(
        [this](int skin) { ChangeRole([](MyRoleData& role, int value) { role.curSkin = value; }, skin); }));

    talentBtn->AddClick([this] { OnTalentBtnClick(); });

    recordToggle->onValueChanged.Add(Listener<bool>([this](bool isOn) {
        if (isOn) replayToggle->SetIsOn(false);
    }));
    replayToggle->onValueChanged.Add(On(this, &UIEditorRoom::OnReplayToggleValueChanged));
    replayDropdown->onValueChanged.Add(Listener<int>([this](int) { OnReplayDropdownValueChanged(); }));
    replaySelectObj->SetActive(false);
    moreSettingBtn->AddClick([] { UIPanelManager::ShowPanel<EditorRoomNotification>(); });
    enterGameBtn->AddClick([this] { OnEnterGameBtnClick(); });
    backBtn->AddClick([this] {
        replayToggle->SetIsOn(false);
        TutorialMenuMgr::Instance()->LeaveRoom("");
    });
}

void UIEditorRoom::OnShow() {
    BaseUIPanel::OnShow();
    UpdateView();
    Run().SetPlayerName(UserDataManager::Instance()->astrolabeLevel);
    Run().SetEditorCustomSetting(EditorCustomSetting::NewCardPackge, {1});
    recordToggle->SetIsOn(true);
    Choose(*characterDropDown, SettingsStore::Default().Get<std::string>(lastRole, "BloodMage"));
    OnCharacterValueChange();
    // The weapons were chosen for the last room, and are still shown.
    if (weaponDropDown->Value() > 0 || weapon2DropDown->Value() > 0) OnWeaponValueChanged();
}

void UIEditorRoom::UpdateView() {
    const bool isMaster = QuillonNetwork::isMasterClient();
    enterGameBtn->SetActive(isMaster);
    sceneDropDown->SetActive(isMaster);
    replayToggle->SetActive(isMaster);
    if (!isMaster) replayToggle->SetIsOn(false);
    Strings names;
    for (QuillonPlayer* player : QuillonNetwork::playerList()) names.push_back(player->NickName());
    playerNumText->text = Utils::FormatTerm("玩家列表：{0}\n{1}", names.size(), Join(names, "\n"));
}

void UIEditorRoom::RefreshSceneNameList() { Offer(*sceneDropDown, ScenesWith(sceneNameInputField->text)); }

// --- What the player brings

void UIEditorRoom::OnCharacterValueChange() {
    MyRoleData role;
    role.role = ChosenIn(*characterDropDown);
    SettingsStore::Default().Set<std::string>(lastRole, role.role);
    Offer(*characterLevelDropDown, LevelsOf<PropertyConfig>(role.role));
    Offer(*characterSkinDropDown, LevelsOf<SkinConfig>(role.role));
    role.talentLevel = role.normalTalentLevel = 1000;
    Publish(role);
}

void UIEditorRoom::ChangeRole(void (*change)(MyRoleData& role, int value), int value) {
    auto known = RoomState::Of(Run().playerRoleDataDic, QuillonNetwork::player().ID());
    if (!known) return;
    MyRoleData role = *known;
    change(role, value);
    Publish(role);
}

void UIEditorRoom::OnTalentBtnClick() {
    auto known = RoomState::Of(Run().playerRoleDataDic, QuillonNetwork::player().ID());
    if (!known) return Toast("该角色没有天赋");
    auto role = std::make_shared<MyRoleData>(*known);
    UINotificationUtil::ShowNewCharacterNotification(role, true, 1, [this, role] {
        characterLevelDropDown->SetValueWithoutNotify(role->roleLevel);
        characterSkinDropDown->SetValueWithoutNotify(role->curSkin);
        Publish(*role);
    });
}

void UIEditorRoom::OnWeaponValueChanged() {
    auto one = [](const MyDropdown& dropdown) {
        return (dropdown.Value() == 0 ? "1" : ChosenIn(dropdown)) + "^";
    };
    const bool isNone = weaponDropDown->Value() == 0 && weapon2DropDown->Value() == 0;
    Run().SetPlayerWeapon(isNone ? "" : one(*weaponDropDown) + "$" + one(*weapon2DropDown));
}

// --- Recorded runs

void UIEditorRoom::OnReplayToggleValueChanged(bool isOn) {
    replaySelectObj->SetActive(isOn);
    if (!isOn) return ReplayRecord::ClearRecordFlag();  // the question from where on may have been cancelled
    recordToggle->SetIsOn(false);
    Offer(*replayDropdown, SaveRecordManager::GetRecordArray());
    OnReplayDropdownValueChanged();
}

void UIEditorRoom::OnReplayDropdownValueChanged() {
    Strings levels;
    if (!replayDropdown->options.empty()) {
        for (int level : RecordedLevels(ChosenIn(*replayDropdown))) levels.push_back(std::to_string(level));
    }
    Offer(*replayLevelDropDown, levels);
}

bool UIEditorRoom::SetReplay() {
    if (replayLevelDropDown->options.empty()) return false;
    ReplayRecord::replayMode = ReplayMode::LOAD_REPLAY;
    ReplayRecord::ReplayPath = SaveRecordManager::GetRecordPath(ChosenIn(*replayDropdown));
    ReplayRecord::IsDeepLoadRecord = loadRecordModeToggle->IsOn();
    ReplayRecord::IsSaveRecord = false;
    ReplayRecord::ReplayLevel = BaseTypeTranslate::ToInt(ChosenIn(*replayLevelDropDown));
    return true;
}

void UIEditorRoom::OnEnterGameBtnClick() {
    const std::string scene = ChosenIn(*sceneDropDown);
    if (scene.empty()) return;
    if (!replayToggle->IsOn()) {
        ReplayRecord::replayMode = ReplayMode::NO_REPLAY;
        ReplayRecord::IsSaveRecord = recordToggle->IsOn();
        ReplayRecord::ReplayLevel = 1;
    } else if (!SetReplay()) {
        return;
    }
    if (auto* more = UIPanelManager::GetPanel<EditorRoomNotification>()) {
        Run().SetLightFactor(more->GetLightFactor());
        Run().SetDarkFactor(more->GetDarkFactor());
    }
    SettingsStore::Default().Set<std::string>(lastScene, scene);
    SettingsStore::Default().Save();
    TutorialMenuMgr::Instance()->EnterGame(scene);
}

}  // namespace vobrk
