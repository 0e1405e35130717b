#pragma once
#include <optional>

#include "game/battle/Looks.h"
#include "game/core/EventBehaviour.h"
#include "game/view/map/SpriteRendererSortingLayer.h"

namespace vobrk {

class BaseWeapon;
class GlidroSequence;

// How a weapon looks: on the ground, in a hand that aims with it, or on the back of whoever carries it. Its
// kinds add what attacks look like.
class BaseWeaponRenderController : public EventBehaviour, public IWeaponLook {
public:
    void Show(bool isShow);

    // Lends its sprite to the one who shows it on a back, until RevertWeaponSortingLayer.
    SpriteRendererSortingLayer* GetWeaponSpriteSortingLayer();

    void OnSyncedStart() override;
    void PickUp() override;
    void Throw() override;
    void Stop() override {}
    void SetSpriteRenderer() override;
    void RevertWeaponSortingLayer() override;
    void RefreshAnimation() override {}
    void OnCharacterDestroy() override;

protected:
    // render, knife, isOnlyTwoSide, skillAnimatorTime
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void Start() override { RefreshAnimation(); }
    void LateUpdate() override;

    virtual void OnFire(bool /*isAccumlate*/, int /*index*/) {}

    // An attack is shown for so long: until the next one, if the template doesn't want it shorter.
    float SwingTime() const;
    static void Fit(GlidroSequence& sequence, float seconds);

    BaseWeapon* weapon = nullptr;

private:
    int UpdateOrder() const override {
        return 450;
    }  // when its carrier is in place, before sprites are sorted
    void Face(float aim);
    void LeaveCarrier();
    void ListenToCarrier();

    Ref<SceneObject> renderTra;       // all that is seen of it
    Ref<SceneObject> knifeRenderTra;  // a blade, which lies flat on the ground
    float knifeAngle = 0;
    bool isOnlyTwoSide = false;  // looks to one side or the other and never turns
    float skillAnimatorTime = 0;

    SpriteRendererSortingLayer* weaponSpriteSortingLayer = nullptr;
    std::optional<SpriteRendererSortingLayer::Data> saveData;  // while the sprite is lent
    Vector2 weaponSpriteLocalPos;
    float weaponSpriteLocalRot = 0;
    SceneObject* weaponSpriteParent = nullptr;

    Ref<SceneObject> carrier;                    // whose sprites its own belong to
    std::vector<std::string> carrierEventNames;  // by which the carrier's body swings along
};

}  // namespace vobrk
