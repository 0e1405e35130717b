#pragma once
#include <cstdlib>
#include <type_traits>

#include "service/kit/ModeRun.h"

namespace vobrk {

// Adds a place to the lists of a ranking's reply, as far as it has them.
template <class Reply>
void ListRun(const Ranks::Entry& entry, const Party& party, Reply& reply) {
    auto add = [](auto& list, const std::string& text) {
        if constexpr (std::is_same_v<decltype(list), BaseProtocol::Ints&>)
            list.push_back(std::atoi(text.c_str()));
        else
            list.push_back(text);
    };
    add(reply.roomNicknameArray, party.names);
    add(reply.characterName, party.heroes);
    if constexpr (requires { reply.characterLevel; }) add(reply.characterLevel, party.levels);
    if constexpr (requires { reply.characterCardLevel; }) add(reply.characterCardLevel, party.levels);
    add(reply.characterSkin, party.skins);
    add(reply.characterHeadFrame, party.frames);
    if constexpr (requires { reply.rankPlayerUid; }) add(reply.rankPlayerUid, entry.uid);
    if constexpr (requires { reply.gameTime; }) reply.gameTime.push_back(static_cast<int>(entry.time));
    reply.gameResult.push_back(static_cast<int>(entry.result));
}

// A player's own best run, as most rankings list it.
inline BaseProtocol::Strings OwnRun(const Ranks::Entry& entry) {
    const Party party(entry.shown);
    return std::vector<BaseProtocol::String>{party.heroes, party.levels, party.skins,
                                             std::to_string(entry.result), std::to_string(entry.time)};
}

}  // namespace vobrk
