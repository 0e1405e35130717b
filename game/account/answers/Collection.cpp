#include <algorithm>

#include "game/account/Rewards.h"
#include "game/account/Town.h"
#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/LobbyShop.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Pets.h"
#include "game/protocol/messages/HotPatchMessages.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/RunMessages.h"

namespace vobrk::Answers {

namespace {

constexpr int factorFragments = 100;

void TellDeck() { Raise(EventName::UserDataEvent::OnNewPackageAllPanelUpdate); }

void LevelUpPackage(UserDataManager& user, const CardPackageData& raised) {
    auto package = std::ranges::find(user.packageDataList, raised.cardPackage, &CardPackageData::cardPackage);
    if (package != user.packageDataList.end()) {
        package->level = raised.level;
    } else {
        user.packageDataList.push_back(raised);
        user.SortPackageList();
    }
}

// An answer that comes again costs nothing more.
void PayCard(const UserDataManager& user, const std::string& id, int level) {
    if (level <= user.newCardPackageData.GetCardLevel(id)) return;
    const auto* row = FindRow<NewCardPackageConfig>(id);
    if (row && level < std::ssize(row->LevelUpNeedMaterialNum))
        Utils::CostMoneyNum(row->MaterialConfig, row->LevelUpNeedMaterialNum[static_cast<size_t>(level)]);
}

// Panels hear of them together.
void LevelCards(UserDataManager& user, const Room_ForKelvo& reply) {
    if (reply.type != ApiMessage::Success) return;
    UINotificationUtil::ShowToast("一键升星成功");
    for (size_t i = 0; i < std::min(reply.strArray.size(), reply.intArray.size()); i++) {
        const std::string id = reply.strArray[i];
        const int level = reply.intArray[i];
        PayCard(user, id, level);
        level > 0 ? user.newCardPackageData.SetCardLevel2(id, level) : user.newCardPackageData.AddCard2(id);
    }
    TellDeck();
    Mark("LobbyUI_CardBox");
}

template <class Table>
void PayStep(const std::string& pet, int step) {
    if (const auto* price = FindRow<Table>(Text("{0}{1}", pet, step))) Pay(price->Type, price->Num);
}

// The pets come as they are now; the price was that of the step to there.
void UpgradePet(UserDataManager& user, const S2C_UpgradePet& reply) {
    auto find = [&] {
        auto pet = std::ranges::find(user.petDataArray, reply.petId, &MyPetData::petid);
        return pet == user.petDataArray.end() ? MyPetData() : *pet;
    };
    const MyPetData before = find();
    user.petDataArray = MyPetData::GetPetDataArray(reply.petDataArray);
    const MyPetData now = find();
    const bool isStar = reply.type == 0;
    if (isStar && now.petstarlevel > before.petstarlevel)
        PayStep<PetStarLevelConfig>(now.petid, now.petstarlevel + 99);
    if (!isStar && now.petlevel > before.petlevel) PayStep<PetLevelConfig>(now.petid, now.petlevel - 1);
    user.SetMoney(reply.moneyData);
}

void Take(const std::vector<MaterialData>& materials) {
    for (const MaterialData& material : materials) Utils::AddOutsideType(material.id, "", material.num);
}

void PayMaterials(const std::vector<MaterialData>& materials) {
    std::string ids, nums;
    for (const MaterialData& material : materials) {
        Utils::CostMoneyNum(material.id, material.num);
        ids += Text("{0}{1}", ids.empty() ? "" : ";", material.id);
        nums += Text("{0}{1}", nums.empty() ? "" : ";", material.num);
    }
    if (!materials.empty()) LogManager::LogEventToServer(30009, {"0", ids, nums});
}

void PayEntry(const UserDataManager& user, const std::string& mode) {
    const auto* row = AffixationConfig::Instance->TryGet(mode);
    if (!row) return;
    auto pay = [&](bool isFree) {
        isFree ? Pay(row->FreeType, row->FreeNum) : Pay(row->PayType, row->PayNum);
    };
    if (mode == "SkyBattle") pay(user.GotoSkyBattleNum() > 0);
    if (mode == "DreamDrama") pay(user.GotoDreamDramaNum() > 0);
    if (mode == "ActivitySpecial" && user.GotoActivitySpecialNum() > 0) pay(true);
    if (mode == "EchoDream") pay(false);
}

void PayShopRefresh(const S2C_RefreshShop& reply) {
    const auto* shop = FindRow<OutsideShopConfig>(reply.outsideShopConfig);
    const int used = shop ? shop->RefreshTimeNum - reply.refreshTimeNumLeft - 1 : -1;
    if (used < 0) return;
    const auto place = static_cast<size_t>(used);
    if (place < std::min(shop->RefreshTimeNumCostType.size(), shop->RefreshTimeNumCostNum.size()))
        Utils::CostMoneyNum(shop->RefreshTimeNumCostType[place], shop->RefreshTimeNumCostNum[place]);
}

// Cat coins come without the popup.
void ShowExchanged(const S2C_OpenBox& goods) {
    constexpr int catCoin = 35;
    S2C_OpenBox shown;
    for (size_t i = 0; i < std::min(goods.typeArray.size(), goods.numArray.size()); i++) {
        const int type = goods.typeArray[i], num = goods.numArray[i];
        if (type == catCoin) {
            Utils::AddOutsideType(type, "", num);
            continue;
        }
        shown.typeArray.push_back(type);
        shown.configArray.push_back(i < goods.configArray.size() ? goods.configArray[i] : "");
        shown.numArray.push_back(num);
    }
    UIUtils::NewOpenBox(goods.boxID, shown.typeArray, shown.configArray, shown.numArray);
}

// The town hands over what has been forged.
void TakeForged(UserDataManager& user, const std::string& id) {
    constexpr int firstWeapon = 100, potion = 200;
    const auto* row = FindRow<ForgingConfig>(id);
    if (!row) return;
    const bool isSpecial = user.curForgType != 0;
    isSpecial ? Pay(row->MaterialTypeSpecial, row->MaterialNumSpecial)
              : Pay(row->MaterialType, row->MaterialNum);
    if (row->WeaponType >= firstWeapon && row->WeaponType < potion) Town::Instance().TakeWeapon(id);
    if (row->WeaponType != potion) return;
    user.forgingBottleList.push_back(id);
    Town::Instance().TakePotion(id);
}

}  // namespace

void HearCollection() {
    // Cards.
    OnSuccess<S2C_LevelUpCardPackage>([](auto& user, auto& reply) {
        LevelUpPackage(user, reply.packageData);
        user.SetMoney(reply.moneyData);
    });
    OnSuccess<S2C_ChangeNewCardPage>([](auto& user, auto& reply) {
        user.newCardPackageData.GetPageData(reply.index).newCardPackageConfig = reply.newCardPackageConfig;
        TellDeck();
        user.isEditorCardPackage = true;
        Mark("LobbyUI_PlayerLevel");
    });
    OnSuccess<S2C_WearCardPage>([](auto& user, auto& reply) {
        user.newCardPackageData.ChangeWearingPage(reply.index);
        TellDeck();
    });
    OnAny<S2C_ChangeCardPageName>([](auto& user, auto& reply) {
        constexpr int wrongName = 4005;
        if (reply.rtCode == wrongName)
            UINotificationUtil::ShowToast(Utils::GetApiMessageTranslation(wrongName));
        if (reply.rtCode != ApiMessage::Success) return;
        user.newCardPackageData.GetPageData(reply.index).name = reply.name;
        TellDeck();
    });
    OnSuccess<S2C_LevelCard>([](auto& user, auto& reply) {
        const std::string id = reply.newCardPackageConfig;
        PayCard(user, id, reply.level);
        reply.level > 0 ? user.newCardPackageData.SetCardLevel(id, reply.level)
                        : user.newCardPackageData.AddCard(id);
        Mark("LobbyUI_CardBox");
    });
    OnAny<Room_ForKelvo>([](auto& user, auto& reply) { LevelCards(user, reply); });

    // Pets.
    OnSuccess<S2C_UpgradePet>([](auto& user, auto& reply) { UpgradePet(user, reply); });
    OnSuccess<S2C_UsePet>([](auto& user, auto& reply) {
        user.petDataArray = MyPetData::GetPetDataArray(reply.petDataArray);
        Town::Instance().resetPet();
    });
    OnSuccess<S2C_ForgePetSigil>([](auto&, auto& reply) { Take(reply.materialData); });
    OnSuccess<S2C_EquipPetSigil>([](auto& user, auto& reply) {
        user.petDataArray = MyPetData::GetPetDataArray(reply.petDataArray);
        Take(reply.materialData);
    });
    OnSuccess<S2C_CondensedTime>([](auto& user, auto& reply) {
        user.magicTime = reply.magicTime;
        user.advancedTime = reply.advancedTime;
        Mark("LobbyUI_Sigil");
    });

    // Relics.
    OnSuccess<S2C_RelicsDatas>([](auto& user, auto& reply) {
        for (const S2C_RelicsData& raised : reply.relicData) {
            auto relic = user.relicsDataDic.find(raised.relicsID);
            if (relic == user.relicsDataDic.end()) continue;
            relic->second.Update(raised);
            Mark("LobbyUI_Relics");
        }
    });
    OnAny<S2C_RelicsCondition>([](auto& user, auto& news) {
        for (size_t i = 0; i < std::min(news.conditionID.size(), news.num.size()); i++)
            user.relicConditionDic[news.conditionID[i]] = news.num[i];
    });

    // What runs cost.
    OnSuccess<S2C_UseMaterial>([](auto&, auto& reply) { PayMaterials(reply.materialData); });
    OnSuccess<S2C_RefreshVitality>(
        [](auto& user, auto& reply) { user.strengthDataManager.SetInfo(reply.vitalityData); });
    OnSuccess<S2C_UseVitality>([](auto& user, auto& reply) {
        user.strengthDataManager.SetInfo(reply.vitalityData);
        Raise(EventName::UserDataEvent::OnVitalityRefresh);
    });
    OnAny<S2C_EnterAffixation>([](auto& user, auto& reply) {
        if (reply.rtCode != ApiMessage::Success) return Log::Error("扣除失败");
        PayEntry(user, reply.affixationId);
    });

    // Factors.
    OnSuccess<S2C_SplitFactor>([](auto&, auto& reply) {
        Utils::CostMoneyNum(reply.factorID, reply.factorNum);
        Utils::CostMoneyNum(factorFragments, -reply.FactorFragmentNum);
    });
    OnSuccess<S2C_AstrolabeData>([](auto& user, auto& reply) {
        user.astrolabeLevel = reply.astrolabeLevel;
        Utils::ChangeMaterialNum(factorFragments, reply.FactorFragmentNum);
        Mark("LobbyUI_PlayerLevel");
        Raise(EventName::RedImageEvent::NewHunter);
    });

    OnAny<S2C_Forging>([](auto& user, auto& reply) {
        if (reply.rtCode != ApiMessage::Success) return Log::Error("锻造失败");
        TakeForged(user, reply.ForgingItemId);
    });

    // Shops and eggs.
    OnSuccess<S2C_RefreshShop>([](auto&, auto& reply) { PayShopRefresh(reply); });
    OnSuccess<S2C_ShopBuy>(
        [](auto&, auto& reply) { UIUtils::NewOpenBox(0, reply.type, reply.config, reply.Num); });
    OnSuccess<S2C_ShopList>([](auto& user, auto& reply) {
        if (reply.outsideShopConfig != "MagicShop") return;
        const ShopData first = reply.shopDataArray.empty() ? ShopData() : reply.shopDataArray[0];
        user.IsFreeGoods = first.num >= 1 && first.costNum == 0;
        Mark("LobbyUI_Shop");
    });
    OnSuccess<S2C_ExplicitItemExchange>([](auto&, auto& reply) { ShowExchanged(reply.itemData); });
    OnSuccess<S2C_Smashegg>([](auto& user, auto& reply) {
        user.nextFreeTime = reply.Timeleft;
        user.FreeSmashEgg = reply.Timeleft < 1;
        Mark("LobbyUI_FactorBag");
    });
}

}  // namespace vobrk::Answers
