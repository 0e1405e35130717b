// The season's shop, and the privilege card with its gift for each day.
#include <algorithm>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Text.h"
#include "game/config/GoodsType.h"
#include "game/config/tables/GiftPacks.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/SeasonTalentMessages.h"
#include "service/answers/Season.h"
#include "service/kit/Answer.h"
#include "service/kit/Packs.h"
#include "service/kit/Sale.h"

namespace vobrk {

namespace {

using Slot = SeasonBattlePassShopConfigRow;
using Periods::Daily, Periods::Ever, Periods::Weekly;

// --- The shop

// The season's chest is opened at once when it is bought.
bool IsBox(const Slot& slot) { return GoodsType{slot.ItemType} == GoodsType::Box; }

Sale::Offer OfferOf(const Season& season, const Slot& slot) {
    Sale::Offer offer;
    if (slot.CostNum > 0) offer.prices = {{slot.CostType, slot.CostNum}};
    if (!IsBox(slot)) offer.goods = {{slot.ItemType, slot.ItemConfig, slot.ItemNum}};
    offer.name = season.Name(Text("shop {0}", slot.ID));
    offer.limit = slot.PurchaseLimit;
    offer.period = slot.RefreshTime == 0 ? Ever : slot.RefreshTime == 1 ? Daily : Weekly;
    return offer;
}

ShopData Shown(Service& service, const std::string& uid, const Season& season, const Slot& slot) {
    ShopData data;
    data.type = slot.ItemType;
    data.config = slot.ItemConfig;
    data.num = slot.ItemNum;
    data.costType = slot.CostType;
    data.costNum = slot.CostNum;
    data.id = slot.ID;
    data.canBuyCount = Goods::IsOwned(service, uid, slot.ItemType, slot.ItemConfig)
                           ? 0
                           : Sale::Left(service, uid, OfferOf(season, slot));
    return data;
}

S2C_SeasonShopList ListOf(Service& service, const std::string& uid, const Season& season) {
    S2C_SeasonShopList list;
    list.rtCode = ApiMessage::Success;
    list.curServerTime = service.Now();
    for (const Slot& slot : SeasonBattlePassShopConfig::Instance->rowList())
        list.shopDataArray.push_back(Shown(service, uid, season, slot));
    return list;
}

void OnList(Service& service, Session& session, const C2S_SeasonShopList&) {
    S2C_SeasonShopList reply;
    Answer(service, session, reply,
           [&] { reply = ListOf(service, session.uid, Season::Need(service, session.uid)); });
}

// Slots and prices are the same all season long, so it doesn't matter how old the client's list is.
void OnBuy(Service& service, Session& session, const C2S_SeasonShopBuy& request) {
    const std::string& uid = session.uid;
    S2C_SeasonShopBuy reply;
    reply.id = request.id;
    S2C_OpenBox changed;
    const bool isBought = Answer(service, session, reply, [&] {
        const Season season = Season::Need(service, uid);
        const Slot* slot = SeasonBattlePassShopConfig::Instance->TryGet(request.id);
        if (!slot) throw Refused{ApiMessage::WrongRequest};
        if (slot->IsVIP == 1 && !Seasons::HasCard(service, uid, season))
            throw Refused{ApiMessage::NeedsPrivilege};
        S2C_OpenBox goods = Sale::Buy(service, uid, OfferOf(season, *slot));
        if (IsBox(*slot))
            goods = Packs::OpenOrWorth(service, uid, BaseTypeTranslate::ToInt(slot->ItemConfig));
        reply.type = goods.typeArray;
        reply.config = goods.configArray;
        reply.Num = goods.numArray;
        reply.shopData = Shown(service, uid, season, *slot);
        changed = goods;
        Goods::Add(changed, slot->CostType, "", -slot->CostNum);
    });
    if (isBought) Goods::TellBalances(service, session, changed);
}

// --- The card

bool CanUseCard(Service& service, const std::string& uid, const GiftpackConfigRow& pack) {
    const auto season = Season::Now(service, uid);
    return season && season->row->VIPGiftpackID == pack.ID && !Seasons::HasCard(service, uid, *season);
}

const Packs::PackRule card({.isAbout =
                                [](auto& pack) {
                                    return std::ranges::count(SeasonConfig::Instance->rowList(), pack.ID,
                                                              &SeasonConfigRow::VIPGiftpackID) > 0;
                                },
                            .isOpen = &CanUseCard,
                            .onGiven =
                                [](Service& service, const std::string& uid, auto&, int) {
                                    Seasons::GiveCard(service, uid, Season::Need(service, uid));
                                },
                            .isSingle = true,
                            .mostUseful = &CanUseCard});

const std::string today = "season card today";

S2C_SeasonPrivilegeReward RewardOf(Service& service, const std::string& uid, const Season& season) {
    S2C_SeasonPrivilegeReward reward;
    reward.rtCode = ApiMessage::Success;
    reward.finishGetDay = static_cast<int>(Periods::Number(service, uid, season.Name("card days"), Ever));
    reward.isFinishGetDay = Periods::Number(service, uid, today, Daily) == season.round;
    return reward;
}

// The goods are sent before the state.
void OnReward(Service& service, Session& session, const C2S_SeasonPrivilegeReward&) {
    const std::string& uid = session.uid;
    S2C_SeasonPrivilegeReward reply;
    S2C_OpenBox goods;
    reply.rtCode = service.Step([&] {
        const Season season = Season::Need(service, uid);
        if (!Seasons::HasCard(service, uid, season)) throw Refused{ApiMessage::NeedsPrivilege};
        const S2C_SeasonPrivilegeReward before = RewardOf(service, uid, season);
        const auto* row = SeasonBattlePassCheckInConfig::Instance->GetAt(before.finishGetDay);
        if (before.isFinishGetDay || !row) throw Refused{ApiMessage::SignedToday};
        Periods::SetNumber(service, uid, today, Daily, season.round);
        Periods::Add(service, uid, season.Name("card days"), Ever);
        goods = Goods::Give(service, uid, {{row->Type, row->Config, row->Num}});
        reply = RewardOf(service, uid, season);
    });
    const bool isGiven = reply.rtCode == ApiMessage::Success;
    if (isGiven) Tell(session, goods);
    Tell(session, reply);
    if (isGiven) Goods::TellBalances(service, session, goods);
}

const MessageHandler list(&OnList), buy(&OnBuy), reward(&OnReward);

const Seasons::Part part([](Service& service, const std::string& uid, const Season& season,
                            S2C_SeasonAdventureInfo& info) {
    info.shopList = ListOf(service, uid, season);
    info.seasonPrivilegeReward = RewardOf(service, uid, season);
});

}  // namespace

}  // namespace vobrk
