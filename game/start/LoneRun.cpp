#include "game/start/LoneRun.h"

#include "engine/base/Clock.h"
#include "engine/base/Kinds.h"
#include "engine/ui/Elements.h"
#include "engine/view/Input.h"
#include "engine/view/parts/Camera.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/SerializeData.h"
#include "engine/world/World.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/SkillConditions.h"
#include "game/battle/skills/SkillContainer.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SerializeDataKey.h"
#include "game/core/TextUtils.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/start/Initialise.h"

namespace vobrk {

namespace {

void StartTry(const LoneRun& setting) {
    ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;
    RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    run.ClearData();
    auto role = std::make_shared<MyRoleData>();
    role->role = setting.hero;
    run.playerRoleDataDic[1] = role;
    run.randomSeed = static_cast<int>(Clock::UnixMilliseconds());
    SceneLoader::Load(setting.room);
}

}  // namespace

// How the hero is, in one line, and how the run has ended.
class LoneRunLine : public Component, public Elements {
public:
    LoneRun setting;

protected:
    void Awake() override {
        BindElements(Owner());
        SceneLoader::On().afterLoad.Add(On(this, &LoneRunLine::OnSceneLoaded));
        EventDispatcher::Instance().AddListener(EventName::GameEvent::OnFinish,
                                                On(this, &LoneRunLine::OnFinish));
    }
    void Update() override {
        const PropertyHolder* hero = PropertyManager::Instance()->localPlayer.Get();
        if (hero && hero->health) lineText->text = Describe(*hero);
        if (Camera* camera = Camera::Main(); camera && hero) camera->follow = hero->Owner();
        if (!endText->text.empty() && Input::IsPressed(Key::Enter)) {
            endText->text.clear();
            StartTry(setting);
        }
    }

private:
    void OnSceneLoaded() {
        if (setting.isAuto) {
            SceneSerializeData::Instance()->SetValue(SerializeDataKey::AIAutoKey, "OfflinePlayerAITree");
        }
    }
    void OnFinish(bool isWon) { endText->text = Utils::GetTranslationSafely(isWon ? "通关" : "阵亡"); }
    static std::string Describe(const PropertyHolder& hero) {
        const CharacterHealth& health = *hero.health;
        std::string line = Utils::FormatTerm("战况", health.curHP(), health.maxHP, health.curShield(),
                                             health.maxShield, hero.money());
        const BaseWeapon* weapon = hero.equipmentManager->weapon.Get();
        const auto* magazine =
            weapon && weapon->skillContainer ? weapon->skillContainer->bulletNumSkillCondition : nullptr;
        if (magazine) {
            line += Utils::FormatTerm("弹药", magazine->isReloading() ? 0 : magazine->curCilp,
                                      magazine->clipCapacity);
        }
        return line;
    }

    EL(Label, lineText);
    EL(Label, endText);
};

namespace {
const Kinds<Component>::Of<LoneRunLine> registered;
}

void LoneRun::Begin() const {
    Initialise();
    SceneObject* line = World::Instantiate("^^LoneRunLine.prefab");
    World::KeepAcrossScenes(line);
    line->Find("LoneRunLine")->GetComponent<LoneRunLine>()->setting = *this;
    StartTry(*this);
}

}  // namespace vobrk
