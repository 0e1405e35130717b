// Cards are drawn from pools. A card that the player has already comes as pieces. Each draw also brings
// essence, and many draws bring a gift.
#include "service/kit/Draws.h"
#include "game/config/DrawsAtOnce.h"
#include "game/protocol/messages/LoginMessages.h"

#include <algorithm>

#include "game/config/GoodsType.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/CardPools.h"
#include "game/config/tables/Cards.h"
#include "game/protocol/messages/CardMessages.h"
#include "service/Goods.h"
#include "service/answers/DrawCounts.h"
#include "service/kit/AccountSettings.h"
#include "service/kit/Answer.h"
#include "service/kit/Calendar.h"
#include "service/kit/Leftovers.h"

namespace vobrk {

namespace {

using Pool = NewCardPoolConfigRow;

// When the pool closes, in ms; -1: never; none: it isn't open. Pools of the calendar are open only in their
// weeks.
std::optional<int64_t> EndOf(Service& service, const std::string& uid, const Pool& pool) {
    const auto& events = AccountSettings::Get().events;
    const auto row = std::ranges::find(events, pool.ID, &AccountSettings::Event::page);
    if (row == events.end()) return -1;
    const auto event = Calendar::Find(service, uid, pool.ID);
    if (!event) return std::nullopt;
    return row->last == AccountSettings::Event::forEver ? -1 : event->end * 1000;
}

const Pool& OpenPool(Service& service, const std::string& uid, const std::string& id) {
    const Pool* pool = NewCardPoolConfig::Instance->TryGet(id);
    if (!pool || !EndOf(service, uid, *pool)) throw Refused{ApiMessage::NotOpen};
    return *pool;
}

const NewCardGiveCardConfigRow& GiftOf(const Pool& pool) {
    return *NewCardGiveCardConfig::Instance->Get(pool.NewCardGiveCardConfig);
}

CardPoolData StateOf(Service& service, const std::string& uid, const Pool& pool) {
    CardPoolData state;
    state.newCardPoolConfig = pool.ID;
    state.rewardNum = Draws::Gathered(service, uid, pool.ID);
    return state;
}

// Cards of one rarity are equally likely.
std::string PickCard(const Pool& pool, int rarity) {
    std::vector<std::string> cards;
    for (const auto& card : NewCardPackageConfig::Instance->rowList()) {
        const auto& own = pool.OnlyNewCardPackageConfig;
        const bool isInPool = own.empty() ? !card.IsCollect : std::ranges::count(own, card.ID) > 0;
        if (isInPool && card.Rarity == rarity) cards.push_back(card.ID);
    }
    return cards.at(static_cast<size_t>(Goods::DrawNumber(0, static_cast<int>(cards.size()))));
}

std::string DrawCard(Service& service, const std::string& uid, const Pool& pool) {
    const int every = pool.AtLeastRarityEveryTime.at(0), least = pool.AtLeastRarityEveryTime.at(1);
    const size_t place =
        Draws::Pick(service, uid, pool.ID, pool.BaseRarityProbability, every, static_cast<size_t>(least - 1));
    return PickCard(pool, static_cast<int>(place) + 1);
}

// What comes with drawn cards, as both answers list it: an entry for each card, and for the essence also the
// sum at the end.
struct Spoils {
    BaseProtocol::Strings cards;
    std::vector<MaterialData> pieces, essence;

