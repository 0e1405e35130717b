#include <algorithm>

#include "engine/base/Kept.h"
#include "engine/world/World.h"
#include "game/account/Send.h"
#include "game/account/money/Rewards.h"
#include "game/account/money/RewardsBehind.h"
#include "game/config/GoodsType.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/core/EventName.h"
#include "game/core/OrvelTimerManager.h"
#include "game/core/Raise.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

using Row = OpenTreasureItemConfig::Row;

// What waits to be shown together, and until when. The timer goes with its scene.
struct Batch {
    double stopCollectTime = 0;
    int32_t timer = -1;  // none: nothing waits
};
Kept<std::vector<Row>> waiting{Lifetime::Login};
Kept<Batch> batch{Lifetime::Scene};

constexpr double pauseBeforeShow = 0.2;
constexpr double longestCollect = 0.8;

void LogUnknown(int type, const std::string& config) {
    switch (GoodsType{type}) {
        case GoodsType::Card:
            return Log::Error("没有{0}卡牌", config);
        case GoodsType::Character:
            return Log::Error("不存在{0}角色", config);
        case GoodsType::Skin:
            return Log::Error("不存在{0}皮肤", config);
        default:
            Log::Error("没有{0}货币类型判断", type);
    }
}

// Some goods change more than the server has said so far.
void AskForMore(int type) {
    if (type == 2095 || type == 2097) {
        C2S_GetAbyssBox ask;
        ask.rewardType = -1;
        Send(ask);
    }
    if (type >= 10000 && type <= 19999) Send(C2S_RefreshPlayerData());
}

// Each new list delays the popup a little, but not for ever.
void Collect(std::vector<Row> rows, double showAfter) {
    double now = World::Time().unscaledTime;
    bool isFirst = batch->timer == -1;
    if (isFirst) batch->stopCollectTime = now + longestCollect;
    std::ranges::move(rows, std::back_inserter(*waiting));
    if (!isFirst && now >= batch->stopCollectTime) return;
    auto* timers = OrvelTimerManager::Instance();
    timers->RemoveTimer(batch->timer);
    batch->timer = timers->SetTimer(UIUtils::MergeAndCallNewOpenBox, showAfter + pauseBeforeShow, 1, 0);
}

}  // namespace

void UIUtils::NewOpenBox(int boxID, const BaseProtocol::Ints& itemType,
                         const BaseProtocol::Strings& itemConfig, const BaseProtocol::Ints& itemNum,
                         double showAfter) {
    if (boxID > 0 && !NewTreasureConfig::Instance->ContainsKey(boxID))
        Log::Error("{0} {1} 找不到", NewTreasureConfig::Name, boxID);
    TakeGoods(itemType, itemConfig, itemNum);
    ShowGoods(itemType, itemConfig, itemNum, showAfter);
}

void UIUtils::TakeGoods(const BaseProtocol::Ints& itemType, const BaseProtocol::Strings& itemConfig,
                        const BaseProtocol::Ints& itemNum) {
    for (size_t i = 0; i < std::min(itemType.size(), itemNum.size()); i++) {
        if (IsMaterial(itemType[i])) AskForMore(itemType[i]);
        Utils::AddOutsideType(itemType[i], i < itemConfig.size() ? std::string(itemConfig[i]) : "",
                              itemNum[i]);
    }
}

void UIUtils::ShowGoods(const BaseProtocol::Ints& itemType, const BaseProtocol::Strings& itemConfig,
                        const BaseProtocol::Ints& itemNum, double showAfter) {
    if (itemType.empty()) return;
    std::vector<Row> rows;
    for (size_t i = 0; i < itemType.size(); i++) {
        const int type = itemType[i], num = i < itemNum.size() ? itemNum[i] : 0;
        std::string config = i < itemConfig.size() ? std::string(itemConfig[i]) : "";
        if (IsMaterial(type)) config = std::to_string(type);
        auto goods = FindGoods(type, config);
        if (!goods) LogUnknown(type, config);
        if (goods && num > 0) rows.push_back({{}, "", goods->rarity, type, config, {num}});
    }
    Collect(std::move(rows), showAfter);
}

void UIUtils::KeepForTown(const std::vector<Row>& rows) {
    std::ranges::copy(rows, std::back_inserter(*waiting));
}

void UIUtils::MergeAndCallNewOpenBox() {
    *batch = {};
    std::vector<Row> rows = std::exchange(*waiting, {});
    if (rows.empty()) return;
    std::ranges::stable_sort(rows, std::greater(), &Row::Rarity);
    UIPanelManager::ShowPanel("NewOpenGetItemsNotification", rows);
    bool isLimited = std::ranges::any_of(rows, [](const Row& row) {
        auto* material = MaterialConfig::Instance->TryGet(row.Type);
        return material && material->Sort != 0;
    });
    if (!isLimited) return;
    Raise(EventName::UserDataEvent::OnEpitaphSpaceDataUpdate);
    Toast("限时道具获取提示");
}

}  // namespace vobrk
