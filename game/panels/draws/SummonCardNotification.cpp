#include "game/panels/draws/SummonCardNotification.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/account/connection/SDKEventManager.h"
#include "game/config/DrawsAtOnce.h"
#include "game/config/tables/CardPools.h"
#include "game/config/tables/Texts.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/ui/Opens.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

const PanelClass<SummonCardNotification> registered;

constexpr int forEver = -1;

const NewCardPoolConfigRow& PoolRow(const std::string& pool) {
    return *NewCardPoolConfig::Instance->Get(pool);
}

}  // namespace

void SummonCardNotification::SetData() { titleText->text = Utils::GetTranslationSafely("卡牌召唤"); }

void SummonCardNotification::Awake() {
    BaseFullViewNotification::Awake();
    summoncardbg->SetActive(false);
    singlebtn->isBusy = [this] { return tenbtn->IsWaiting(); };
    tenbtn->isBusy = [this] { return singlebtn->IsWaiting(); };
    boxbtn->SetClick([this] { OnClickBoxBtn(); });
    Opens(*shopbtn, "NewStoreNotification", true, "BaseCardShop");
    Opens(*exchangeBtn, "NewCardOrSigilBaseNotification", true, 0, 0);
    OnReply<S2C_RefreshCardPool>([this](const S2C_RefreshCardPool& reply) { TakePools(reply); });
    OnReply<S2C_RandomCardPool>([this](const S2C_RandomCardPool& reply) {
        singlebtn->ReportPrice(reply);
        tenbtn->ReportPrice(reply);
        if (reply.rtCode == ApiMessage::Success) TakeState(reply.cardPoolData);
    });
    OnReply<S2C_RandomCardReward>([this](const S2C_RandomCardReward& reply) {
        if (reply.rtCode == ApiMessage::Success) TakeState(reply.cardPoolData);
    });
    OnReply<S2C_RefreshPlayerData>([this](const S2C_RefreshPlayerData&) { ShowPrices(); });
    OnReply<S2C_MagicBoxManualView>([this](const S2C_MagicBoxManualView&) { ShowEntries(); });
    Every(1, [this] { DropEnded(); });
}

void SummonCardNotification::OnShow() {
    BaseFullViewNotification::OnShow();
    if (!pools.empty()) Select(pools[0].cardpoolCofing);
    Ask();
}

void SummonCardNotification::Ask() {
    Send(C2S_RefreshCardPool());
    constexpr int sure = 10;
    introduce->text = Utils::FormatTerm(BaseTxLocalizeConfig::GetTxLocalizeTerm("SummonForItem"), sure);
    ShowEntries();
    ShowPrices();
    ShowGift();
}

void SummonCardNotification::ShowEntries() {
    const UserDataManager& user = *UserDataManager::Instance();
    Opens(*magicBoxBtn, "NewMagicBoxManualNotification", user.magicBoxManualData.manualBuyType < 1);
    totalCount->text = std::to_string(user.totalRandomCardNum);
}

// --- What the service says

void SummonCardNotification::TakePools(const S2C_RefreshCardPool& reply) {
    if (reply.rtCode != ApiMessage::Success) return;
    constexpr int64_t impossible = -999;
    if (reply.curServerTime < impossible) Log::Error("服务器返回时间不对");
    toldTime = reply.curServerTime;
    toldAt = Clock::Seconds();
    pools = reply.refreshCardpoolData;
    std::erase_if(pools, [](const Pool& pool) {
        return !NewCardPoolConfig::Instance->ContainsKey(pool.cardpoolCofing);
    });
    if (!Selected()) selected = pools.empty() ? "" : std::string(pools[0].cardpoolCofing);
    DropEnded();
    Select(selected);
}

void SummonCardNotification::TakeState(const CardPoolData& state) {
    for (Pool& pool : pools) {
        if (pool.cardpoolCofing == state.newCardPoolConfig) pool.rewardNum = state.rewardNum;
    }
    ShowEntries();
    ShowGift();
}

int64_t SummonCardNotification::Now() const {
    return toldTime + static_cast<int64_t>((Clock::Seconds() - toldAt) * 1000);
}

