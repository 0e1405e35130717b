#include "game/hud/GameCanvas.h"

#include "engine/base/EnumName.h"
#include "engine/base/Kept.h"
#include "engine/world/World.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/core/ParceloManager.h"
#include "game/hud/main/ModeHud.h"

namespace vobrk {

namespace {

Kept<Ref<SceneObject>> canvas{Lifetime::Scene};

struct CanvasOfScene : SceneCompanion {
    void Awake(CustomLockvaneManager&) override {
        if (!World::HasView()) return;
        *canvas = ParceloManager::Instance()->LoadAndInstantiateSync("^^GameCanvas.prefab",
                                                                     UnloadChoice::NeverUnLoad);
        (*canvas)->AddComponent("HaltWhileAway");  // older versions read the template, too, and lack it
        ModeHud::Load();
    }
};
const Kinds<SceneCompanion>::Of<CanvasOfScene> registered;

}  // namespace

SceneObject* GameCanvas::Instance() { return canvas->Get(); }

SceneObject* GameCanvas::Get(Layer layer) { return Instance() ? Instance()->Find(EnumName(layer)) : nullptr; }

}  // namespace vobrk
