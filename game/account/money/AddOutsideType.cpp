#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/account/money/Money.h"
#include "game/account/money/Rewards.h"
#include "game/config/GoodsType.h"
#include "game/config/tables/Materials.h"
#include "game/core/TextUtils.h"
#include "game/ui/goods/Goods.h"
#include "game/ui/marks/RedDotManager.h"

namespace vobrk {

namespace {

std::string NameOf(int type, const std::string& config) {
    auto goods = UIUtils::FindGoods(type, config);
    return goods ? goods->name : config;
}

// Cosmetics are kept as lists of their ids.
BaseProtocol::Strings* FindOwned(UserDataManager& user, int type) {
    switch (GoodsType{type}) {
        case GoodsType::ShipEffect:
            return &user.ShipEffectArray;
        case GoodsType::BirthEffect:
            return &user.OutEffectArray;
        case GoodsType::Head:
            return &user.playerHeadArray;
        case GoodsType::HeadFrame:
            return &user.playerHeadFrameArray;
        case GoodsType::TrailEffect:
            return &user.TrailEffectArray;
        case GoodsType::Emoji:
            return &user.playerEmojiArray;
        case GoodsType::Title:
            return &user.playerTitleArray;
        default:
            return nullptr;
    }
}

void AddOwned(BaseProtocol::Strings& owned, int type, const std::string& config) {
    if (std::ranges::count(owned, config) == 0) return owned.push_back(config);
    Log::Error("已经存在特效:{0}", NameOf(type, config));
}

void AddSkin(UserDataManager& user, const std::string& config) {
    std::string character;
    int skin;
    Utils::GetBaseStrAndLevel(config, character, skin);
    for (MyRoleData& role : user.roleDataArray) {
        if (role.role != character) continue;
        role.skinArray.push_back(skin);
        std::ranges::sort(role.skinArray);
    }
}

void AddPet(UserDataManager& user, const std::string& config) {
    auto pet = std::ranges::find(user.petDataArray, config, &MyPetData::petid);
    if (pet == user.petDataArray.end()) return;
    if (pet->petlevel >= 1)
        return Log::Error("已经存在守护兽:{0}", NameOf(static_cast<int>(GoodsType::Pet), config));
    pet->petlevel = pet->petstarlevel = 1;
    pet->petgemarray = {0, -1, -1, -1, -1};
}

void AddMaterial(UserDataManager& user, int type, int num) {
    auto* row = MaterialConfig::Instance->TryGet(type);
    if (!row) return Log::Error("没有{0}货币类型判断", type);
    bool isUnique = type >= 200000 && type <= 299999;
    if (isUnique) {
        user.materialDic[type] = 1;
    } else if (row->Sort == 0) {
        user.materialDic[type] += num;
        Balance::TellChange(type);
    }
    if (type == 2095) RedDotManager::UpdateNode("HuntingActivity_PerDayEnergyBox");
    if (type == 2097) RedDotManager::UpdateNode("HuntingActivity_PerWeekEnergyBox");
}

}  // namespace

bool Utils::HasLook(int type, const std::string& config) {
    UserDataManager& user = *UserDataManager::Instance();
    if (const auto* owned = FindOwned(user, type)) return std::ranges::count(*owned, config) > 0;
    if (GoodsType{type} != GoodsType::Skin) return false;
    std::string hero;
    int skin;
    GetBaseStrAndLevel(config, hero, skin);
    const MyRoleData* role = user.GetRole(hero);
    return role && std::ranges::count(role->skinArray, skin) > 0;
}

void Utils::AddOutsideType(int type, const std::string& config, int num) {
    UserDataManager& user = *UserDataManager::Instance();
    if (Balance* balance = FindBalance("AddOutsideType", type)) return void(*balance = *balance + num);
    if (auto* owned = FindOwned(user, type)) return AddOwned(*owned, type, config);
    switch (GoodsType{type}) {
        case GoodsType::Card:
            return user.newCardPackageData.AddCard(config);
        case GoodsType::Character:
            for (MyRoleData& role : user.roleDataArray) {
                if (role.role == config) role.roleLevel = 0;
            }
            return;
        case GoodsType::Skin:
            return AddSkin(user, config);
        case GoodsType::Relic: {
            auto relic = user.relicsDataDic.find(config);
            if (relic != user.relicsDataDic.end()) relic->second.Grant();
            return RedDotManager::UpdateNode("LobbyUI_Relics");
        }
        case GoodsType::Pet:
            return AddPet(user, config);
        default:
            AddMaterial(user, type, num);
    }
}

}  // namespace vobrk
