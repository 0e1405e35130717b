#include <cstdlib>
#include <string>

#include "engine/base/Kinds.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "game/app/SpriteManager.h"
#include "game/config/tables/Difficulty.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/RoomState.h"
#include "game/view/characters/AnimatorCharacterRenderController.h"

namespace vobrk {

namespace {

// Shows a number: how hard the room's leader has made the run.
class FactorForRoomAnimatorCharacterRenderController : public AnimatorCharacterRenderController {
protected:
    void Awake() override {
        AnimatorCharacterRenderController::Awake();
        SceneObject* digits = Owner()->Find("Render/Sprite/Num");
        for (int i = 1; SceneObject* digit = digits ? digits->Find(Text("Num{0}", i)) : nullptr; i++) {
            numSpriteArray.push_back(digit->GetComponent<SpriteRenderer>());
        }
        if (numSpriteArray.empty()) return;
        baseNumPos = numSpriteArray[0]->Owner()->localPosition;
        SetNumSprite(0);
    }

private:
    void Update() override {
        AnimatorCharacterRenderController::Update();
        const QuillonPlayer* master = QuillonNetwork::masterClient();
        if (numSpriteArray.empty() || !master) return;
        int stars = 0;
        for (int factor : RoomState::Of(Run().playerSelectLightFactorDic, master->ID())) {
            const FactorConfigRow* row = FactorConfig::Instance->TryGet(factor);
            if (row) stars += row->StarLevel;
        }
        if (stars != shown) SetNumSprite(stars);
    }

    void SetNumSprite(int num) {
        shown = num;
        const std::string digits = std::to_string(std::abs(num));
        for (size_t i = 0; i < numSpriteArray.size(); i++) {
            SpriteRenderer& digit = *numSpriteArray[i];
            digit.Owner()->SetActive(i < digits.size());
            if (i >= digits.size()) continue;
            digit.sprite = SpriteManager::LoadSpriteForce(
                Text("MapItemCommon/damageNum_yellow_{0}", digits.substr(digits.size() - 1 - i, 1)));
            const float width = digit.sprite->Bounds().width * digit.Owner()->localScale.x;
            const float fromMiddle = static_cast<float>(digits.size() - 1) / 2 - static_cast<float>(i);
            digit.Owner()->localPosition = baseNumPos + Vector2{width * fromMiddle, 0};
        }
    }

    std::vector<SpriteRenderer*> numSpriteArray;  // the last digit first
    Vector2 baseNumPos;
    int shown = 0;
};
const Kinds<Component>::Of<FactorForRoomAnimatorCharacterRenderController> registered;

}  // namespace

}  // namespace vobrk
