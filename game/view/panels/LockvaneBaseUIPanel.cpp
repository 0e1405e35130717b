#include "game/view/panels/LockvaneBaseUIPanel.h"

#include <algorithm>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Log.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/lockstep/LockvaneInput.h"

namespace vobrk {

void LockvaneBaseUIPanel::LockvaneAwake() {
    if (isPending) Log::Error("{0}重复初始化", GetSpecialName());
    isPending = true;
    awakeUISelectTick = MyLockvaneManager::uiSelectTick();
    uiSelectTicks.clear();
}

void LockvaneBaseUIPanel::OnSyncedInput() {
    const IInput& input = *InputManager::Instance();
    LockvaneInput::SetInt(BaseInputController::LockvaneUISelectTick, input.UIOtherMessageTickKey());
    LockvaneInput::SetString(BaseInputController::LockvaneUISelect, input.UIOtherMessage());
}

void LockvaneBaseUIPanel::OnStepUpdate(const std::vector<const InputData*>& inputs) {
    const int now = std::max(MyLockvaneManager::uiSelectTick(), 1);
    for (const InputData* record : inputs) {
        const int key = record->GetInt(BaseInputController::LockvaneUISelectTick);
        int& last = uiSelectTicks.try_emplace(record->ownerID, awakeUISelectTick).first->second;
        if (key <= last || key > now) continue;  // heard already, or no honest client's
        last = key;
        const std::string text = record->GetString(BaseInputController::LockvaneUISelect);
        if (!text.empty()) Hear(*record, text, record->ownerID == LockvaneManager::smallestAndActiveId());
        if (!isPending) return;
    }
}

void LockvaneBaseUIPanel::Hear(const InputData& record, const std::string& text, bool isMasterClient) {
    Contained("LockvaneBaseUIPanel OnStepUpdate", [&] {
        const std::vector<std::string> parts = Split(text, '_');
        const int type = BaseTypeTranslate::ToInt(parts[0]);
        const std::string& msg = parts.at(1);
        if (isMasterClient) OnMasterClientUIMessage(type, msg);
        OnClientUIMessage(record.ownerID, type, msg);
    });
    IInput& input = *InputManager::Instance();
    const auto self = LockvaneManager::LocalPlayer();
    if (self && self->id == record.ownerID && input.UIOtherMessage() == text)
        input.ResetUIOtherMessage(0, "");
}

bool LockvaneBaseUIPanel::LockvaneEnd() {
    if (!std::exchange(isPending, false)) return false;
    HidePanel();
    InputManager::Instance()->ResetUIOtherMessage(0, "");
    MyLockvaneManager::SetLockvaneUISelect(nullptr);
    return true;
}

void LockvaneBaseUIPanel::OnDestroy() {
    if (MyLockvaneManager::play->lockvaneUISelect == this) MyLockvaneManager::SetLockvaneUISelect(nullptr);
    BaseUIPanel::OnDestroy();
}

bool LockvaneUISelectUtil::IsMasterClient() { return LockvaneManager::isArbitrationPlayer(); }

}  // namespace vobrk
