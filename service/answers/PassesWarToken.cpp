// The pass of a season. Its levels come with experience or are bought; a second track is for those who have
// bought the pass.
#include <algorithm>

#include "engine/base/Text.h"
#include "game/config/PassPacks.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/WarTokens.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/SignMessages.h"
#include "service/answers/Passes.h"
#include "service/kit/Answer.h"
#include "service/kit/Calendar.h"
#include "service/kit/Claims.h"
#include "service/kit/Ladder.h"
#include "service/kit/ListGoods.h"
#include "service/kit/Packs.h"

namespace vobrk {

namespace {

using enum WarToken::Pack;

struct Season {
    explicit Season(int round) : round(round), name(Text("war token {0}", round)) {
        const auto all = SeasonWarTokenConfig::Instance->rowList();
        index = round % all.back().SeasonIndex + 1;
        for (auto& row : all)
            if (row.SeasonIndex == index) rows.push_back(&row);
        needs.assign(rows.size(), BaseSettingConfig::Instance->Get("PerWarTokenExp")->Value1);
    }
    int round;
    std::string name;  // differs from season to season
    int index;         // of the tables' seasons
    int64_t end = 0;   // Unix time
    std::vector<const SeasonWarTokenConfigRow*> rows;
    std::vector<int> needs;
};

std::optional<Season> At(Service& service, const std::string& uid, int64_t time) {
    const auto event = Calendar::Find(service, uid, "war token", time);
    if (!event || SeasonWarTokenConfig::Instance->rowList().empty()) return std::nullopt;
    Season season(event->round);
    season.end = event->end;
    return season;
}
std::optional<Season> Now(Service& service, const std::string& uid) {
    return At(service, uid, service.Now());
}

int LevelOf(Service& service, const std::string& uid, const Season& season) {
    return Ladder::Of(service, uid, season.name, season.needs).level;
}

// --- What is bought

int CountOf(Service& service, const std::string& uid, const Season& season, int pack) {
    return static_cast<int>(
        Periods::Number(service, uid, Text("{0} pack {1}", season.name, pack), Periods::Ever));
}
bool IsAdvanced(Service& service, const std::string& uid, const Season& season) {
    return CountOf(service, uid, season, Advanced) + CountOf(service, uid, season, Master) > 0;
}

bool CanUse(Service& service, const std::string& uid, const Season& season, int pack) {
    if (pack == Level) return LevelOf(service, uid, season) < std::ssize(season.needs);
    if (pack != MasterUpgrade) return !IsAdvanced(service, uid, season);
    return CountOf(service, uid, season, Advanced) > 0 && CountOf(service, uid, season, MasterUpgrade) == 0;
}

bool IsForSale(Service& service, const std::string& uid, const GiftpackConfigRow& pack) {
    const auto season = Now(service, uid);
    return season && Calendar::Find(service, uid, "war token sale") && CanUse(service, uid, *season, pack.ID);
}

// An order may be paid after its season is over, or another device may have been faster.
int MostUseful(Service& service, const std::string& uid, const GiftpackConfigRow& pack) {
    const auto season = Now(service, uid);
    if (!season || !CanUse(service, uid, *season, pack.ID)) return 0;
    return pack.ID == Level ? static_cast<int>(season->needs.size()) - LevelOf(service, uid, *season) : 1;
}

void OnPass(Service& service, const std::string& uid, const GiftpackConfigRow& pack, int) {
    Periods::Add(service, uid, Text("{0} pack {1}", Now(service, uid)->name, pack.ID), Periods::Ever);
}

void OnLevels(Service& service, const std::string& uid, const GiftpackConfigRow& pack, int count) {
    Goods::Pay(service, uid, pack.Type.at(0), count);  // they are used at once
    const auto season = Now(service, uid);
    Ladder::Climb(service, uid, season->name, season->needs, count);
}

const Packs::PackRule passes({.isAbout = [](auto&pack) { return pack.ID >= Advanced && pack.ID <= Master; },
                              .isOpen = &IsForSale,
                              .onGiven = &OnPass,
                              .isSingle = true,
                              .mostUseful = &MostUseful}),
    levels({.isAbout = [](auto&pack) { return pack.ID == Level; },
            .isOpen = &IsForSale,
            .onGiven = &OnLevels,
            .mostUseful = &MostUseful});

// --- What it holds

std::string TrackOf(const Season& season, bool isSpecial) {
    return season.name + (isSpecial ? " special" : " common");
}

BaseProtocol::Ints Taken(Service& service, const std::string& uid, const Season& season, bool isSpecial) {
    return Claims::AreTaken(service, uid, TrackOf(season, isSpecial), static_cast<int>(season.rows.size()));
}

S2C_WartokenView View(Service& service, const std::string& uid) {
    S2C_WartokenView view;
    view.rtCode = ApiMessage::Success;
    view.buyNum = {0, 0, 0};
    const auto season = Now(service, uid);
    if (!season) return view;
    const Ladder::Place place = Ladder::Of(service, uid, season->name, season->needs);
    const auto sale = Calendar::Find(service, uid, "war token sale");
    const int64_t now = service.Now() / 1000;
    view.seasonIndex = season->index;
    view.special = IsAdvanced(service, uid, *season);
    view.wartokenLevel = place.level;
    view.wartokenExp = static_cast<int>(std::min<int64_t>(place.exp, INT32_MAX));
    view.wartokenItem = Taken(service, uid, *season, false);
    view.wartokenSpecialItem = Taken(service, uid, *season, true);
    view.surplusBuyTime = sale ? static_cast<int>(sale->end - now) : 0;
    view.surplusGainTime = static_cast<int>(season->end - now);
    for (int pack : {Advanced, MasterUpgrade, Master})
        view.buyNum[static_cast<size_t>(pack - Advanced)] = CountOf(service, uid, *season, pack);
    return view;
}

// Takes what the request asks for, and returns the places, from 0.
std::vector<int> Take(Service& service, const std::string& uid, const Season& season, bool isSpecial,
                      const C2S_WartokenGain& request) {
    const std::string track = TrackOf(season, isSpecial);
    const int reached = isSpecial && !IsAdvanced(service, uid, season) ? 0 : LevelOf(service, uid, season);
    if (request.gainAll == 1) {
        const auto states = Claims::States(service, uid, track, reached, reached);
        return std::ranges::count(states, int{Claims::Ready}) > 0
                   ? Claims::TakeAll(service, uid, track, reached)
                   : std::vector<int>();
    }
    if (isSpecial != (request.isSpecial == 1)) return {};
    Claims::Take(service, uid, track, request.boxIndex, reached);
    return {request.boxIndex};
}

std::vector<Goods::Good> GoodsAt(const Season& season, const std::vector<int>& common,
                                 const std::vector<int>& special) {
    std::vector<Goods::Good> goods;
    for (int place : common) {
        const auto& row = *season.rows.at(static_cast<size_t>(place));
        goods.push_back({row.CommonType, row.CommonConfig, row.CommonNum});
    }
    for (int place : special) {
        const auto& row = *season.rows.at(static_cast<size_t>(place));
        std::ranges::move(Goods::GoodsOf(row.SpecialType, row.SpecialConfig, row.SpecialNum),
                          std::back_inserter(goods));
    }
    return goods;
}

void OnGain(Service& service, Session& session, const C2S_WartokenGain& request) {
    const std::string& uid = session.uid;
    S2C_WartokenGain reply;
    S2C_OpenBox given;
    const bool isGiven = Answer(service, session, reply, [&] {
        const auto season = Now(service, uid);
        // The panel may still show the last season.
        if (!season || season->index != request.seasonIndex) throw Refused{ApiMessage::NotOpen};
        const std::vector<int> common = Take(service, uid, *season, false, request),
                               special = Take(service, uid, *season, true, request);
        if (common.empty() && special.empty()) throw Refused{ApiMessage::Taken};
        given = Packs::GiveOrWorth(service, uid, GoodsAt(*season, common, special));
        ListGoods(given, reply);
        reply.wartokenItem = Taken(service, uid, *season, false);
        reply.wartokenSpecialItem = Taken(service, uid, *season, true);
        reply.gainWartokenIndex = common;
        reply.gainWartokenSpecialIndex = special;
    });
    if (isGiven) Goods::TellBalances(service, session, given);
}

void OnView(Service& service, Session& session, const C2S_WartokenView&) {
    Tell(session, View(service, session.uid));
}

const MessageHandler gain(&OnGain), view(&OnView);

const LoginPart warToken([](Service& service, const std::string& uid, S2C_Login& login) {
    login.wartoken = View(service, uid);
});

}  // namespace

void Passes::GainActivity(Service& service, const std::string& uid, int points, int64_t time) {
    if (const auto season = At(service, uid, time)) Ladder::Gain(service, uid, season->name, points);
}

std::vector<Goods::Good> Passes::LeftOfWarToken(Service& service, const std::string& uid) {
    const std::string seen = "war token seen";  // the season in which the account was last seen
    const auto now = Now(service, uid);
    const auto last = static_cast<int>(Periods::Number(service, uid, seen, Periods::Ever));
    if (!now || last == now->round) return {};
    Periods::SetNumber(service, uid, seen, Periods::Ever, now->round);
    if (last == 0 || last > now->round) return {};  // a clock that was set back ends nothing
    const Season season(last);
    C2S_WartokenGain all;
    all.gainAll = 1;
    const std::vector<int> common = Take(service, uid, season, false, all),
                           special = Take(service, uid, season, true, all);
    Periods::ForgetBefore(service, uid, "war token", last);  // this one goes on if the clock was ahead
    return GoodsAt(season, common, special);
}

}  // namespace vobrk
