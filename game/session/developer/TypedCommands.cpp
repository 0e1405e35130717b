#include "game/session/developer/TypedCommands.h"

#include "game/account/connection/TutorialMenuMgr.h"
#include "game/battle/control/GameConsole.h"

namespace vobrk {

void RunTypedCommand(const std::string& text) {
    struct Command {
        std::string_view begin;
        void (*run)(const std::string& id);
    };
    static constexpr Command commands[] = {
        {"QKTM_Scene_", [](auto& id) { TutorialMenuMgr::Instance()->EnterGame(id); }},
        {"QKTM_Weapon_", [](auto& id) { GameConsole::SetCommand(CommandType::Weapon, id); }},
        {"QKTM_Card_", [](auto& id) { GameConsole::SetCommand(CommandType::Card, id); }},
        {"QKTM_Bottle_", [](auto& id) { GameConsole::SetCommand(CommandType::Bottle, id); }}};
    for (const Command& command : commands) {
        if (text.starts_with(command.begin)) command.run(text.substr(command.begin.size()));
    }
}

}  // namespace vobrk
