#pragma once
#include <functional>
#include <vector>

#include "engine/base/Kept.h"
#include "engine/base/LvVector2.h"
#include "engine/sim/bodies/Shape.h"
#include "game/lockstep/LvCollider2D.h"

namespace vobrk {

struct LvRaycastHitInfo2D {
    Ref<LvCollider2D> col;  // none when it has been destroyed since
    LvVector2 point;
    LvVector2 normal;  // of an arc: x is how far it got, in degrees
};

// Questions to the physics world. If a question with a callback is asked during a tick, it is worked out
// after the tick's step, and answered before the next tick. Answers come in the order of asking. Bit n of a
// layer mask stands for the bodies on layer n.
class LvPhysics2D {
public:
    using Filter = std::function<bool(LvCollider2D&)>;
    using HitCallBack = std::function<void(const LvRaycastHitInfo2D*)>;  // null if nothing was hit

    static inline bool IsLockvaneAsync = true;  // off: every question is answered inside its call

    // Calls back with any collider on the way, which may not be the nearest one, or with null.
    static void Raycast(const LvVector2& start, const LvVector2& end,
                        std::function<void(LvCollider2D*)> callBack, int layerMask);
    // The nearest one that passes the filter.
    static void DetailRaycast(const LvVector2& start, const LvVector2& end, HitCallBack callBack,
                              int layerMask, Filter customFilter = {});
    // `start` turns around `center` by `angle` degrees. Calls back with the first box that it meets.
    static void ArcRayCastDetail(const LvVector2& center, const LvVector2& start, FP angle,
                                 HitCallBack callBack, int layerMask, Filter customFilter = {});

    // Returns at once all colliders that touch this shape, which is turned counter-clockwise by `angle`
    // radians.
    static std::vector<LvCollider2D*> OverlapGeneric(const Shape& shape, const LvVector2& position, FP angle,
                                                     int layerMask);
    // The same for a box of this size, turned clockwise by `angle` degrees.
    static std::vector<LvCollider2D*> OverlapBoxAll(const LvVector2& point, const LvVector2& size, FP angle,
                                                    int layerMask) {
        return OverlapGeneric(Shape::Box(size * FP::Half), point, -angle * FP::Deg2Rad, layerMask);
    }

    // For any other question. The function works out the answer, and returns a second function that delivers
    // it.
    using Question = std::function<std::function<void()>()>;
    static void Ask(Question question);

    // Both run on the main thread, since questions use components. The first runs after the tick's step,
    // before the bodies move; the second before the next step.
    static void WorkOutAnswers();
    static void GiveAnswers();

private:
    struct State {
        std::vector<Question> questions;
        std::vector<std::function<void()>> answers;
    };
    static inline Kept<State> state{Lifetime::Scene};
};

}  // namespace vobrk
