#include "game/hud/main/ModeHud.h"

#include <optional>

#include "engine/world/SceneObject.h"
#include "game/core/ParceloManager.h"
#include "game/core/SceneName.h"
#include "game/hud/GameCanvas.h"

namespace vobrk {

namespace {

using enum GameCanvas::Layer;

struct Piece {
    bool (*isItsScene)();
    const char* address;
    std::optional<GameCanvas::Layer> layer;  // none: on a canvas of its own, above all pages
    int place = INT32_MAX;                   // its position in the layer, from the back
};
constexpr int Back = 0;
constexpr int OverStick = 1;  // in front of the stick, which takes all touches in its area
// The first scene that fits decides.
constexpr Piece pieces[] = {
    {&SceneName::IsLobby, "^^UIGameLobby2.prefab", DynamicCanvasForward, OverStick},
    {&SceneName::IsRoomScene, "^^UIGameRoom.prefab", DynamicCanvasForward, OverStick},
    {&SceneName::IsSkyBottle, "^^UIGameSkyBottle.prefab", DynamicCanvasBackward, Back},
    {&SceneName::IsIDB, "^^UIGameIDB.prefab", DynamicCanvasBackward, Back},
    {&SceneName::IsEchoDream, "^^UIGameEchoDream.prefab", DynamicCanvasBackward},
    {&SceneName::IsTrainingRoom, "^^UIGameDamageTest.prefab", DynamicCanvasForward},
    {&SceneName::IsDreamDramaMap, "^^UIGamePT.prefab", DynamicCanvasForward},
    {&SceneName::IsDreamDramaMap, "^^UIGameDreamDramaSummer.prefab", DynamicCanvasForward},
    {&SceneName::IsSZBattle, "^^UIGameSZBattle.prefab", DynamicCanvasBackward},
    {&SceneName::IsSeason, "^^UIGameSeason.prefab", DynamicCanvasBackward},
    {&SceneName::IsSeason, "^^UIGameEvacuate.prefab", {}},
};

}  // namespace

void ModeHud::Load() {
    bool (*scene)() = nullptr;
    for (const Piece& piece : pieces) {
        if (scene ? scene != piece.isItsScene : !piece.isItsScene()) continue;
        scene = piece.isItsScene;
        SceneObject* made = ParceloManager::Instance()->LoadAndInstantiateSync(
            piece.address, UnloadChoice::UnloadWhenSceneChange,
            piece.layer ? GameCanvas::Get(*piece.layer) : nullptr);
        if (piece.layer) made->SetSiblingIndex(piece.place);
    }
}

}  // namespace vobrk
