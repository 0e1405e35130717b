#include "engine/base/AlsoCall.h"
#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Kinds.h"
#include "game/core/Conversions.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/Later.h"

namespace vobrk {

namespace {

// Destroys a trigger when it has gone off, or "DestroyDelayTime" later.
class DestroyAfterTrigger : public Component {
protected:
    void Awake() override {
        trigger = GetComponent<BaseTrigger>();
        AlsoCall(trigger->onTrigger, [this] { OnTrigger(); });
    }

private:
    void OnTrigger() {
        if (trigger->isDestroy) return;
        const std::string delay = trigger->FindValue(SerializeDataKey::DestroyDelayTimeKey);
        if (delay.empty() || delay == "0") return trigger->Destroy();
        Later(Utils::ToMilliFP(BaseTypeTranslate::ToInt(delay)), [trigger = LifeRef(trigger)] {
            if (trigger && !trigger->isDestroy) trigger->Destroy();
        });
    }

    BaseTrigger* trigger = nullptr;
};
const Kinds<Component>::Of<DestroyAfterTrigger> registered;

}  // namespace

}  // namespace vobrk
