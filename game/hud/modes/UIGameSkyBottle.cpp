#include <algorithm>
#include <optional>

#include "engine/ui/Slider.h"
#include "engine/world/World.h"
#include "game/level/modes/SkyBattleScore.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

// The sky battle: what was killed, and how far it is to the next chest.
class UIGameSkyBottle : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        for (Element<Image>* effect : {&mobseffect, &eliteeffect, &boxeffect}) (*effect)->SetActive(false);
    }
    void Update() override {
        const auto* score = ModeScore::Of<SkyBattleScore>();
        if (!score) return;
        const SkyBattleScore::Scores scores = SkyBattleScore::GetScore();
        mobstext->text = std::to_string(score->mobseScore);
        elitetext->text = std::to_string(score->eliteScore);
        const int next = score->NextBoxScore();
        totaltext->text = std::to_string(score->totalScore) + (next > 0 ? Text("/{0}", next) : "");
        slider->SetValue(next > 0 ? static_cast<float>(score->totalScore) / static_cast<float>(next) : 1);
        if (shown && scores != *shown) {
            if (scores[0] > (*shown)[0]) Flash(*mobseffect);
            if (scores[1] > (*shown)[1]) Flash(*eliteeffect);
        }
        if (!shown || scores[3] != (*shown)[3]) ChangeBoxSprite(scores[3]);
        shown = scores;
    }

private:
    EL(Image, box);
    EL(Label, elitetext);
    EL(Label, mobstext);
    EL(Slider, slider);
    EL(Label, totaltext);
    EL(Image, mobseffect);
    EL(Image, eliteeffect);
    EL(Image, boxeffect);

    // Another one begins before the last one is over.
    void Flash(Image& effect) {
        SceneObject* flash = CloneWidget(*effect.Owner());
        flash->SetActive(true);
        After(0.876, [flash = Ref(flash)] {
            if (flash) World::Destroy(flash.Get());
        });
    }
    void ChangeBoxSprite(int boxes) {
        boxeffect->SetActive(true);
        After(0.81, [this, boxes] {
            boxeffect->SetActive(false);
            box->SetSprite(Text("CountUI/skyBattleUIChestBigIcon_{0}", std::min(boxes + 1, 10)));
        });
    }

    std::optional<SkyBattleScore::Scores> shown;
};

const PanelClass<UIGameSkyBottle> registered;

}  // namespace

}  // namespace vobrk