// If the chosen pool has ended, the next one is chosen, or else the last one that is left.
void SummonCardNotification::DropEnded() {
    const auto isEnded = [this](const Pool& pool) {
        return pool.overTime != forEver && pool.overTime <= Now();
    };
    if (std::ranges::none_of(pools, isEnded)) return;
    const auto place = std::ranges::find(pools, selected, &Pool::cardpoolCofing) - pools.begin();
    const auto before = std::count_if(pools.begin(), pools.begin() + place, isEnded);
    std::erase_if(pools, isEnded);
    const auto next = std::min<ptrdiff_t>(place - before, std::ssize(pools) - 1);
    Select(next < 0 ? "" : std::string(pools[static_cast<size_t>(next)].cardpoolCofing));
}

SummonCardNotification::Pool* SummonCardNotification::Selected() {
    const auto pool = std::ranges::find(pools, selected, &Pool::cardpoolCofing);
    return pool == pools.end() ? nullptr : &*pool;
}

// --- What the player sees

void SummonCardNotification::Select(const std::string& id) {
    selected = id;
    ShowPools();
    ShowPool();
}

void SummonCardNotification::ShowPools() {
    basecard.Fill(pools, [this](BaseCard& card, const Pool& pool, int) {
        const std::string id = pool.cardpoolCofing;
        const NewCardPoolConfigRow& row = PoolRow(id);
        constexpr float pale = 0.6f;
        card.Root()->GetComponent<Widget>()->alpha = id == selected ? 1 : pale;
        card.light->SetActive(id == selected);
        card.name->text = row.Translate(row.Name_TxLocalize);
        card.icon->SetSprite(row.Icon);
        card.clock->SetActive(pool.overTime != forEver);
        card.tag->SetActive(!row.PoolTagSprite.empty());
        if (!row.PoolTagSprite.empty()) card.tag->SetSprite(row.PoolTagSprite);
        card.frame->SetClick([this, id] { Select(id); });
    });
}

void SummonCardNotification::ShowPool() {
    const Pool* pool = Selected();
    summoncardbg->SetActive(pool);
    if (!pool) return;
    const NewCardPoolConfigRow& row = PoolRow(selected);
    basecardname->text = row.Translate(row.Name_TxLocalize);
    basecardicon->SetSprite(row.UISprite);
    clocktext->SetActive(pool->overTime != forEver);
    if (pool->overTime != forEver) clocktext->SetLeft(static_cast<double>(pool->overTime - Now()) / 1000);
    explaintext->text =
        Utils::FormatTerm(BaseTxLocalizeConfig::GetTxLocalizeTerm("SummonCumulative"), GiftAt());
    ShowPrices();
    ShowGift();
}

void SummonCardNotification::ShowPrices() {
    if (!Selected()) return;
    singlebtn->Show(selected, DrawsAtOnce::oneCard);
    tenbtn->Show(selected, DrawsAtOnce::tenCards);
}

int SummonCardNotification::GiftAt() const {
    const std::string& gift = PoolRow(selected).NewCardGiveCardConfig;
    return std::max(1, NewCardGiveCardConfig::Instance->Get(gift)->GiveCardTriggerTime);
}

void SummonCardNotification::ShowGift() {
    const Pool* pool = Selected();
    if (!pool) return;
    const int needed = GiftAt();
    slider->SetValue(static_cast<float>(pool->rewardNum) / static_cast<float>(needed));
    slidervalue->text = Text("{0}/{1}", pool->rewardNum, needed);
    effect->SetActive(pool->rewardNum >= needed);
}

void SummonCardNotification::GuideOnClickTenBtn() {
    tenbtn->DrawAtOnce();
    SDKEventManager::BeginAfterGuide();
}

void SummonCardNotification::OnClickBoxBtn() {
    const Pool* pool = Selected();
    if (!pool) return;
    if (pool->rewardNum < GiftAt()) {
        UIPanelManager::ShowPanel("SummonrewardNotification", PoolRow(selected).NewCardGiveCardConfig);
        return;
    }
    if (claim) return;
    C2S_RandomCardReward request;
    request.newCardPoolConfig = selected;
    claim.Ask<S2C_RandomCardReward>(request);
    effect->SetActive(false);
}

}  // namespace vobrk
