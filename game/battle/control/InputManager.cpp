#include "game/battle/control/InputManager.h"

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Kept.h"
#include "engine/base/Text.h"
#include "game/battle/control/IInput.h"

namespace vobrk {

static Kept<std::unique_ptr<IInput>> device{Lifetime::Process};

IInput* InputManager::Instance() {
    if (!*device) *device = std::make_unique<IInput>();
    return device->get();
}

void InputManager::SetInstance(std::unique_ptr<IInput> input) { *device = std::move(input); }

void InputManager::Send(const std::string& command) { Instance()->SetOtherMessage(command); }

bool InputManager::IsSending() { return !Instance()->OtherMessage().empty(); }

// A text command is its code, then "_" and its data.

std::string InputManager::GetOtherMessage(OtherMessageKeyValue code, const std::string& data) {
    const int number = static_cast<int>(code);
    return data.empty() ? Text("{0}", number) : Text("{0}_{1}", number, data);
}

std::string InputManager::GetCardShopOtherMessage(const std::vector<int>& selectArray) {
    return "0_" + Join(selectArray, "$");
}

std::string InputManager::GetBigMapMoveOtherMessage(int pathIndex, int pathPosIndex, int commandId) {
    return GetOtherMessage(OtherMessageKeyValue::BigMapMove,
                           Text("{0}_{1}_{2}", pathIndex, pathPosIndex, commandId));
}

std::string InputManager::GetBigMapEnterOtherMessage(int commandId) {
    return GetOtherMessage(OtherMessageKeyValue::BigMapEnter, Text("{0}", commandId));
}

std::string InputManager::GetThrowCardOtherMessage(int throwCardIndex) {
    return GetOtherMessage(OtherMessageKeyValue::ThrowCard, Text("{0}", throwCardIndex));
}

std::string InputManager::GetResetCardRewardOtherMessage(const std::string& rewardStr) {
    return "11_" + rewardStr;
}

std::string InputManager::GetIDBStoreOtherMessage(int action, const std::string& strParam) {
    return GetOtherMessage(OtherMessageKeyValue::IDBStore, Text("{0}_{1}", action, strParam));
}

std::string InputManager::GetGameDreamDramaSummerOtherMessage(int action, const std::string& message) {
    return GetOtherMessage(OtherMessageKeyValue::DreamDramaSummer, Text("{0}_{1}", action, message));
}

std::string InputManager::GetStuckDetachOtherMessage() {
    return GetOtherMessage(OtherMessageKeyValue::StuckDetach);
}

std::string InputManager::GetLootOtherMessage(int action, int lootBoxIndex,
                                              const std::vector<int>& gridIndexList, int controlType) {
    return GetOtherMessage(OtherMessageKeyValue::Loot, Text("{0}_{1}_{2}_{3}", action, lootBoxIndex,
                                                            Join(gridIndexList, "^"), controlType));
}

std::string InputManager::GetEvacuateOtherMessage(int action) {
    return GetOtherMessage(OtherMessageKeyValue::Evacuate, Text("{0}", action));
}

std::vector<int> InputManager::GetCardShopSelectArray(const std::string& data) {
    std::vector<int> selected;
    for (const std::string& part : Split(data, '$')) selected.push_back(BaseTypeTranslate::ToInt(part));
    return selected;
}

OtherMessageKeyValue InputManager::GetOtherMessageKeyValue(const std::string& otherMessage,
                                                           std::string& data) {
    data.clear();
    if (otherMessage.empty()) return OtherMessageKeyValue::None;
    const size_t end = otherMessage.find('_');
    if (end != std::string::npos) data = otherMessage.substr(end + 1);
    return static_cast<OtherMessageKeyValue>(BaseTypeTranslate::ToInt(otherMessage.substr(0, end)));
}

}  // namespace vobrk
