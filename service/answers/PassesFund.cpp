// The fund of the echo dream: its pages give something at each floor that the player reaches.
#include <algorithm>

#include "engine/base/Text.h"
#include "game/config/tables/Funds.h"
#include "game/config/tables/Settings.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "service/answers/Passes.h"
#include "service/kit/Answer.h"
#include "service/kit/Claims.h"
#include "service/kit/Packs.h"
#include "service/kit/Unlocked.h"

namespace vobrk {

namespace {

using Periods::Ever;

const std::string highestFloor = "fund floor";

int FundOfDream() { return BaseSettingConfig::Instance->Get("EchoDreamFundID")->Value1; }

const FundGiftInfoConfigRow* PageOf(int pack) {
    const auto pages = FundGiftInfoConfig::Instance->rowList();
    const auto page = std::ranges::find(pages, pack, &FundGiftInfoConfigRow::GiftID);
    return page == pages.end() ? nullptr : &*page;
}

bool IsBought(Service& service, const std::string& uid, int pack) {
    return Periods::Number(service, uid, Text("fund pack {0}", pack), Ever) > 0;
}

const Packs::PackRule pages(
    {.isAbout = [](auto& pack) { return PageOf(pack.ID) != nullptr; },
     .isOpen =
         [](Service& service, const std::string& uid, auto& pack) {
             return IsUnlocked(service, uid, UnlockItem::EchoDream) && !IsBought(service, uid, pack.ID);
         },
     .onGiven = [](Service& service, const std::string& uid, auto& pack,
                   int) { Periods::SetNumber(service, uid, Text("fund pack {0}", pack.ID), Ever, 1); },
     .mostUseful = [](Service& service, const std::string& uid,
                      auto& pack) { return IsBought(service, uid, pack.ID) ? 0 : 1; }});

// The state of a page for an account.
struct Page {
    Page(Service& service, const std::string& uid, const FundGiftInfoConfigRow& info)
        : common(Text("fund {0} common", info.ID)),
          special(Text("fund {0} special", info.ID)),
          isBought(IsBought(service, uid, info.GiftID)) {
        const int64_t floor = Periods::Number(service, uid, highestFloor, Ever);
        for (auto& row : FundGiftConfig::Instance->rowList()) {
            if (row.FundID != info.FundID || row.ToggleIndex != info.ToggleIndex) continue;
            rows.push_back(&row);
            reached += row.Level <= floor;
        }
    }
    std::string common, special;  // names under which claims are stored
    bool isBought;
    int reached = 0;
    std::vector<const FundGiftConfigRow*> rows;
};

S2C_FundGift View(Service& service, const std::string& uid, int fund) {
    S2C_FundGift view;
    view.rtCode = ApiMessage::Success;
    view.fundId = fund;
    for (auto& info : FundGiftInfoConfig::Instance->rowList()) {
        if (info.FundID != fund) continue;
        const Page page(service, uid, info);
        const int count = static_cast<int>(page.rows.size());
        S2C_FundGiftInfo& data = view.fundInfo.emplace_back();
        data.rtCode = ApiMessage::Success;
        data.pageId = info.ToggleIndex;
        data.isBuy = page.isBought;
        data.commonReward = Claims::States(service, uid, page.common, page.reached, count);
        data.specialReward =
            Claims::States(service, uid, page.special, page.isBought ? page.reached : 0, count);
    }
    return view;
}

std::vector<int> TakeAll(Service& service, const std::string& uid, const std::string& name, int reached) {
    const auto states = Claims::States(service, uid, name, reached, reached);
    return std::ranges::count(states, int{Claims::Ready}) > 0 ? Claims::TakeAll(service, uid, name, reached)
                                                              : std::vector<int>();
}

std::vector<Goods::Good> Take(Service& service, const std::string& uid, const Page& page) {
    std::vector<Goods::Good> goods;
    for (int place : TakeAll(service, uid, page.common, page.reached)) {
        const auto& row = *page.rows[static_cast<size_t>(place)];
        goods.push_back({row.CommonType, row.CommonConfig, row.CommonNum});
    }
    for (int place : TakeAll(service, uid, page.special, page.isBought ? page.reached : 0)) {
        const auto& row = *page.rows[static_cast<size_t>(place)];
        std::ranges::move(Goods::GoodsOf(row.SpecialType, row.SpecialConfig, row.SpecialNum),
                          std::back_inserter(goods));
    }
    return goods;
}

void OnFundGift(Service& service, Session& session, const C2S_FundGift& request) {
    Tell(session, View(service, session.uid, request.fundID));
}

void OnLevelReward(Service& service, Session& session, const C2S_FundGiftLevelReward& request) {
    S2C_OpenBox reply;
    const bool isGiven = Answer(service, session, reply, [&] {
        std::vector<Goods::Good> goods;
        for (auto& info : FundGiftInfoConfig::Instance->rowList()) {
            if (info.FundID == FundOfDream() && info.ToggleIndex == request.toggleIndex)
                goods = Take(service, session.uid, Page(service, session.uid, info));
        }
        if (goods.empty()) throw Refused{ApiMessage::Taken};
        reply = Packs::GiveOrWorth(service, session.uid, goods);
    });
    Tell(session, View(service, session.uid, FundOfDream()));
    if (isGiven) Goods::TellBalances(service, session, reply);
}

const MessageHandler fundGift(&OnFundGift), levelReward(&OnLevelReward);

}  // namespace

void Passes::ReachFloor(Service& service, const std::string& uid, int floor) {
    if (floor > Periods::Number(service, uid, highestFloor, Ever))
        Periods::SetNumber(service, uid, highestFloor, Ever, floor);
}

}  // namespace vobrk