    std::vector<int> Materials() const {
        std::vector<int> materials{static_cast<int>(MoneyType::GodGrit)};
        for (const MaterialData& some : pieces) {
            if (some.num > 0) materials.push_back(some.id);
        }
        return materials;
    }
};

MaterialData Some(int material, int num) {
    MaterialData some;
    some.id = material;
    some.num = num;
    return some;
}

Spoils Give(Service& service, const std::string& uid, const Pool& pool,
            const std::vector<std::string>& cards) {
    constexpr int card = static_cast<int>(GoodsType::Card), essence = static_cast<int>(MoneyType::GodGrit);
    S2C_Login profile = service.profiles.Of(uid);
    Spoils spoils;
    int sum = 0;
    for (const std::string& id : cards) {
        const auto& row = *NewCardPackageConfig::Instance->Get(id);
        const auto grade = static_cast<size_t>(row.Rarity - 1);
        if (Goods::IsOwned(profile, card, id)) {
            spoils.pieces.push_back(Some(row.MaterialConfig, pool.GiveMaterialCardAlreadyHave.at(grade)));
            service.accounts.Credit(uid, row.MaterialConfig, spoils.pieces.back().num);
        } else {
            spoils.pieces.emplace_back();
            Goods::Give(service, uid, card, id, 1);
            profile.newCardDataArray.emplace_back().newCardPackageConfig = id;
        }
        spoils.cards.push_back(id);
        spoils.essence.push_back(Some(essence, pool.BaseGiveMaterialByRarityNum.at(grade)));
        sum += spoils.essence.back().num;
    }
    spoils.essence.push_back(Some(essence, sum));
    service.accounts.Credit(uid, essence, sum);
    return spoils;
}

Goods::Price PriceOf(const Pool& pool, int num, int index) {
    using DrawsAtOnce::oneCard, DrawsAtOnce::tenCards;
    if (num != oneCard && num != tenCards) throw Refused{ApiMessage::WrongRequest};
    const auto prices = num == oneCard ? Goods::Prices(pool.SingleCostType, pool.SingleCostNum)
                                       : Goods::Prices(pool.TenCostType, pool.TenCostNum);
    if (index < 0 || index >= std::ssize(prices)) throw Refused{ApiMessage::WrongRequest};
    return prices[static_cast<size_t>(index)];
}

void OnDraw(Service& service, Session& session, const C2S_RandomCardPool& request) {
    Spoils spoils;
    Goods::Price price{};
    S2C_RandomCardPool reply;
    const bool isDone = Answer(service, session, reply, [&] {
        const Pool& pool = OpenPool(service, session.uid, request.newCardPoolConfig);
        price = PriceOf(pool, request.num, request.costIndex);
        Goods::Pay(service, session.uid, price.material, price.amount);
        std::vector<std::string> cards;
        for (int i = 0; i < request.num; i++) cards.push_back(DrawCard(service, session.uid, pool));
        Draws::Gather(service, session.uid, pool.ID, request.num);
        CountDraws(service, session.uid, DrawKind::Cards, request.num);
        spoils = Give(service, session.uid, pool, cards);
        reply.newCardPackgeArray = spoils.cards;
        reply.materialDataArray = spoils.pieces;
        reply.materialessenceDataArray = spoils.essence;
        reply.cardPoolData = StateOf(service, session.uid, pool);
    });
    if (!isDone) return;
    std::vector<int> changed = spoils.Materials();
    changed.push_back(price.material);
    Goods::TellBalances(service, session, changed);
}

void OnGift(Service& service, Session& session, const C2S_RandomCardReward& request) {
    Spoils spoils;
    S2C_RandomCardReward reply;
    const bool isDone = Answer(service, session, reply, [&] {
        const Pool& pool = OpenPool(service, session.uid, request.newCardPoolConfig);
        const auto& gift = GiftOf(pool);
        Draws::TakeGift(service, session.uid, pool.ID, gift.GiveCardTriggerTime);
        spoils =
            Give(service, session.uid, pool, {gift.NewCardPackageConfig.at(Draws::Pick(gift.Probability))});
        reply.newCardPackge = spoils.cards;
        reply.materialData = spoils.pieces;
        reply.materialessenceDataArray = spoils.essence;
        reply.cardPoolData = StateOf(service, session.uid, pool);
    });
    if (isDone) Goods::TellBalances(service, session, spoils.Materials());
}

void OnPools(Service& service, Session& session, const C2S_RefreshCardPool&) {
    S2C_RefreshCardPool reply;
    reply.curServerTime = service.Now();
    Answer(service, session, reply, [&] {
        for (const Pool& pool : NewCardPoolConfig::Instance->rowList()) {
            const auto end = EndOf(service, session.uid, pool);
            if (!end) continue;
            RefreshCardPoolData& open = reply.refreshCardpoolData.emplace_back();
            open.cardpoolCofing = pool.ID;
            open.overTime = *end;
            open.rewardNum = Draws::Gathered(service, session.uid, pool.ID);
        }
    });
}

// Gifts of pools whose week is over. Draws that weren't enough for a gift count again in the pool's next
// week.
std::vector<Goods::Good> TakeLeft(Service& service, const std::string& uid) {
    constexpr int card = static_cast<int>(GoodsType::Card), essence = static_cast<int>(MoneyType::GodGrit);
    std::vector<Goods::Good> goods;
    for (const Pool& pool : NewCardPoolConfig::Instance->rowList()) {
        if (EndOf(service, uid, pool)) continue;
        const auto& gift = GiftOf(pool);
        const int count = Draws::Gathered(service, uid, pool.ID) / std::max(1, gift.GiveCardTriggerTime);
        for (int i = 0; i < count; i++) {
            Draws::TakeGift(service, uid, pool.ID, gift.GiveCardTriggerTime);
            const std::string& id = gift.NewCardPackageConfig.at(Draws::Pick(gift.Probability));
            const auto& row = *NewCardPackageConfig::Instance->Get(id);
            const auto grade = static_cast<size_t>(row.Rarity - 1);
            goods.push_back(
                Goods::IsOwned(service, uid, card, id)
                    ? Goods::Good{row.MaterialConfig, "", pool.GiveMaterialCardAlreadyHave.at(grade)}
                    : Goods::Good{card, id, 1});
            goods.push_back({essence, "", pool.BaseGiveMaterialByRarityNum.at(grade)});
        }
    }
    return goods;
}

const MessageHandler draw(&OnDraw), gift(&OnGift), pools(&OnPools);
const Leftovers::Left left(&TakeLeft);

}  // namespace

}  // namespace vobrk
