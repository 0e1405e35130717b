#include "game/session/developer/EditorRoomNotification.h"

#include <algorithm>
#include <climits>
#include <random>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Protocol16.h"
#include "game/account/PlayerNewCardPackageData.h"
#include "game/account/runs/AIRandomManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Difficulty.h"
#include "game/config/tables/Settings.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/RoomFields.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

namespace {

const PanelClass<EditorRoomNotification> registered;

using Strings = std::vector<std::string>;
constexpr int firstHolder = RoomCustomDataManager::AIStartIndex;

bool IsTaken(int holder) { return Run().playerNameDic.contains(holder); }

Strings CardPackages() {
    Strings ids;
    for (const CardPackageConfig::Row& row : CardPackageConfig::Instance->rowList()) ids.push_back(row.ID);
    return ids;
}

// Every card of the collection, and each of its higher levels.
Strings NewCards() {
    Strings cards;
    for (const NewCardPackageConfig::Row& row : NewCardPackageConfig::Instance->rowList()) {
        cards.push_back(row.ID);
        for (int level = 1; level <= row.Level; level++) cards.push_back(row.ID + std::to_string(level));
    }
    return cards;
}

std::vector<int> FactorsOf(int type) {
    std::vector<int> ids;
    for (const FactorConfig::Row& row : FactorConfig::Instance->rowList()) {
        if (row.Type == type) ids.push_back(row.ID);
    }
    return ids;
}

std::vector<int> Chosen(const std::vector<int>& all, const std::vector<int>& positions) {
    std::vector<int> chosen;
    for (int position : positions) chosen.push_back(all.at(position));
    return chosen;
}

void HideChoice() {
    UINotificationUtil::HideNotification(UINotificationUtil::BaseSelectListNotificationPath);
}

void Ask(const Strings& offered, std::vector<int>& chosen, std::function<void()> onConfirm) {
    auto confirm = [&chosen, onConfirm = std::move(onConfirm)](const std::vector<int>& positions) {
        chosen = positions;
        onConfirm();
        HideChoice();
    };
    UINotificationUtil::ShowBaseSelectArrayNotification(offered, chosen, INT_MIN, confirm, confirm,
                                                        [](auto&) { HideChoice(); });
}

template <class T>
T Random(T min, T max) {
    static std::mt19937 generator{std::random_device{}()};
    if constexpr (std::is_integral_v<T>)
        return std::uniform_int_distribution(min, max - 1)(generator);
    else
        return std::uniform_real_distribution(min, max)(generator);
}

}  // namespace

void EditorRoomNotification::Awake() {
    BaseUIPanel::Awake();
    AddListener(EventName::TutorialMenuEvent::OnPlayerDisconnect,
                On(this, &EditorRoomNotification::UpdateView));
    aiList = Split(AssetPackage::Default().Load<TextAsset>("^^AIList.txt")->text, '|');
    for (int i = 0; i < AISelect.Count(); i++) {
        MyDropdown& tree = *AISelect[i].Dropdown;
        for (const std::string& name : aiList) tree.options.push_back({name, nullptr});
        tree.onValueChanged.Add(Listener<int>([this, i](int chosen) {
            RoomProperties properties;
            properties.Set(&RoomState::playerAIBehaviourTreeDic, firstHolder + i, aiList.at(chosen));
            properties.Publish();
        }));
    }
    addAIBtn->AddClick([this] { OnAddAIBtnClick(); });
    lightFactorEditorBtn->AddClick([this] { ChooseFactors(0, lightFactorSelectList); });
    darkFactorEditorBtn->AddClick([this] { ChooseFactors(1, darkFactorSelectList); });
    lightFactorBtn->AddClick([] { UIPanelManager::ShowPanel("FactorNotification", true); });
    BindCardPackages();
}

void EditorRoomNotification::OnShow() {
    BaseUIPanel::OnShow();
    UpdateView();
}

void EditorRoomNotification::OnHide() { HideChoice(); }

void EditorRoomNotification::UpdateView() {
    const bool isMaster = QuillonNetwork::isMasterClient();
    for (Widget* widget : std::initializer_list<Widget*>{
             &*useBaseSettingCardPackageToggle, &*useBaseSettingCardPackageRandomToggle,
             &*useBaseSettingRandomCardPackageNumToggle, &*lightFactorEditorBtn, &*darkFactorEditorBtn}) {
        widget->SetActive(isMaster);
    }
    chooseBaseCardPackageBtn->SetActive(isMaster && useBaseSettingCardPackageToggle->IsOn());
    cardTypeRandomTypeDropdown->SetActive(isMaster && useBaseSettingCardPackageRandomToggle->IsOn());
    randomCardPackageNumDropdown->SetActive(isMaster && useBaseSettingRandomCardPackageNumToggle->IsOn());
    addAIBtn->SetActive(isMaster && !IsTaken(firstHolder + AISelect.Count() - 1));
    for (int i = 0; i < AISelect.Count(); i++) {
        const int holder = firstHolder + i;
        AISelect[i].SetActive(isMaster && IsTaken(holder));
        auto tree = std::ranges::find(aiList, RoomState::Of(Run().playerAIBehaviourTreeDic, holder));
        if (tree != aiList.end())
            AISelect[i].Dropdown->SetValueWithoutNotify(static_cast<int>(tree - aiList.begin()));
    }
}

// --- Cards

