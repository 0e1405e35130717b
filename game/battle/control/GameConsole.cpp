#include "game/battle/control/GameConsole.h"

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Kept.h"
#include "engine/base/Text.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

static Kept<std::string> GMCommand{Lifetime::Process};

static bool IsAllowed(CommandType type) {
    using enum CommandType;
    const bool isHarmless =
        type == DestroyCard || type == HandUpMode || type == DisableHandUpMode || type == AutoAIMode;
    return isHarmless || RoomCustomDataManager::Instance()->IsDeveloperRoom();
}

void GameConsole::SetCommand(CommandType type, const std::string& str) {
    const PropertyHolder* player = PropertyManager::LocalPlayer();
    if (!CustomLockvaneManager::instance() || !player || !player->inputController) return;
    *GMCommand = Text("{0}${1}${2}", static_cast<int>(type), str, player->inputController->commandIndex);
}

const std::string& GameConsole::GetCommand() { return *GMCommand; }

void GameConsole::HandleCommand(const std::string& command, PropertyHolder& holder) {
    const auto parts = Split(command, '$');
    if (parts.size() < 3) return;
    const int index = BaseTypeTranslate::ToInt(parts[2]);
    if (index < holder.inputController->commandIndex) return;
    if (holder.isLocalPlayer()) GMCommand->clear();
    holder.inputController->commandIndex = index + 1;
    const auto type = static_cast<CommandType>(BaseTypeTranslate::ToInt(parts[0]));
    if (IsAllowed(type)) ConsoleCommand::Run(type, holder, parts[1]);
}

}  // namespace vobrk
