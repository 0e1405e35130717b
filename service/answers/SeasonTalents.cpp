// A season's talents. Each of its levels brings a point, which can be spent on every page. Talents count only
// in the season's runs (Loadout.h), and are gone after it; pages that were bought stay.
#include "game/run/loadouts/SeasonTalents.h"

#include "engine/base/Text.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/Settings.h"
#include "game/words/NameRule.h"
#include "service/Goods.h"
#include "service/answers/Season.h"
#include "service/kit/Answer.h"
#include "service/kit/Periods.h"

namespace vobrk {

namespace {

using Learned = SeasonTalents::Learned;

constexpr int pages = 2;
constexpr int crystal = static_cast<int>(MoneyType::Crystal);

// Pages that were bought or have a name.
const KeptTable seasonPages(
    "CREATE TABLE IF NOT EXISTS seasonPages(uid TEXT, page INTEGER, name TEXT, PRIMARY KEY(uid, page))");

std::optional<std::string> NameOf(Service& service, const std::string& uid, int page) {
    auto rows = service.database.Run("SELECT name FROM seasonPages WHERE uid = ? AND page = ?", {uid, page});
    return rows.empty() ? std::nullopt : std::optional(rows[0].Text(0));
}
void SetName(Service& service, const std::string& uid, int page, const std::string& name) {
    service.database.Run("INSERT OR REPLACE INTO seasonPages VALUES(?, ?, ?)", {uid, page, name});
}

bool IsOpen(Service& service, const std::string& uid, int page) {
    return page == 0 || NameOf(service, uid, page).has_value();
}
void NeedOpen(Service& service, const std::string& uid, int page) {
    if (page < 0 || page >= pages) throw Refused{ApiMessage::NoSuchTalentPage};
    if (!IsOpen(service, uid, page)) throw Refused{ApiMessage::TalentPageIsLocked};
}

// These are counters of the season, so the next one starts without talents.
std::string LevelName(const Season& season, int page, int talent) {
    return season.Name(Text("talent {0} {1}", page, talent));
}
std::string WornName(const Season& season) { return season.Name("talent page"); }

int Worn(Service& service, const std::string& uid, const Season& season) {
    return static_cast<int>(Periods::Number(service, uid, WornName(season), Periods::Ever));
}

// In the order of the table: the client brings them into a run in the order in which it is told.
Learned Of(Service& service, const std::string& uid, const Season& season, int page) {
    Learned learned;
    for (const SeasonTalentConfigRow& talent : SeasonTalentConfig::Instance->rowList()) {
        const int64_t level =
            Periods::Number(service, uid, LevelName(season, page, talent.ID), Periods::Ever);
        if (level < 1) continue;
        S2C_TalentData& data = learned.emplace_back();
        data.talentId = talent.ID;
        data.level = static_cast<int>(level);
    }
    return learned;
}

void SetLevel(Service& service, const std::string& uid, const Season& season, int page, int talent,
              int level) {
    Periods::SetNumber(service, uid, LevelName(season, page, talent), Periods::Ever, level);
}

S2C_SeasonTalentPage PageOf(Service& service, const std::string& uid, const Season& season) {
    S2C_SeasonTalentPage reply;
    reply.rtCode = ApiMessage::Success;
    const int page = Worn(service, uid, season);
    reply.talentPageData.id = page;
    reply.talentPageData.isWear = true;
    reply.talentPageData.talentDataArray = Of(service, uid, season, page);
    reply.talentNum =
        Seasons::Level(service, uid, season) - SeasonTalents::PointsIn(reply.talentPageData.talentDataArray);
    return reply;
}

void Describe(Service& service, const std::string& uid, const Season& season, S2C_SeasonTalent& reply) {
    std::vector<int> states;
    std::vector<BaseProtocol::String> names;
    for (int page = 0; page < pages; page++) {
        states.push_back(IsOpen(service, uid, page));
        names.push_back(NameOf(service, uid, page).value_or(""));
    }
    reply.talentPageStateArray = states;
    reply.talentPageNameArray = names;
    reply.talentNum = PageOf(service, uid, season).talentNum;
    reply.talentPage = Worn(service, uid, season);
}

// Answers with the page that is worn afterwards.
void ChangePage(Service& service, const Session& session, const std::function<void(const Season&)>& change) {
    S2C_SeasonTalentPage reply;
    Answer(service, session, reply, [&] {
        const Season season = Season::Need(service, session.uid);
        change(season);
        reply = PageOf(service, session.uid, season);
    });
}

void OnOverview(Service& service, Session& session, const C2S_SeasonTalent&) {
    S2C_SeasonTalent reply;
    const bool isThere = Answer(service, session, reply, [&] {
        Describe(service, session.uid, Season::Need(service, session.uid), reply);
    });
    if (isThere) ChangePage(service, session, [](const Season&) {});  // the overview doesn't contain the page
}

void OnPage(Service& service, Session& session, const C2S_SeasonTalentPage& request) {
    ChangePage(service, session, [&](const Season& season) {
        NeedOpen(service, session.uid, request.talentPage);
        Periods::SetNumber(service, session.uid, WornName(season), Periods::Ever, request.talentPage);
    });
}

void OnUnlock(Service& service, Session& session, const C2S_SeasonUnLockTalentPage& request) {
    S2C_SeasonTalent reply;
    const bool isDone = Answer(service, session, reply, [&] {
        const Season season = Season::Need(service, session.uid);
        if (request.talentPage < 1 || request.talentPage >= pages ||
            IsOpen(service, session.uid, request.talentPage))
            throw Refused{ApiMessage::NoSuchTalentPage};
        Goods::Pay(service, session.uid, crystal,
                   BaseSettingConfig::Instance->Get("SeasonTalentPage")->Value1);
        SetName(service, session.uid, request.talentPage, "");
        Describe(service, session.uid, season, reply);
    });
    if (isDone) Goods::TellBalances(service, session, std::vector{crystal});
}

void OnReset(Service& service, Session& session, const C2S_SeasonResetTalentPage& request) {
    S2C_SeasonTalentPage reply;
    reply.rtCode = service.Step([&] {
        const Season season = Season::Need(service, session.uid);
        NeedOpen(service, session.uid, request.talentPage);
        for (const S2C_TalentData& talent : Of(service, session.uid, season, request.talentPage))
            SetLevel(service, session.uid, season, request.talentPage, talent.talentId, 0);
        reply = PageOf(service, session.uid, season);
    });
    if (reply.rtCode == ApiMessage::Success) reply.rtCode = ApiMessage::WasReset;
    Tell(session, reply);
}

void OnRename(Service& service, Session& session, const C2S_SeasonReNameTalentPage& request) {
    S2C_SeasonReNameTalentPage reply;
    reply.talentPageName = request.talentPageName;
    Answer(service, session, reply, [&] {
        NeedOpen(service, session.uid, request.talentPage);
        if (FaultInPageName(request.talentPageName) != NameFault::None)
            throw Refused{ApiMessage::WrongRequest};
        SetName(service, session.uid, request.talentPage, request.talentPageName);
    });
}

void OnLevelUp(Service& service, Session& session, const C2S_SeasonUpGradeTalent& request) {
    using LevelUp = TalentUtil::LevelUp;
    constexpr int toTheTop = 1;
    ChangePage(service, session, [&](const Season& season) {
        const std::string& uid = session.uid;
        NeedOpen(service, uid, request.talentPage);
        const auto* talent = SeasonTalentConfig::Instance->TryGet(request.talentID);
        if (!talent) throw Refused{ApiMessage::WrongRequest};
        const Learned learned = Of(service, uid, season, request.talentPage);
        std::string reason;
        switch (SeasonTalents::CanLevelUp(*talent, learned, reason)) {
            case LevelUp::Can:
                break;
            case LevelUp::IsFull:
                throw Refused{ApiMessage::TalentIsFull};
            case LevelUp::Conflicts:
                throw Refused{ApiMessage::TalentsConflict};
            default:
                throw Refused{ApiMessage::NeedsOtherTalents};
        }
        const int level = SeasonTalents::LevelOf(learned, talent->ID),
                  next = request.upGradeType == toTheTop ? talent->Level : level + 1,
                  points = Seasons::Level(service, uid, season) - SeasonTalents::PointsIn(learned);
        if (points < talent->TalentCostNum * (next - level)) throw Refused{ApiMessage::NoTalentPoints};
        SetLevel(service, uid, season, request.talentPage, talent->ID, next);
    });
}

const MessageHandler overview(&OnOverview), page(&OnPage), unlock(&OnUnlock), reset(&OnReset),
    rename(&OnRename), levelUp(&OnLevelUp);

const Seasons::Part worn([](Service& service, const std::string& uid, const Season& season,
                            S2C_SeasonAdventureInfo& info) {
    info.talentData = PageOf(service, uid, season);
});

}  // namespace

}  // namespace vobrk