void EditorRoomNotification::BindCardPackages() {
    chooseRandomCardPackageBtn->AddClick([this] {
        Ask(CardPackages(), randomSelectList, [this] { Run().SetPlayerRandomCardPackage(randomSelectList); });
    });
    chooseBaseCardPackageBtn->AddClick(
        [this] { Ask(CardPackages(), baseSelectList, [this] { SetBaseCardPackage(true); }); });
    useBaseSettingCardPackageToggle->onValueChanged.Add(Listener<bool>([this](bool isOn) {
        chooseBaseCardPackageBtn->SetActive(isOn);
        if (!isOn) baseSelectList.clear();
        SetBaseCardPackage(isOn);
    }));
    auto bind = [this](Toggle& toggle, MyDropdown& dropdown, EditorCustomSetting setting, int offset) {
        toggle.onValueChanged.Add(Listener<bool>([this, &dropdown, setting, offset](bool isOn) {
            dropdown.SetActive(isOn);
            if (!isOn) dropdown.SetValueWithoutNotify(0);
            SetNumber(setting, dropdown, isOn, offset);
        }));
        dropdown.onValueChanged.Add(Listener<int>(
            [this, &dropdown, setting, offset](int) { SetNumber(setting, dropdown, true, offset); }));
    };
    bind(*useBaseSettingCardPackageRandomToggle, *cardTypeRandomTypeDropdown,
         EditorCustomSetting::CustomCardPackageRandomType, -1);
    bind(*useBaseSettingRandomCardPackageNumToggle, *randomCardPackageNumDropdown,
         EditorCustomSetting::CustomRandomCardPackageNum, 0);
    chooseNewCardPackageBtn->AddClick([this] { ChooseNewCardPackage(); });
}

void EditorRoomNotification::SetBaseCardPackage(bool isOn) {
    StreamBuffer bytes;
    if (isOn) {
        Protocol16::SerializeInteger(bytes, static_cast<int32_t>(baseSelectList.size()));
        for (int position : baseSelectList) Protocol16::SerializeInteger(bytes, position);
    }
    Run().SetEditorCustomSetting(EditorCustomSetting::CustomBaseCardPackage, bytes.ToArray());
}

void EditorRoomNotification::SetNumber(EditorCustomSetting setting, MyDropdown& dropdown, bool isOn,
                                       int offset) {
    StreamBuffer bytes;
    if (isOn) Protocol16::SerializeInteger(bytes, dropdown.Value() + offset);
    Run().SetEditorCustomSetting(setting, bytes.ToArray());
}

void EditorRoomNotification::ChooseNewCardPackage() {
    const Strings cards = NewCards();
    const int most = PlayerNewCardPackageData::MaxPageCardNum();
    auto confirm = [this, cards](const Choice& positions) {
        newCardPackageSelectList = positions;
        std::vector<int> deck;
        for (int position : positions) {
            const int card = CardConfig::Instance->TryGetListIndex(cards.at(position));
            if (card >= 0) deck.push_back(card);
        }
        Run().SetPlayerNewCardPackage(deck);
        HideChoice();
    };
    auto warn = [wanted = std::min(most, static_cast<int>(cards.size()))](const Choice&) {
        UINotificationUtil::ShowWarningNotification(Utils::GetTranslationSafely("警告"),
                                                    Utils::FormatTerm("必须选择{0}张卡牌", wanted));
    };
    UINotificationUtil::ShowBaseSelectArrayNotification(cards, newCardPackageSelectList, most, confirm, warn,
                                                        [](auto&) { HideChoice(); });
}

// --- Factors

void EditorRoomNotification::ChooseFactors(int type, Choice& chosen) {
    Strings ids;
    for (int id : FactorsOf(type)) ids.push_back(std::to_string(id));
    auto confirm = [&chosen](const Choice& positions) {
        chosen = positions;
        HideChoice();
    };
    UINotificationUtil::ShowBaseSelectArrayNotification(
        ids, chosen, BaseSettingConfig::Instance->Get("FactorMaxNum")->Value1, confirm, confirm,
        [](auto&) { HideChoice(); });
}

std::vector<int> EditorRoomNotification::GetLightFactor() const {
    return Chosen(FactorsOf(0), lightFactorSelectList);
}
std::vector<int> EditorRoomNotification::GetDarkFactor() const {
    return Chosen(FactorsOf(1), darkFactorSelectList);
}

// --- Computer players

void EditorRoomNotification::OnAddAIBtnClick() {
    int holder = firstHolder;
    while (IsTaken(holder)) holder++;
    auto host = RoomState::Of(Run().playerRoleDataDic, OwnNumber());
    if (!QuillonNetwork::isMasterClient() || holder >= firstHolder + AISelect.Count() || !host)
        return UpdateView();
    RoomProperties player;
    auto set = [&](auto member, const auto& value) { player.Set(member, holder, value); };
    set(&RoomState::playerReviveTimeDic, 0);
    set(&RoomState::playerRoleDataDic,
        std::make_shared<const MyRoleData>(AIRandomManager::GetAIRoleData(*host, Random<int>)));
    set(&RoomState::playerDailyTaskDic, RoomState::Ints());
    set(&RoomState::playerAchievemenetTaskDic, RoomState::Ints());
    set(&RoomState::playerWearAchievementDic, "");
    set(&RoomState::playerWeaponDic, AIRandomManager::GetWeaponSerialize(Random<int>));
    set(&RoomState::playerNameDic, AIRandomManager::GetPlayerName(Random<float>));
    set(&RoomState::PlayerHeadFrameDic, AIRandomManager::GetPlayerHeadFrame());
    set(&RoomState::playerNewCardPackageDic, AIRandomManager::GetPlayerNewCardPackage({}));
    set(&RoomState::playerDataDic, CarriedData());
    set(&RoomState::playerConnectionStateDic, PlayerConnection::AI);
    set(&RoomState::playerAIBehaviourTreeDic, aiList.front());
    player.Publish();
    UpdateView();
}

}  // namespace vobrk
