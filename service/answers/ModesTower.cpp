// Who gets highest in the tower, alone, by two and by more, and who deepest in the dark.
#include <algorithm>
#include <map>

#include "engine/base/Log.h"
#include "game/config/GameType.h"
#include "game/config/tables/Settings.h"
#include "game/core/Collections.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RankMessages.h"
#include "service/AccountSnapshot.h"
#include "service/answers/ModesTower.h"
#include "service/kit/Answer.h"
#include "service/kit/Contest.h"
#include "service/kit/ModeRun.h"
#include "service/kit/Registered.h"

namespace vobrk {

namespace {

using namespace Climbs;

// What the ranking shows of a run. Those who played it together have an entry each, and share a place.
struct Shown {
    Party party;
    std::string room, cards;

    explicit Shown(const Ranks::Entry& entry) : party(entry.shown) {
        const std::vector<std::string> lines = Split(entry.shown, '\n');
        if (lines.size() < 2) return;
        room = lines[lines.size() - 2];
        cards = lines.back();
    }
    static std::string ToText(const Party& party, const std::string& room, const std::string& cards) {
        return Join(std::vector{party.ToText(), room, cards}, "\n");
    }
};

void SharePlaces(std::vector<Ranks::Entry>& entries) {
    std::map<std::pair<std::string, int64_t>, int> places;
    for (Ranks::Entry& entry : entries) {
        const auto run = std::pair(Shown(entry).room, entry.result);
        entry.place = places.emplace(run, static_cast<int>(places.size()) + 1).first->second;
    }
}

std::vector<Goods::Good> GoodsOf(int place) {
    constexpr int crystal = 4;
    const BaseSettingConfigRow& bands = *BaseSettingConfig::Instance->Get("TowerRankReward");
    const auto band =
        static_cast<size_t>(std::ranges::lower_bound(bands.Value3, place) - bands.Value3.begin());
    if (band >= bands.Value4.size()) return {};
    return {{crystal, "", bands.Value4[band]}};
}

// Who climbs together is compared with parties of that size.
enum Size { Alone, ByTwo, ByMore, Sizes };
Size SizeOf(size_t players) { return players < 2 ? Alone : players == 2 ? ByTwo : ByMore; }

const Contest tower({.name = "tower",
                     .period = Tower::period,
                     .letter = "历练秘境排行奖励",
                     .text = "上周你在历练秘境排行中最好获得第{0}名",
                     .rewardOf = &GoodsOf,
                     .share = &SharePlaces,
                     .lists = Sizes});
const Contest dark({.name = "deep dark",
                    .period = DeepDark::period,
                    .letter = "深暗之塔排行奖励",
                    .text = "上周你在深暗之塔排行中获得第{0}名",
                    .rewardOf = &GoodsOf});

// --- Results

std::string WornCards(Service& service, const std::string& uid) {
    const S2C_Login profile = Snapshot(service, uid);  // also with the first deck, which nobody has made
    for (const NewCardPageData& deck : profile.NewCardPageDataArray) {
        if (deck.isWear) return Join(deck.newCardPackageConfig, "|");
    }
    return "";
}

template <class Climb>
bool Counts(Service& service, const std::string& uid, const C2S_Count& result, const ModeRun& run, int floor,
            int last) {
    constexpr int64_t shortestFloor = 10'000, longestRun = 7 * 24 * 3'600'000;
    if (floor < 1 || result.numOfPeriods != RowAt<Climb>(service.Now()).ID) return false;
    if (floor <= last && run.time >= floor * shortestFloor && run.time <= longestRun) return true;
    Log::Warning("{0} climbs as nobody can", uid);
    return false;
}

const RunHearer climb([](Service& service, const std::string& uid, const C2S_Count& result) {
    const ModeRun run(service, uid, result);
    const auto entry = [&](int floor, const Party& party, const std::string& room, const std::string& cards) {
        return Ranks::Entry{
            .uid = uid, .result = floor, .time = run.time, .shown = Shown::ToText(party, room, cards)};
    };
    if (result.gameType == GameType::Tower) {
        const int last = RowAt<Tower>(service.Now()).TowerLevel.back();
        if (!Counts<Tower>(service, uid, result, run, run.scenes, last)) return;
        Reach<Tower>(service, uid, run.scenes);
        const Party party(service, uid, result);
        tower.Submit(service, entry(run.scenes, party, result.roomId, ""),
                     SizeOf(Split(party.names, '|').size()));
    } else if (result.gameType == GameType::DeepDark) {
        const int floor = run.scenes - 1;  // the town is none
        const int last = DeepDarkMapConfig::Instance->rowList().back().Index - 1;
        if (!Counts<DeepDark>(service, uid, result, run, floor, last)) return;
        Reach<DeepDark>(service, uid, floor);
        C2S_Count lone = result;  // each stands there with their own deck, also who came with others
        lone.roomId = "";
        dark.Submit(service, entry(floor, Party(service, uid, lone), uid, WornCards(service, uid)));
    }
});

// --- Lists

constexpr int mostShown = 100, mostPlayers = 4;

template <class Reply>
void Fill(Reply& reply, Service& service, const std::string& uid, const Contest& contest, int list = 0) {
    std::vector<Ranks::Entry> entries = contest.First(service, mostShown * mostPlayers, list);
    SharePlaces(entries);
    auto own = contest.Own(service, uid, list);
    int shown = 0;
    for (const Ranks::Entry& entry : entries) {
        const Shown run(entry);
        // A party stands there once, as the first of its members has told it.
        if (own && run.room == Shown(*own).room && entry.result == own->result)
            own->time = std::min(own->time, entry.time);
        if (entry.place <= shown || shown == mostShown) continue;
        shown++;
        reply.roomNicknameArray.push_back(run.party.names);
        reply.characterName.push_back(run.party.heroes);
        reply.characterLevel.push_back(run.party.levels);
        reply.characterSkin.push_back(run.party.skins);
        reply.characterHeadFrame.push_back(run.party.frames);
        reply.gameTime.push_back(static_cast<int>(entry.time));
        reply.gameResult.push_back(static_cast<int>(entry.result));
        if constexpr (requires { reply.cardPackageDate; }) reply.cardPackageDate.push_back(run.cards);
    }
    if (own) {
        const Shown best(*own);
        reply.selfBest = std::vector<BaseProtocol::String>{
            best.party.heroes,           best.party.levels,         best.party.skins,
            std::to_string(own->result), std::to_string(own->time), best.cards};
    }
    reply.endTime = static_cast<int>(contest.End(service));
}

void OnRankTower(Service& service, Session& session, const C2S_RankTower& request) {
    S2C_RankTower reply;
    Fill(reply, service, session.uid, tower, SizeOf(static_cast<size_t>(std::max<int>(request.num, 1))));
    Tell(session, reply);
}

void OnRankDark(Service& service, Session& session, const C2S_RankEndless&) {
    S2C_RankEndless reply;
    reply.rtCode = ApiMessage::Success;
    Fill(reply, service, session.uid, dark);
    Tell(session, reply);
}

const MessageHandler rankTower(&OnRankTower), rankDark(&OnRankDark);

}  // namespace

}  // namespace vobrk
