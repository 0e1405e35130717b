#pragma once
#include "game/view/weapons/BaseWeaponRenderController.h"

namespace vobrk {

class GlidroAnimation;

// A weapon that swings. If it can be charged, the player raises it, holds it up, and releases it to strike:
// these are the first steps of its second sequence.
class SwingWeaponRenderController : public BaseWeaponRenderController {
public:
    void OnSyncedStart() override;
    void RefreshAnimation() override;
    void Stop() override;

    Ref<GlidroSequence> normalGlidroSequence, accumlateGlidroSequence;

protected:
    enum { Raise, Hold, Strike, Follow };  // steps of a charge

    // normalGlidroSequence, accumlateGlidroSequence
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void OnFire(bool isAccumlate, int index) override;

    virtual void OnStartAccumlate();
    virtual void Swing(int index);
    virtual void PlayTween2(bool isAccumlate);  // comes down
    virtual float StrikeTime() const;
    virtual bool StrikesBeforeSwing() const { return false; }  // the charge has one step more than the swing

    GlidroAnimation& Charge(size_t step) const;
    void Release(size_t step, bool goesOn = true);                // and then the next step
    void StrikeTo(size_t step, float angle, bool goesOn = true);  // from any position

    float accumlateTargetZ = 0;  // the angle at which a blow ends
};

// A hammer. It reports its swings by events, so that its carrier's hands move along.
class HammerWeaponRenderController : public SwingWeaponRenderController {
public:
    void RefreshAnimation() override;
    void Stop() override;

protected:
    // normalGlidroSequence2
    void ReadFields(FieldReader& reader) override;
    void OnStartAccumlate() override;
    void Swing(int index) override;
    void PlayTween2(bool isAccumlate) override;

private:
    void Tell(std::string_view eventName) const;

    Ref<GlidroSequence> normalGlidroSequence2;  // takes turns with the first one
    int fistindex = 0;
};

class KnifeRenderController : public SwingWeaponRenderController {
public:
    bool isUp = false;  // the last swing went up

protected:
    void Swing(int index) override;

private:
    bool SwingsDown(int index);
    FP nextFiringTime;  // swings after this begin with down again
};

}  // namespace vobrk
