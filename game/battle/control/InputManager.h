#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/battle/control/TextCommand.h"

namespace vobrk {

class IInput;

// Keeps the device, and writes and reads text commands.
class InputManager {
public:
    static IInput* Instance();  // never none
    static void SetInstance(std::unique_ptr<IInput> input);

    // Sends what the local player has decided in a panel, with the next inputs.
    static void Send(const std::string& command);
    static void Send(OtherMessageKeyValue code, const std::string& data = {}) {
        Send(GetOtherMessage(code, data));
    }
    static bool IsSending();  // the local player's entity hasn't heard all of it yet

    static std::string GetOtherMessage(OtherMessageKeyValue code, const std::string& data = {});
    static std::string GetCardShopOtherMessage(const std::vector<int>& selectArray);
    static std::string GetBigMapMoveOtherMessage(int pathIndex, int pathPosIndex, int commandId);
    static std::string GetBigMapEnterOtherMessage(int commandId);
    static std::string GetThrowCardOtherMessage(int throwCardIndex);
    static std::string GetResetCardRewardOtherMessage(const std::string& rewardStr);
    static std::string GetIDBStoreOtherMessage(int action, const std::string& strParam);
    static std::string GetGameDreamDramaSummerOtherMessage(int action, const std::string& message);
    static std::string GetStuckDetachOtherMessage();
    static std::string GetLootOtherMessage(int action, int lootBoxIndex,
                                           const std::vector<int>& gridIndexList, int controlType);
    static std::string GetEvacuateOtherMessage(int action);

    static std::vector<int> GetCardShopSelectArray(const std::string& data);
    static OtherMessageKeyValue GetOtherMessageKeyValue(const std::string& otherMessage, std::string& data);
};

}  // namespace vobrk
