#pragma once
#include <array>
#include <deque>
#include <string>
#include <vector>

#include "engine/ui/Tween.h"
#include "game/battle/Looks.h"
#include "game/battle/entity/EntityLife.h"
#include "game/battle/entity/Shapes.h"
#include "game/core/EventBehaviour.h"

namespace vobrk {

class BasePhysicsController;
class PropertyHolder;
class Animator;
class AnimatorController;
class Sprite;
class SpriteHeightSystem;
class SpriteRenderer;

// How a battle entity looks: where it is shown, which way it faces, what hits do to its picture, and what
// trails behind it. It reads the entity, and changes only the name of its trail.
//
// Its object has a child "Render" with all pictures, which is mirrored when the entity looks to the left. The
// first picture is the body. "ShadowOffset" is where its feet are. CharacterPlace.cpp has where it is shown
// and which way it faces, CharacterTrail.cpp what trails behind it.
class BaseCharacterRenderController : public EventBehaviour,
                                      public IPropertyHolderProcess,
                                      public ITransform,
                                      public ICharacterLook,
                                      public IPrefabLook {
public:
    static inline float BeHitSoundDeltaTime = 0;  // seconds between two hit sounds of one entity, at least
    static constexpr float WhiteTimeWhenHit = 0.2f;
    static constexpr float SuperArmorTimeWhenHit = 1;

    bool isNeedRotate = true;  // off: always faces to the right
    bool isDontCreateShadow = false;

    void Lock(bool isLock) { this->isLock = isLock; }  // doesn't turn any more
    Vector2 GetShowOutEffectPos() const;               // at its feet
    void SetShadowShowOrHide(bool isShow);
    SceneObject* renderTra() const { return _renderTra; }
    SpriteRenderer* characterSpriteRenderer() const;
    std::vector<SpriteRenderer*> characterAllRendererArray() const;

    // What trails behind it. "OriginEffect" stands for the effect in its row.
    void UpdateFollowEffect(const std::string& effectId) override;
    void UpdateTrailEffect(const std::string& effectId);
    void UpdateTrailEffectPos(bool isArmour);

    // Moves the shown entity towards its place in the simulation. It passes through these points, so that it
    // doesn't cut corners.
    void PlayerMove(float speed, float deltaTimeMove);
    std::deque<Vector2> followPosQueue;

    std::vector<Ref<SceneObject>> followObjSet;  // carried effects; pooled together with it

    void Init(const PrefabInitConfigRow& row) override;

    void SetIsDisableAllSpriteRenderer(bool isDisable) override;
    bool IsHidden() const { return isDisableAllSpriteRenderer; }  // and so is everything that it carries
    void ShowOut(const std::vector<std::string>& effects) override;
    void ShowReborn() override;
    void Fade(bool isVisible, FP delay, FP seconds) override;
    void SetScale(FP scaleMul, bool needTween) override;
    void SetFlyYOffset(const DamageParam& damageParam) override;
    void Rebound(const LvVector2& contact) override;
    void SetArmourholdStateShowOrHide(bool isShow) override;
    void SetPlayerLight() override;
    void RefreshSkin() override;
    void Transfigure(const std::string& animator) override;
    void Unfrozen() override {}
    void SetTalkAnimation(int animatorParam) override;

    void InitAfterPropertyHolderStart() override;
    void OnCharacterDead() override { SetFollowEffectsActive(false); }
    void OnCharacterReborn() override;
    void OnCharacterDestroy() override;

    void Transform(const TransformRowData& transformRowData, bool isShouldSave) override;
    void TransformReset(int type) override;
    void TransformData(int fromType, int toType) override;

    void PoolStart() override;
    void ResetObj() override;

protected:
    // rotateByMoveDirection
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void Start() override;
    void Update() override;
    void LateUpdate() override;

    virtual void OnHurt(const DamageParam& damageParam, int truelyDamageNum);
    virtual void OnResetSpriteRenderer();
    virtual void OnControllerChange() {}  // the body has another animator controller now
    void SetCharacterSpriteRendererNormal();
    void FadeBodyLater();
    bool IsFixed() const { return holderType == 1; }
    void Face();
    FP LookOf(const BasePhysicsController& body);
    const PropertyHolder& Leader() const;
    bool Runs() const;
    void SetSize(const PrefabInitConfigRow& row);
    static float Now();  // seconds since the scene was loaded

    PropertyHolder* propertyHolder = nullptr;
    SpriteHeightSystem* heights = nullptr;
    SceneObject* shadowOffsetTra = nullptr;  // its feet; may be null
    Animator* animator = nullptr;            // the body's; may be null
    int holderType = 0;
    bool rotateByMoveDirection = false;  // looks where it goes, not where it aims
    std::vector<Ref<SpriteRenderer>> setWhiteOnHitSpriteRendererList;
    bool needStandAnim = false;  // its trail carries it, so it doesn't walk

private:
    // These decide where it is shown.
    void FollowPrediction();
    void FollowSimulation();
    void ShowOffsets();
    void SetCharacterLocalPos(Vector2 offset);

    bool FollowsSimulation() const;

    void StartFlash(bool isArmoured);
    void PlayBeHitSound();
    void Listen();
    void SetBody(const std::string& sprite, const std::string& controller);
    void ShowBorn(std::string_view name, std::string_view chosen = {});

    void LoadFollowEffect(const PropertyConfigRow& row);
    void CreateFollowEffect(const PropertyConfigRow& row);
    void CreateCurTrailEffect(const std::string& effectId);
    void ReturnFollowEffects();
    void SetFollowEffectsActive(bool isActive);
    void UpdateTrail();

    SceneObject* _renderTra = nullptr;
    SceneObject* rotateByDirection1RenderTra = nullptr;  // turns with the aim; may be null
    bool isLock = false;
    struct Heading {
        FP way, aim;
    } lastRun;           // when it last ran
    float turnsFor = 0;  // seconds for which it has wanted to look to the other side
    bool isDisableAllSpriteRenderer = false;
    Vector2 renderTraLocalPos, weaponRotateTraLocalPos, shadowOffsetLocalPos;  // from the template
    SceneObject* weaponRotateTra = nullptr;                                    // moves with the body
    FP predictedTime;             // until when the local player's way is predicted
    float aheadOfPrediction = 0;  // seconds that have passed since the prediction
    Vector2 baseScale{1, 1};
    Vector2 templateScale{1, 1}, bodyScale{1, 1}, bodyPosition;  // from the template
    TweenPtr scaling, fading;
    FP bodyFadesAt;  // 0: it stays

    float specialMaterialEndTime = -1;  // below 0: its pictures look as usual
    float nextBeHitSoundTime = 0;

    float shakeAmplitude = 0, shakeSpeed = 0, shakeEndTime = 0;
    float flyYStartTime = 0, flyYUpTime = 0, flyYDownTime = 0;
    Vector2 flyYOffset;
    bool isShaking = false, isFlyYOffset = false;

    Ref<SceneObject> playerLightObj;  // only in scenes where sprites are lit
    std::vector<Ref<SceneObject>> followEffectArray;
    Ref<SceneObject> TrailEffectObj, TrailSpriteObj;
    float nextShowSoundTime = 0, ShowSoundDeltaTime = 2;
    std::string soundStr;

    struct Shape {
        std::shared_ptr<AnimatorController> controller;
        std::shared_ptr<const Sprite> sprite;
        Vector2 spritePosition, spriteScale, scale, shadow;
    };
    Shape SaveShape() const;
    void ShowShape(const Shape& shape);
    std::array<Shape, Shapes::Slots> shapes;
};

}  // namespace vobrk
