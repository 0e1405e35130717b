#pragma once

namespace vobrk {

// What the 32 layers of scene objects are for. A camp is a layer; there is no sixth one.
enum class LayerName {
    Default = 0,
    IgnoreRaycast = 2,
    GoldOfPlayer1 = 3,  // that nobody else can take; the next three are those of the other players
    Camp_1 = 8,
    Bullet = 9,
    Camp_2 = 10,
    Camp_3 = 12,
    Camp_4 = 14,
    Camp_7 = 15,
    Camp_5 = 16,
    Puppet = 18,
    BrokenBox = 19,
    Equipment = 20,
    SkillHolder = 21,
    Gold = 22,
    WallAir = 23,
    Trigger = 24,
    Treasure = 25,
    Trap = 26,
    OtherTriggerLayer = 27,
    DeadLayer = 28,
    Camp_8 = 29,
    MasterUI = 30,
    SpriteLight = 31
};

}  // namespace vobrk
