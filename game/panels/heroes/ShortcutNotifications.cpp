#include "game/panels/heroes/ShortcutNotifications.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Talents.h"
#include "game/core/TextUtils.h"
#include "game/panels/cards/Decks.h"
#include "game/panels/heroes/Presets.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"
#include "game/ui/dialogs/UINotificationUtil.h"
#include "game/ui/goods/HeadIconUtil.h"

namespace vobrk {

namespace {

const PanelClass<NewShortcutApplicationNotification> presets;
const auto preset = PanelClass<NewShortcutApplicationInfoNotification>().Sample(0);

std::string NameOf(const std::string& hero) {
    const int number = Heroes::characterNameIndexDic.at(hero) + 1;
    return UIUtils::FastGetBaseTxLocalizeConfigLocalize("RoleName" + std::to_string(number), 0);
}

std::string Shortened(const std::string& name) {
    const bool isLatin = std::ranges::none_of(name, [](char byte) { return byte < 0; });
    const int longest = isLatin ? 10 : 5;  // five Chinese characters are as wide as ten letters
    return Utf16Length(name) <= longest ? name : std::string(Utf16Prefix(name, longest)) + "...";
}

// The type that most of the deck's cards have. If several are equal, the first.
const NewCardTypeConfigRow* SchoolOf(const NewCardPageData& deck) {
    std::vector<std::pair<int, int>> counts;  // by type
    for (const std::string& id : deck.newCardPackageConfig) {
        const auto* card = NewCardPackageConfig::Instance->TryGet(id);
        if (!card) continue;
        auto count = std::ranges::find(counts, card->NewCardTypeConfig, &std::pair<int, int>::first);
        count == counts.end() ? void(counts.emplace_back(card->NewCardTypeConfig, 1)) : void(count->second++);
    }
    auto most = std::ranges::max_element(counts, {}, &std::pair<int, int>::second);
    return most == counts.end() ? nullptr : NewCardTypeConfig::Instance->TryGet(most->first);
}

}  // namespace

void PresetFace::Show(const PlayerData& data) {
    const MyRoleData& role = data.RoleData;
    HeadIconUtil::SetHeadIcon(*head, role.role, role.curSkin);
    rolename->text = NameOf(role.role);
    const auto& pages = role.myTalentPageDataList;
    const bool hasTalents = data.TalentPageIndex < std::ssize(pages);
    talentname->SetActive(hasTalents);
    talenticon->SetActive(hasTalents);
    if (hasTalents) {
        const TalentPageConfigRow& page = *pages[static_cast<size_t>(data.TalentPageIndex)]->row;
        talentname->text = page.Translate(page.Name_TxLocalize);
        talenticon->SetSprite(page.TalentSpritePath.at(1));
    }
    cardname->text = Shortened(Decks::TitleOf(data.MyCardData, data.cardPageIndex));
    const auto* school = SchoolOf(data.MyCardData);
    cardIcon->SetActive(school);
    if (school) cardIcon->SetSprite(school->Sprite);
    const auto* pet = data.MyPetdData.row;
    peticon->SetActive(pet);
    petname->SetActive(pet);
    if (!pet) return;
    peticon->SetSprite(pet->HeadPath);
    petname->text = pet->Translate(pet->Name_TxLocalize);
}

// --- The list

void NewShortcutApplicationNotification::Awake() {
    BaseUIPanel::Awake();
    OnReply<S2C_ShortcutUseData>([this](const S2C_ShortcutUseData& reply) {
        if (reply.rtCode != ApiMessage::Success) Toast("保存失败,请确认是否预设有误");
        UpdateView();
    });
}

void NewShortcutApplicationNotification::OnShow() {
    BaseUIPanel::OnShow();
    UpdateView();
}

void NewShortcutApplicationNotification::UpdateView() {
    std::vector<std::optional<S2C_ShortcutUseData>> kept(User().shortcutUseDataArrays.begin(),
                                                         User().shortcutUseDataArrays.end());
    kept.resize(std::min<size_t>(kept.size(), BaseSettingConfig::Instance->Get("FastEditNum")->Value1));
    item.Fill(kept, [&](Item& row, const std::optional<S2C_ShortcutUseData>& one, int index) {
        const std::optional<PlayerData> data = one ? Presets::Find(*one) : std::nullopt;
        row.number->text = std::to_string(index + 1);
        row.face->SetActive(data.has_value());
        row.noneText->SetActive(!data);
        row.usebtn->SetActive(data.has_value());
        if (data) row.face->Show(*data);
        row.editbtn->SetClick(
            [index] { UIPanelManager::ShowPanel("NewShortcutApplicationInfoNotification", index); });
        row.usebtn->SetClick([this, one] { OnClickUseBtn(*one); });
    });
}

void NewShortcutApplicationNotification::OnClickUseBtn(const S2C_ShortcutUseData& one) {
    const std::optional<PlayerData> data = Presets::Find(one);
    if (!data) return;
    if (data->MyCardData.newCardPackageConfig.empty()) return Toast("这套卡组还没有卡牌");  // or no longer has any
    Presets::Use(*data);
    if (Town::IsHere()) Hide();
}

// --- The editor

void NewShortcutApplicationInfoNotification::Awake() {
    BaseUIPanel::Awake();
    for (MyDropdown* list : {roleList.Get(), cardList.Get(), petList.Get()})
        list->onValueChanged.Add(Listener<int>([this](int) { ShowChosen(); }));
    saveBtn->SetClick([this] { OnClickSaveBtn(); });
}

void NewShortcutApplicationInfoNotification::ShowWithParams(int index) {
    curindex = index;
    number->text = std::to_string(index + 1);
    Offer();
    const auto& kept = User().shortcutUseDataArrays.at(static_cast<size_t>(index));
    int role = 0, pet = 0;
    if (kept) {
        // The list may no longer have its page, if the player has reset the talents there.
        const std::string hero = kept->roleName;
        auto same = std::ranges::find_if(
            roles, [&](const Role& one) { return one.name == hero && one.page == kept->tanlentPageindex; });
        if (same == roles.end()) same = std::ranges::find(roles, hero, &Role::name);
        role = static_cast<int>(same - roles.begin());
        pet = static_cast<int>(std::ranges::find(pets, std::string(kept->petName)) - pets.begin());
    }
    roleList->SetValueWithoutNotify(role < std::ssize(roles) ? role : 0);
    petList->SetValueWithoutNotify(pet < std::ssize(pets) ? pet : 0);
    cardList->SetValueWithoutNotify(
        kept && kept->cardPageindex < std::ssize(cardList->options) ? kept->cardPageindex : 0);
    ShowChosen();
    Show();
}

// Offers each owned hero with each page on which it has learned something, or with its first page if there is
// none.
void NewShortcutApplicationInfoNotification::Offer() {
    roles.clear();
    roleList->options.clear();
    for (const MyRoleData& role : User().roleDataArray) {
        if (role.roleLevel < 0) continue;
        const auto& pages = role.myTalentPageDataList;
        bool hasPage = false;
        for (int page = 0; page < std::min<int>(2, static_cast<int>(pages.size())); page++) {
            if (pages[static_cast<size_t>(page)]->GetTotalLevel() == 0) continue;
            const TalentPageConfigRow& row = *pages[static_cast<size_t>(page)]->row;
            roles.push_back({role.role, page});
            roleList->options.push_back({NameOf(role.role) + " · " + row.Translate(row.Name_TxLocalize), {}});
            hasPage = true;
        }
        if (hasPage) continue;
        roles.push_back({role.role, 0});
        roleList->options.push_back({NameOf(role.role), {}});
    }
    cardList->options.clear();
    for (int i = 0; const NewCardPageData& deck : User().newCardPackageData.newCardPageDataList)
        cardList->options.push_back({Decks::TitleOf(deck, i++), {}});
    pets = {""};
    petList->options = {{"—", {}}};
    for (const MyPetData& pet : User().petDataArray) {
        if (pet.petlevel < 1 || !pet.row) continue;
        pets.push_back(pet.petid);
        petList->options.push_back({pet.row->Translate(pet.row->Name_TxLocalize), {}});
    }
    for (MyDropdown* list : {roleList.Get(), cardList.Get(), petList.Get()}) list->RefreshShownValue();
}

S2C_ShortcutUseData NewShortcutApplicationInfoNotification::Chosen() const {
    const Role& role = roles.at(static_cast<size_t>(roleList->Value()));
    S2C_ShortcutUseData chosen;
    chosen.index = curindex;
    chosen.roleName = role.name;
    chosen.tanlentPageindex = role.page;
    chosen.cardPageindex = cardList->Value();
    chosen.petName = pets.at(static_cast<size_t>(petList->Value()));
    return chosen;
}

void NewShortcutApplicationInfoNotification::ShowChosen() {
    face->SetActive(!roles.empty());
    saveBtn->SetActive(!roles.empty());
    if (roles.empty()) return;
    if (const auto data = Presets::Find(Chosen())) face->Show(*data);
}

void NewShortcutApplicationInfoNotification::OnClickSaveBtn() {
    const S2C_ShortcutUseData chosen = Chosen();
    // Nobody can start a run with an empty deck.
    const auto& decks = User().newCardPackageData.newCardPageDataList;
    const auto deck = static_cast<size_t>(chosen.cardPageindex);
    if (deck >= decks.size() || decks[deck].newCardPackageConfig.empty()) return Toast("这套卡组还没有卡牌");
    C2S_ShortcutUseData request;
    request.index = chosen.index;
    request.tanlentPageindex = chosen.tanlentPageindex;
    request.cardPageindex = chosen.cardPageindex;
    request.roleName = chosen.roleName;
    request.petName = chosen.petName;
    Send(request);
    Hide();
}

}  // namespace vobrk
