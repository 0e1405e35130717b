// Weapons that have a different move for each blow in a row.
#include "engine/base/Kinds.h"
#include "engine/ui/parts/GlidroSequence.h"
#include "engine/world/FieldReader.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/view/weapons/BaseWeaponRenderController.h"

namespace vobrk {

namespace {

class ComboWeaponRenderController : public BaseWeaponRenderController {
public:
    enum class AnimationType { Knife, Spear, Hammer, Boxing };

    void RefreshAnimation() override { FitAll(animationList, 0.15f); }
    void Stop() override {}

protected:
    // The blade moves with the first child of the sequence's object.
    struct AnimationData {
        AnimationType animationType = AnimationType::Knife;
        Ref<GlidroSequence> sequence;
        SceneObject* AccumulateSequence = nullptr;
    };
    using AnimationList = std::vector<AnimationData>;

    // animationList: [{"type": 0, "sequence": {"o": "Render/Cut"}}, …]
    void ReadFields(FieldReader& reader) override {
        BaseWeaponRenderController::ReadFields(reader);
        ReadList(reader, "animationList", animationList);
    }
    void OnFire(bool, int index) override {
        if (!LockvaneManager::IsReconnecting()) Tell(Strike(animationList, index, knifeRenderTra.Get()));
    }

    static void ReadList(FieldReader& reader, std::string_view name, AnimationList& list) {
        const Json* items = reader.Find(name);
        if (!items) return;
        list.clear();
        for (const Json& item : items->Items()) {
            FieldReader one = reader.Inner(item);
            AnimationData& data = list.emplace_back();
            one.Read("type", data.animationType);
            one.Read("sequence", data.sequence);
            one.Finish();
            if (!data.sequence) item.Fail("it needs a sequence");
            if (data.sequence->Owner()->ChildCount() == 0) item.Fail("the sequence has nothing to move");
            data.AccumulateSequence = data.sequence->Owner()->Child(0);
        }
    }

    void FitAll(AnimationList& list, float shortest) const {
        for (AnimationData& data : list) {
            Fit(*data.sequence,
                std::max(SwingTime(), shortest) / static_cast<float>(std::max(data.sequence->loop, 1)));
        }
    }

    // Returns the kind of the move, or nothing if this blow has none.
    std::optional<AnimationType> Strike(AnimationList& list, int index, SceneObject* blade) const {
        if (index < 0 || index >= static_cast<int>(list.size()) || !blade) return {};
        AnimationData& data = list[static_cast<size_t>(index)];
        blade->SetParent(data.AccumulateSequence);
        blade->localRotation = knifeAngle;
        blade->localPosition = {};
        data.sequence->Play();
        return data.animationType;
    }
    // Moves the hands along with a hammer.
    void Tell(std::optional<AnimationType> type) const {
        if (type != AnimationType::Hammer || !weapon->holder()) return;
        Raise(Text("{0}{1}", EventName::GameEvent::OnHammerWeaponUse, weapon->holder()->index));
    }

    AnimationList animationList;  // for each blow in the row
};
const Kinds<Component>::Of<ComboWeaponRenderController> combo;

// A pair of gloves. They strike in turn or together.
class ComboBoxingWeaponRenderController : public ComboWeaponRenderController {
public:
    void RefreshAnimation() override {
        ComboWeaponRenderController::RefreshAnimation();
        FitAll(animationList1, 0.2f);
    }

protected:
    // animationList1, knife1: the same for the other glove
    void ReadFields(FieldReader& reader) override {
        ComboWeaponRenderController::ReadFields(reader);
        ReadList(reader, "animationList1", animationList1);
        reader.Read("knife1", knifeRenderTra1);
    }
    void OnFire(bool, int index) override {
        if (LockvaneManager::IsReconnecting()) return;
        const auto type = StrikeNext(index);
        if (type == AnimationType::Spear || type == AnimationType::Hammer) StrikeNext(index);
        Tell(type);
    }

private:
    std::optional<AnimationType> StrikeNext(int index) {
        const bool isFirst = std::exchange(boxingIndex, 1 - boxingIndex) == 0;
        return isFirst ? Strike(animationList, index, knifeRenderTra.Get())
                       : Strike(animationList1, index, knifeRenderTra1.Get());
    }

    AnimationList animationList1;
    Ref<SceneObject> knifeRenderTra1;
    int boxingIndex = 0;
};
const Kinds<Component>::Of<ComboBoxingWeaponRenderController> boxing;

}  // namespace

}  // namespace vobrk
