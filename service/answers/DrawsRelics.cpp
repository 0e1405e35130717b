// Relics are drawn for keys. A relic that the player has already comes as pieces. Each draw brings points,
// and points bring the rewards of milestones in turn.
#include <algorithm>

#include "game/config/DrawsAtOnce.h"
#include "game/config/GoodsType.h"
#include "game/config/tables/Relics.h"
#include "game/config/tables/Settings.h"
#include "game/protocol/messages/RelicMessages.h"
#include "service/Goods.h"
#include "service/answers/DrawCounts.h"
#include "service/kit/Answer.h"
#include "service/kit/Draws.h"
#include "service/kit/Packs.h"
#include "service/kit/Periods.h"

namespace vobrk {

namespace {

constexpr const char *points = "relic points", *pointsEver = "relic points ever";
constexpr int relic = static_cast<int>(GoodsType::Relic);

using Pool = RelicsPoolConfigRow;

const BaseSettingConfigRow& Milestones() { return *BaseSettingConfig::Instance->Get("RelicsMilestone"); }

// The pools of one rarity count together how many draws are left until a relic is certain.
std::string NameOf(int rarity) { return "relics " + std::to_string(rarity); }
int RarityOf(const Pool& pool) { return pool.ChildPool % 10; }

S2C_RelicsDrawInfo InfoOf(Service& service, const std::string& uid) {
    constexpr int rarities = 4;
    const auto& milestones = Milestones();
    S2C_RelicsDrawInfo info;
    info.rtCode = ApiMessage::Success;
    info.score = Draws::Gathered(service, uid, points);
    info.totalScore = static_cast<int>(Periods::Number(service, uid, pointsEver, Periods::Ever));
    for (int i = 1; i <= std::ssize(milestones.Value3); i++)
        info.scoreRewardState.push_back(info.score >= i * milestones.Value1);
    for (int rarity = 1; rarity <= rarities; rarity++) {
        const auto& all = RelicsPoolConfig::Instance->rowList();
        const auto pool = std::ranges::find(all, rarity, RarityOf);
        info.guaranteeCount.push_back(
            pool == all.end() ? 0 : Draws::LeftUntilSure(service, uid, NameOf(rarity), pool->GuaranteedTime));
    }
    return info;
}

// The pieces come first in the weights, then the relics, of which one is certain after many draws.
Goods::Good DrawOne(Service& service, const std::string& uid, const Pool& pool) {
    std::vector<int> weights = pool.PartWeight;
    weights.insert(weights.end(), pool.Weight.begin(), pool.Weight.end());
    const size_t pieces = pool.PartWeight.size();
    const size_t place =
        Draws::Pick(service, uid, NameOf(RarityOf(pool)), weights, pool.GuaranteedTime, pieces);
    if (place < pieces) return {pool.PartType.at(place), "", pool.PartNum.at(place)};
    return Packs::OrWorth(service, uid, {relic, pool.Config.at(place - pieces), 1});
}

void OnInfo(Service& service, Session& session, const C2S_RelicsDrawInfo&) {
    S2C_RelicsDrawInfo reply;
    Answer(service, session, reply, [&] { reply = InfoOf(service, session.uid); });
}

void OnDraw(Service& service, Session& session, const C2S_RelicsDrawGet& request) {
    S2C_RelicsDrawGet reply;
    const bool isDone = Answer(service, session, reply, [&] {
        const Pool* pool = RelicsPoolConfig::Instance->TryGet(request.drawID);
        const int count = request.drawCount;
        if (!pool || count < 1 || count > DrawsAtOnce::mostRelics) throw Refused{ApiMessage::WrongRequest};
        const int price = pool->CostMaterialNum * count;
        Goods::Pay(service, session.uid, pool->CostMaterialType, price);
        Goods::Add(reply.itemData, pool->CostMaterialType, "", -price);
        for (int i = 0; i < count; i++) {
            const Goods::Good good = DrawOne(service, session.uid, *pool);
            Goods::Give(service, session.uid, good.type, good.config, good.num);
            Goods::Add(reply.itemData, good.type, good.config, good.num);
        }
        Draws::Gather(service, session.uid, points, pool->GetScore * count);
        Periods::Add(service, session.uid, pointsEver, Periods::Ever, pool->GetScore * count);
        CountDraws(service, session.uid, DrawKind::Relics, count);
        reply.itemData.rtCode = ApiMessage::Success;
        reply.relicsDrawInfo = InfoOf(service, session.uid);
    });
    if (isDone) Goods::TellBalances(service, session, reply.itemData);
}

// Takes the rewards of all milestones that are reached. After the last reward the first one comes again.
S2C_OpenBox TakeMilestones(Service& service, const std::string& uid) {
    const auto& milestones = Milestones();
    const auto rewards = Goods::GoodsOf(milestones.Value3, {}, milestones.Value4);
    const int64_t ever = Periods::Number(service, uid, pointsEver, Periods::Ever);
    std::vector<Goods::Good> goods;
    do {
        const int64_t taken = (ever - Draws::Gathered(service, uid, points)) / milestones.Value1;
        Draws::TakeGift(service, uid, points, milestones.Value1);
        goods.push_back(rewards.at(static_cast<size_t>(taken) % rewards.size()));
    } while (Draws::Gathered(service, uid, points) >= milestones.Value1);
    return Goods::Give(service, uid, goods);
}

void OnMilestones(Service& service, Session& session, const C2S_RelicsDrawScoreRewardGet&) {
    S2C_OpenBox reply;
    if (!Answer(service, session, reply, [&] { reply = TakeMilestones(service, session.uid); })) return;
    Tell(session, InfoOf(service, session.uid));
    Goods::TellBalances(service, session, reply);
}

const MessageHandler info(&OnInfo), draw(&OnDraw), milestones(&OnMilestones);

}  // namespace

}  // namespace vobrk
