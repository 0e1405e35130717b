#include "game/session/lobby/StarChest.h"

#include "engine/base/AlsoCall.h"
#include "engine/world/World.h"
#include "game/account/Lessons.h"
#include "game/level/triggers/BaseTrigger.h"

namespace vobrk {

void PrepareStarChest() {
    SceneObject* chest = World::Find("StarChest");
    if (!chest) return;
    if (Lessons::IsStarDue())
        return AlsoCall(chest->GetComponent<BaseTrigger>()->onTrigger, &Lessons::FindStar);
    chest->SetActive(false);
    World::Destroy(chest);
}

}  // namespace vobrk
