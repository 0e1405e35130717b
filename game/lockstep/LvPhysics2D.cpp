#include "game/lockstep/LvPhysics2D.h"

#include "engine/base/AsyncUpdate.h"
#include "engine/base/Log.h"
#include "engine/base/WorkThrough.h"
#include "game/lockstep/Physics2DWorldManager.h"

namespace vobrk {

namespace {

const PhysicsWorld& TheWorld() {
    static const PhysicsWorld empty({});
    const Physics2DWorldManager* manager = Physics2DWorldManager::instance();
    return manager ? manager->GetWorld() : empty;
}

LvCollider2D* ColliderOf(const Body* body) {
    return body ? static_cast<LvCollider2D*>(body->collider) : nullptr;
}

PhysicsWorld::Filter OnBodies(const LvPhysics2D::Filter& filter) {
    return [&filter](const Body& body) {
        LvCollider2D* collider = ColliderOf(&body);
        return collider && (!filter || filter(*collider));
    };
}

std::function<void()> Answer(const std::optional<BodyHit>& hit, LvPhysics2D::HitCallBack&& callBack) {
    if (!hit) return [callBack = std::move(callBack)] { callBack(nullptr); };
    LvRaycastHitInfo2D info{ColliderOf(hit->body), hit->point, hit->normal};
    return [callBack = std::move(callBack), info] { callBack(&info); };
}

}  // namespace

void LvPhysics2D::Raycast(const LvVector2& start, const LvVector2& end,
                          std::function<void(LvCollider2D*)> callBack, int layerMask) {
    Ask([=]() -> std::function<void()> {
        Ref<LvCollider2D> hit = ColliderOf(TheWorld().Raycast(start, end, layerMask));
        return [callBack, hit] { callBack(hit.Get()); };
    });
}

void LvPhysics2D::DetailRaycast(const LvVector2& start, const LvVector2& end, HitCallBack callBack,
                                int layerMask, Filter customFilter) {
    Ask([=, callBack = std::move(callBack), customFilter = std::move(customFilter)]() mutable {
        return Answer(TheWorld().DetailRaycast(start, end, layerMask, OnBodies(customFilter)),
                      std::move(callBack));
    });
}

void LvPhysics2D::ArcRayCastDetail(const LvVector2& center, const LvVector2& start, FP angle,
                                   HitCallBack callBack, int layerMask, Filter customFilter) {
    Ask([=, callBack = std::move(callBack), customFilter = std::move(customFilter)]() mutable {
        return Answer(TheWorld().ArcRayCastDetail(center, start, angle, layerMask, OnBodies(customFilter)),
                      std::move(callBack));
    });
}

std::vector<LvCollider2D*> LvPhysics2D::OverlapGeneric(const Shape& shape, const LvVector2& position,
                                                       FP angle, int layerMask) {
    std::vector<LvCollider2D*> colliders;
    for (Body* body : TheWorld().Overlap({shape, position, angle}, layerMask)) {
        if (LvCollider2D* collider = ColliderOf(body)) colliders.push_back(collider);
    }
    return colliders;
}

void LvPhysics2D::Ask(Question question) {
    if (IsAsyncUpdate && IsLockvaneAsync) {
        state->questions.push_back(std::move(question));
    } else {
        question()();
    }
}

void LvPhysics2D::WorkOutAnswers() {
    WorkThrough(state->questions, [](Question& question) {
        Contained("physics question", [&] { state->answers.push_back(question()); });
    });
}

void LvPhysics2D::GiveAnswers() {
    AnswerAtOnce atOnce;
    WorkThrough(state->answers, [](auto& answer) { Contained("physics answer", answer); });
}

}  // namespace vobrk
