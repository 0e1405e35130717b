#include "game/account/LostAnswer.h"

#include <map>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Kept.h"
#include "engine/platform/SettingsStore.h"
#include "game/account/ForgedWeapons.h"
#include "game/account/UserDataManager.h"
#include "game/account/answers/Rank.h"
#include "game/account/money/Money.h"
#include "game/account/money/Rewards.h"
#include "game/config/GoodsType.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/Weapons.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/SceneName.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/ui/Toast.h"

namespace vobrk {

namespace {

using Holdings = std::map<std::pair<int, std::string>, int>;  // by type and config

constexpr int forged = -1;  // as a type: weapons and potions for the next run

void AddLooks(const UserDataManager& user, Holdings& owned) {
    const std::pair<GoodsType, const BaseProtocol::Strings*> lists[] = {
        {GoodsType::ShipEffect, &user.ShipEffectArray},     {GoodsType::BirthEffect, &user.OutEffectArray},
        {GoodsType::TrailEffect, &user.TrailEffectArray},   {GoodsType::Head, &user.playerHeadArray},
        {GoodsType::HeadFrame, &user.playerHeadFrameArray}, {GoodsType::Emoji, &user.playerEmojiArray},
        {GoodsType::Title, &user.playerTitleArray},
    };
    for (auto [type, looks] : lists)
        for (const auto& look : *looks) owned[{static_cast<int>(type), look}] = 1;
}

void AddHeroes(const UserDataManager& user, Holdings& owned) {
    for (const MyRoleData& role : user.roleDataArray) {
        if (role.roleLevel >= 0) owned[{static_cast<int>(GoodsType::Character), role.role}] = 1;
        for (int skin : role.skinArray)
            if (skin > 0) owned[{static_cast<int>(GoodsType::Skin), Text("{0}{1}", role.role, skin)}] = 1;
    }
    for (const MyPetData& pet : user.petDataArray)
        if (pet.petlevel > 0) owned[{static_cast<int>(GoodsType::Pet), pet.petid}] = 1;
}

Holdings Owned() {
    const UserDataManager& user = *UserDataManager::Instance();
    Holdings owned;
    AddLooks(user, owned);
    AddHeroes(user, owned);
    for (const std::string& weapon : ForgedWeapons::Names()) owned[{forged, weapon}]++;
    for (const std::string& potion : user.forgingBottleList) owned[{forged, potion}]++;
    for (int money = 0; money <= static_cast<int>(MoneyType::Crystal); money++)
        owned[{money, ""}] = Utils::GetMoneyNum(money);
    for (auto [material, num] : user.materialDic) owned[{material, ""}] = num;
    for (const std::string& card : user.newCardPackageData.allPlayerHaveCardList)
        owned[{static_cast<int>(GoodsType::Card), card}] = 1;
    for (auto& [id, relic] : user.relicsDataDic) {
        if (relic.complete) owned[{static_cast<int>(GoodsType::Relic), id}] = 1;
    }
    return owned;
}

// Stored instead of the holdings while there is no connection: the next login then notes them. Whatever the
// account gets before that, here or on another device, isn't among the run's rewards.
constexpr const char* sinceLogin = "login";

std::string SettingKey() { return "LostAnswer" + QuillonNetwork::player().UserId; }

std::string Noted() { return SettingsStore::Default().Get<std::string>(SettingKey(), ""); }
void Store(const std::string& text) {
    SettingsStore::Default().Set<std::string>(SettingKey(), text);
    SettingsStore::Default().Save();
}

// The listener for the awaited answer; none once the connection is lost.
Kept<const Answers::Hearer*> awaited{Lifetime::Login};

void HearLostLine() {
    if (Noted() == sinceLogin) LostAnswer::Expect();
    const bool isGathering = SceneName::IsRoomScene();
    if (isGathering || User().disconnectInLobby) *awaited = nullptr;
    if (isGathering) LostAnswer::Tell();  // later, in the town, this would include all that the run brings
}

const Answers::Hearer lostLine{[] {
    EventDispatcher::Instance().AddListener(EventName::UserDataEvent::OnS2CLogin, Listener<>(&HearLostLine));
}};

void TellForged(const std::string& id) {
    if (const auto* weapon = WeaponConfig::Instance->TryGet(id))
        return Toast("已装备武器【{0}】", weapon->Translate(weapon->Name_TxLocalize));
    if (const auto* potion = BottleConfig::Instance->TryGet(id))
        Toast("已使用药水【{0}】", potion->Translate(potion->Name_TxLocalize));
}

}  // namespace

// The rank, then the holdings: "3|40,,12|7,Fire_FlameFusionCard,1".
void LostAnswer::Expect() {
    std::string text = std::to_string(UserDataManager::Instance()->hunterLevel);
    for (auto& [good, num] : Owned()) text += Text("|{0},{1},{2}", good.first, good.second, num);
    Store(text);
    *awaited = nullptr;
}

void LostAnswer::ExpectFrom(const Answers::Hearer& answer) {
    Expect();
    *awaited = &answer;
}

void LostAnswer::CameFrom(const Answers::Hearer& answer) {
    if (*awaited == &answer) Came();
}

void LostAnswer::ExpectMore() {
    const bool isKnown = UserDataManager::Instance()->hunterLevel > 0;
    if (isKnown && Noted().empty()) QuillonNetwork::CustomIsConnected() ? Expect() : Store(sinceLogin);
}

void LostAnswer::Came() {
    if (!Noted().empty()) Store("");
}

void LostAnswer::Tell() {
    const auto noted = Split(Noted(), '|');
    Came();
    if (noted.size() < 2) return;
    Holdings gained = Owned();
    for (size_t i = 1; i < noted.size(); i++) {
        const auto fields = Split(noted[i], ',');
        if (fields.size() == 3)
            gained[{BaseTypeTranslate::ToInt(fields[0]), fields[1]}] -= BaseTypeTranslate::ToInt(fields[2]);
    }
    std::erase_if(gained, [](auto& good) { return good.second <= 0; });
    std::vector<int> types, nums;
    BaseProtocol::Strings configs;
    for (auto& [good, num] : gained) {
        if (good.first == forged) {
            TellForged(good.second);
            continue;
        }
        types.push_back(good.first);
        configs.push_back(good.second);
        nums.push_back(num);
    }
    UIUtils::ShowGoods(types, configs, nums);
    S2C_LevelUpHunter promotion;
    promotion.rtCode = ApiMessage::Success;
    promotion.curHunterLevel = UserDataManager::Instance()->hunterLevel;
    if (promotion.curHunterLevel > BaseTypeTranslate::ToInt(noted[0])) Answers::ShowRank(promotion);
}

}  // namespace vobrk
