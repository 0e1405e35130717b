#include "engine/ui/Tween.h"
#include "game/battle/Looks.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/hud/WorldFollow.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

// Darkness with a hole around the local player, while something narrows their sight.
class UIFOVMask : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        holeImg->sizeDelta = SizeFor(widest);
        holeImg->SetActive(false);
        *Sight::reduce = [mask = Ref(this)](const std::vector<int>& param, bool isReduced) {
            if (!mask) return;
            auto thousandths = [&](size_t place) { return static_cast<float>(param.at(place)) / 1000; };
            isReduced ? mask->FadeIn(thousandths(0), thousandths(1), param.at(3))
                      : mask->FadeOut(thousandths(2));
        };
    }

private:
    EL(Image, holeImg);  // its children are the darkness beyond

    static constexpr float widest = 2.5f;  // then the hole ends beyond the screen

    // `size` is the hole's share of the screen's height, `alpha` how visible the rest stays, of 255.
    void FadeIn(float size, float seconds, int alpha) {
        PropertyHolder* player = PropertyManager::LocalPlayer();
        if (!player) return;
        auto* follow = holeImg->GetComponent<WorldFollow>();
        follow->target = player->Owner();
        follow->Follow();
        holeImg->SetActive(true);
        holeImg->alpha = static_cast<float>(std::clamp(255 - alpha, 0, 255)) / 255;
        Change(size, seconds);
    }

    void FadeOut(float seconds) {
        Change(widest, seconds);
        change->OnComplete([this] { holeImg->SetActive(false); });
    }

    void Change(float size, float seconds) {
        if (change) change->Kill();
        Widget* hole = holeImg.Get();
        change = Tween::To<Vector2>(
            hole, [hole] { return hole->sizeDelta; }, [hole](Vector2 now) { hole->sizeDelta = now; },
            SizeFor(size), seconds);
    }

    static Vector2 SizeFor(float size) {
        constexpr float pictureOfHole = 1.5f;  // with its soft edge
        const float side = size * pictureOfHole * Widget::DesignSize.y;
        return {side, side};
    }

    TweenPtr change;
};

const PanelClass<UIFOVMask> registered;

}  // namespace

}  // namespace vobrk
