#pragma once
#include "game/protocol/messages/SeasonTeamMessages.h"
#include "service/answers/Season.h"

// Teams of a season: up to four players who add up their scores. The one who has been a member for longest
// leads, unless that player hasn't come for days: otherwise nobody could let others in.
namespace vobrk::SeasonTeams {

// The present season. First pays and deletes whatever is left of earlier ones.
Season Now(Service& service, const std::string& uid);

struct Team {
    int id = 0;  // 0: none
    std::string name{};
    int frame = 0, emblem = 0;
};
Team Find(Service& service, const Season& season, int id);
Team Of(Service& service, const std::string& uid);
Team Led(Service& service, const std::string& uid);  // or refuses

// How a player looks in lists, as of the last login.
struct Look {
    std::string name{}, frame{}, head{}, hero{}, skin{}, trail{};
    static Look Of(Service& service, const std::string& uid);
    static Look From(const std::string& text);
    std::string ToText() const;
};
struct Member {
    std::string uid;
    int score;
    int64_t seen;  // when the player was there last, in Unix milliseconds
    Look look;
};
std::vector<Member> Members(Service& service, int team);  // those who joined first come first
std::string Leader(Service& service, const std::vector<Member>& members);

// Notes what the others see of a member, and what it adds to the team's score.
void Refresh(Service& service, const std::string& uid, const Season& season);
void NeedSeason(Service& service, const std::string& uid);  // or refuses, as Join does
void Join(Service& service, const std::string& uid, const Season& season, int team);
// Tells all members the present state of the team. A player who was just let in is told that, too.
void TellMembers(Service& service, int team, const std::string& admitted = "");

S2C_SeasonTeamInfo View(Service& service, const Team& team);
S2C_SeasonTeamMessage Wishes(Service& service, const std::string& uid);  // who wants to join, or to have one

// Adds the members' looks to the lists of a message about several teams. SetLooks sets them for one team.
template <class Reply>
void AddLooks(Reply& reply, const std::vector<Member>& members) {
    auto join = [&](auto& list, std::string Look::*part) {
        std::string all;
        for (const Member& member : members) all += (all.empty() ? "" : "|") + member.look.*part;
        list.push_back(all);
    };
    join(reply.playerNameArray, &Look::name);
    join(reply.playerHeadFrameArray, &Look::frame);
    join(reply.playerHeadArray, &Look::head);
    join(reply.playerCharacterNameArray, &Look::hero);
    join(reply.playerSkinArray, &Look::skin);
}
template <class Reply>
void SetLooks(Reply& reply, const std::vector<Member>& members) {
    auto set = [&](auto& list, std::string Look::*part) {
        std::vector<BaseProtocol::String> all;
        for (const Member& member : members) all.push_back(member.look.*part);
        list = all;
    };
    set(reply.playerNameArray, &Look::name);
    set(reply.playerHeadFrameArray, &Look::frame);
    set(reply.playerHeadArray, &Look::head);
    set(reply.playerCharacterNameArray, &Look::hero);
    set(reply.playerSkinArray, &Look::skin);
}

}  // namespace vobrk::SeasonTeams
