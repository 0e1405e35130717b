#pragma once
#include <cstdint>

#include "engine/view/Shapes.h"

namespace vobrk {

// What the health bar of a boss shows. Its health is divided into layers, each with a colour. The bar shows
// the current layer, and runs through all layers in between on its way to another one.
class BossHPColorChange {
public:
    BossHPColorChange(int64_t totalHp, int64_t hp);

    void ChangeValue(int64_t hp);
    void Step(float seconds);

    int64_t TotalHp() const { return totalHp; }
    int CurIndex() const { return curIndex; }      // the layer, 1 is the last
    float HpShare() const { return hpShare; }      // of the layer, 0 to 1
    float FakeShare() const { return fakeShare; }  // follows, so that a hit can be seen
    Color TopColor() const { return ColorOf(curIndex); }
    Color DownColor() const { return ColorOf(curIndex - 1); }  // of what lies below
    bool IsOver() const;                                       // the boss is dead, and all has run down

private:
    int IndexOf(int64_t hp) const;
    float ShareOf(int64_t hp) const;
    Color ColorOf(int index) const;
    void StepDeath(float seconds);

    int64_t totalHp, perHp;
    int totalBarCount;
    int curIndex, targetIndex;
    float hpShare, fakeShare, targetShare;
    float deadFor = -1, shareAtDeath = 0;  // below 0: it lives
    int indexAtDeath = 0;
};

}  // namespace vobrk
