#pragma once
#include <optional>

#include "game/battle/Looks.h"
#include "game/core/EventBehaviour.h"
#include "game/view/map/SpriteRendererSortingLayer.h"

namespace vobrk {

class BaseWeapon;
class GlidroSequence;

// How a weapon looks: on the ground, in a hand that aims with it, or on somebody's back. Its subclasses add
// what attacks look like. Attacks aren't shown while missed ticks are caught up on.
//
// Its object may have a child "Glow", which is shown while the weapon lies on the ground. WeaponInHand.cpp
// has how it follows the entity that carries it.
class BaseWeaponRenderController : public EventBehaviour, public IWeaponLook {
public:
    void Show(bool isShow);

    // Lends its sprite to the body that shows it on its back, until RevertWeaponSortingLayer is called.
    SpriteRendererSortingLayer* GetWeaponSpriteSortingLayer();

    void OnSyncedStart() override;
    void PickUp() override;
    void Throw() override;
    void Stop() override {}
    void SetSpriteRenderer() override;
    void RevertWeaponSortingLayer() override;
    void RefreshAnimation() override {}
    void OnCharacterReborn() override;
    void OnCharacterDestroy() override;

protected:
    // render, render2, knife, dead, deadFall, deadSprite, isOnlyTwoSide, skillAnimatorTime
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void Start() override { RefreshAnimation(); }
    void LateUpdate() override;

    virtual void OnFire(bool /*isAccumlate*/, int /*index*/) {}
    void Listen(std::string_view eventName, std::function<void()> show);

    // How long an attack is shown: until the next one, or shorter if the template says so. `delay` is the
    // time before its effect.
    float SwingTime(float delay = 0) const;
    static float AnimationTime(float wanted, FP attackInterval, float delay = 0);
    bool isCanAccumlate() const;
    // Makes the whole sequence last this long, and changes each step in proportion.
    static void Fit(GlidroSequence& sequence, float seconds);
    // Gives a part the weapon's picture, unless the template has another picture there.
    void CopyPicture(const SceneObject& part) const;
    static void BackToRest(GlidroSequence& sequence);  // from any position

    BaseWeapon* weapon = nullptr;
    Ref<SceneObject> knifeRenderTra;  // a blade, which lies flat on the ground
    float knifeAngle = 0;             // while it is in a hand
    bool isOnlyTwoSide = false;       // it only looks left or right, and never turns
    SpriteRendererSortingLayer* weaponSpriteSortingLayer = nullptr;

private:
    int UpdateOrder() const override {
        return 450;
    }  // after its carrier has moved, before sprites are sorted
    void Face(float aim);
    void FaceByMove(float move, float aim);
    void CheckState(bool isDead, float aim);
    void SetDeadDisplay();
    void EndDeadRender();
    void ShowGlow(bool isShow);
    void LeaveCarrier();
    void ListenToCarrier();

    Ref<SceneObject> renderTra;   // the whole picture
    Ref<SceneObject> renderTra2;  // also turns with the carrier's direction; may be null
    float skillAnimatorTime = 0;
    float shownAim = 0;  // moves from one tick's aim to the next one's

    // The weapon that falls out of a dead hand, if the template has one: it flies up and down, and turns.
    Ref<SceneObject> characterDeadRenderTra;
    Ref<GlidroSequence> fall, tumble;
    bool isDeadRender = false;

    std::optional<SpriteRendererSortingLayer::Data> saveData;  // while the sprite is lent
    Vector2 weaponSpriteLocalPos;
    float weaponSpriteLocalRot = 0;
    SceneObject* weaponSpriteParent = nullptr;

    Ref<SceneObject> carrier;                    // the entity to whose sprites its own belong
    std::vector<std::string> carrierEventNames;  // the events that also move the carrier's body
};

}  // namespace vobrk
