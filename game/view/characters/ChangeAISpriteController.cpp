#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "game/app/SpriteManager.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"

namespace vobrk {

namespace {

// Shows another sprite when one of its entity's numbers changes.
class ChangeAISpriteController : public Component {
protected:
    // ModifyType (1 health, 2 shield, 3 speed in thousandths, 4 whole seconds between attacks), SpriteRen,
    // and dataList: [{"MinValue": 0, "MaxValue": 50, "SpritePath": "Monsters/cracked"}, …]
    void ReadFields(FieldReader& reader) override {
        reader.Read("ModifyType", ModifyType);
        reader.Read("SpriteRen", SpriteRen);
        const Json* list = reader.Find("dataList");
        if (!list) return;
        dataList.clear();
        for (const Json& item : list->Items()) {
            FieldReader one = reader.Inner(item);
            SpriteData& data = dataList.emplace_back();
            one.Read("MinValue", data.MinValue);
            one.Read("MaxValue", data.MaxValue);
            one.Read("SpritePath", data.SpritePath);
            one.Finish();
        }
    }
    void Awake() override {
        propertyHolder = GetComponent<PropertyHolder>();
        SceneObject* sprite = SpriteRen ? nullptr : Owner()->Find("Sprite");
        if (sprite) SpriteRen = sprite->GetComponent<SpriteRenderer>();
    }

private:
    struct SpriteData {
        int MinValue = 0, MaxValue = 0;
        std::string SpritePath;
    };

    void Update() override {
        const std::optional<int> now = ModifyType > 0 && SpriteRen ? Value() : std::nullopt;
        if (!now) return;
        for (const SpriteData& data : dataList) {
            if (data.MinValue <= *now && *now <= data.MaxValue)
                SpriteRen->sprite = SpriteManager::LoadSpriteForce(data.SpritePath);
        }
    }

    std::optional<int> Value() {
        const CharacterHealth* health = propertyHolder->health;
        const EquipmentManager* equipment = propertyHolder->equipmentManager;
        switch (ModifyType) {
            case 1:
                return health ? std::optional(health->curHP()) : std::nullopt;
            case 2:
                return health ? std::optional(health->curShield()) : std::nullopt;
            case 3:
                return (propertyHolder->GetSpeed() * 1000 + FP::Half).AsInt();
            case 4: {
                if (!equipment || !equipment->weapon) return {};
                const int hundredths = (equipment->weapon->attackInterval() * 100 + FP::Half).AsInt();
                return (FP(hundredths) * FP::FromFloat(0.01f)).AsInt();  // rounds a full second to 0
            }
            default:
                Log::Error("没有{0}类型实现", std::exchange(ModifyType, 0));
                return {};
        }
    }

    int ModifyType = 0;
    std::vector<SpriteData> dataList;  // the last one that fits is shown
    Ref<SpriteRenderer> SpriteRen;
    PropertyHolder* propertyHolder = nullptr;
};
const Kinds<Component>::Of<ChangeAISpriteController> registered;

}  // namespace

}  // namespace vobrk
