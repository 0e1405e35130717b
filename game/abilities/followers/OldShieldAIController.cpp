#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SerializeData.h"
#include "game/battle/Looks.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/rules/CampManager.h"
#include "game/config/tables/Properties.h"
#include "game/core/Conversions.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/OwnTimer.h"

namespace vobrk {

namespace {

// Keeps a piece of a shield at its place around the owner. The pieces turn with the owner's aim, but only
// within a quarter turn. The ring looks the same after each quarter, so it seems to turn all the way round.
class OldShieldAIController : public GameBehaviour, public ICloneObj, public IPropertyHolderProcess {
public:
    void Init(const BaseCloneData& baseCloneData) override {
        auto* record = dynamic_cast<const PropertyHolderCloneData*>(&baseCloneData);
        PropertyHolder* owner = record ? record->holder : nullptr;
        belongHolder = owner;
        if (!owner) return;
        CampManager::SetSelfCamp(Owner(), owner->Owner()->layer);
        offset = baseOffset * owner->scaleMul;
        lvTransform2D()->SetPosition(owner->lvTransform2D()->position() + offset);
        lvTransform2D()->ForceSetPosition();
        if (look) look->Join(shieldType, *owner, offset, baseRotation);
    }

    void InitAfterPropertyHolderStart() override {
        LockvaneManager::Timer().RemoveTimer(std::exchange(propertyHolder->autoDestroyTimerIndex, -1));
        lifeTimer.Set(
            [this] { propertyHolder->Destroy(); },
            Utils::ToMilliFP(propertyHolder->propertyConfigRow->LiveTime) + propertyHolder->addLiveTime);
        if (look) look->Show();
    }

    void OnSyncedUpdate() override {
        const PropertyHolder* owner = belongHolder.Get();
        if (!owner || owner->isDead() || owner->isDisappear()) {
            return propertyHolder->DestroyProperty(true, true);
        }
        FP angle = owner->physicsController ? owner->physicsController->direction1RotationZ : FP();
        if (angle < 0) angle += 360;
        angle = (angle + 45) % 90 - 45;
        lvTransform2D()->SetPosition(owner->lvTransform2D()->position() +
                                     LvVector2::RotateByOrigin(offset, angle));
        lvTransform2D()->SetRotation(baseRotation + angle);
    }

    void OnCharacterDead() override {
        lifeTimer.Remove();
        if (look) look->Leave();
    }

protected:
    void ReadFields(FieldReader& reader) override {
        int type = 0;
        if (!reader.Read("shieldType", type)) return;
        if (type != 0 && type != 1) reader.Fail("shieldType is 0 or 1");
        shieldType = static_cast<IShieldLook::ShieldType>(type);
    }
    void Awake() override {
        GameBehaviour::Awake();
        propertyHolder->isShield = true;
        look = GetComponent<IShieldLook>();
        auto read = [this](std::string_view key) {
            const std::string* value = GetComponent<SerializeData>()->FindValue(key);
            return value ? BaseTypeTranslate::ToInt(*value) : 0;
        };
        baseOffset = {Utils::ToMilliFP(read("OffsetX")), Utils::ToMilliFP(read("OffsetY"))};
        baseRotation = read("BaseRotation");
    }

private:
    IShieldLook* look = nullptr;
    IShieldLook::ShieldType shieldType{};
    LifeRef<PropertyHolder> belongHolder;
    LvVector2 baseOffset, offset;  // `offset` depends on the owner's size
    FP baseRotation;
    OwnTimer lifeTimer;
};

const Kinds<Component>::Of<OldShieldAIController> registered;

}  // namespace

}  // namespace vobrk
