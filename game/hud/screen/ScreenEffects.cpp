#include "engine/base/Kinds.h"
#include "engine/ui/Animate.h"
#include "engine/world/FieldReader.h"
#include "game/account/UserDataManager.h"
#include "game/core/EventBehaviour.h"
#include "game/core/EventName.h"
#include "game/core/ParceloManager.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

// Something over the whole screen: frost on the glass, red edges. The player can switch some off.
class ScreenEffectUI : public EventBehaviour {
public:
    void Set(bool isWanted) {
        showing = isWanted;
        Refresh();
    }

protected:
    void ReadFields(FieldReader& reader) override { reader.Read("canBeSwitchedOff", canBeSwitchedOff); }
    void Awake() override {
        GetComponent<Widget>()->alpha = 0;
        if (!canBeSwitchedOff) return;
        blocked = UserDataManager::Instance()->HideDevazaScreenEffect == 1;
        AddListener(EventName::UserDataEvent::OnHideDevazaScreenEffect, Listener<bool>([this](bool isOff) {
                        blocked = isOff;
                        Refresh();
                    }));
    }

private:
    void Refresh() { Animate::Fade(*Owner(), showing && !blocked ? 1 : 0, 0.3f); }

    bool canBeSwitchedOff = false;
    bool showing = false, blocked = false;
};
const Kinds<Component>::Of<ScreenEffectUI> effect;

// The effects of the local player's buffs, each from its template.
class ScreenEffects : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        AddListener(EventName::GameEvent::OnUseScreenSkill, On(this, &ScreenEffects::OnUseScreenSkill));
        // A hero who has left by the gate still has the buff, so its effect is switched off here.
        AddListener(EventName::GameEvent::OnFinish, Listener<bool>([this](bool) {
                        for (auto& [address, effect] : effects)
                            if (effect) effect->Set(false);
                    }));
    }

private:
    void OnUseScreenSkill(const std::string& address, bool isShown) {
        auto [place, isNew] = effects.try_emplace(address);
        if (isNew) {
            SceneObject* made = ParceloManager::Instance()->LoadAndInstantiateSync(
                address, UnloadChoice::UnloadWhenSceneChange, Owner());
            place->second = made ? made->GetComponent<ScreenEffectUI>() : nullptr;
        }
        if (place->second) place->second->Set(isShown);
    }

    std::map<std::string, Ref<ScreenEffectUI>> effects;
};
const PanelClass<ScreenEffects> registered;

}  // namespace

}  // namespace vobrk
