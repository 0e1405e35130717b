#pragma once

namespace vobrk {

class Renderer;

// The layers of battle scenes. Each figure stands on one of them. Higher layers are higher ground.
enum class SpriteSortingLayer {
    Floor,
    Mountain0,
    WalkShadow,
    Default,
    Monster,
    Mountain,
    Default1,
    Mountain1,
    Default2,
    Mountain2,
    Default3,
    Mountain3,
    Default4,
    Mountain4,
    Default5,
    Mountain5,
    Default6,
    SpecialMountain,
    Wall,
    Decorate,
    Effect0,
    Effect,
    Effect2,
    Effect3,
    PickUp,
    Shadow
};

class SpriteSortingLayerUtil {
public:
    static void SetSpriteSortingLayer(Renderer& renderer, SpriteSortingLayer layer);
    static SpriteSortingLayer GetSpriteSortingLayer(const Renderer& renderer);
};

}  // namespace vobrk
