#pragma once
#include <functional>
#include <vector>

#include "engine/base/LvVector2.h"
#include "game/core/LayerName.h"

namespace vobrk {

class LvCollider2D;
class SceneObject;

// The value is the layer of the camp's objects.
enum class CampName {
    None = 0,
    Camp_1 = 8,  // players and their friends
    Camp_2 = 10,
    Camp_3 = 12,
    Camp_4 = 14,
    Camp_5 = 16,  // neutral
    Camp_6 = 17,
    Camp_7 = 15,
    Camp_8 = 11,
};

// Who fights whom. An object belongs to the camp whose layer it is on.
class CampManager {
public:
    using Camps = std::vector<CampName>;

    // Masks of layers.
    static constexpr int AllCampMask = 0x3DD00;
    static constexpr int ObstacleMask = 0x5880001;
    static constexpr int ShootObstacleMask = 0x5080001;  // shots fly over invisible walls
    static constexpr int ColliderMask = ObstacleMask | AllCampMask;
    static constexpr int PickUpMask = 0x3300001;
    static constexpr int TransformPickUpMask = 0x3200001;  // an entity in another shape can't take weapons
    static constexpr int BaseAttackLayerMask = 0x40C0000;  // every attacker hits these layers, too
    static constexpr int RecycleMask = 0x1100000;

    static CampName GetCampName(const SceneObject* go);
    static void SetSelfCamp(SceneObject* go, int layer);
    // The layer for a number in value14 of PrefabInitConfig.
    static int GetLayerByPrefabInitValue14(int value14);
    static int GetCampLayerMask(const Camps& campArray);

    static bool IsObstacle(const SceneObject* go);
    static void CheckObstacle(const LvVector2& start, const LvVector2& end,
                              std::function<void(LvCollider2D*)> callBack, int obstacleLayerMask);

    // Gold that belongs to one player has a layer of its own, so that the others can't pick it up.
    static int GoldLayer(int playerIndex);  // -1: for everybody
    static int GoldMask(int playerIndex);   // all gold that this player can pick up

    // The enemies and friends of the object's camp. For an object without a camp: all camps.
    static const Camps& GetAimEnemy(const SceneObject* go);
    static const Camps& GetAttackEnemy(const SceneObject* go);
    static const Camps& GetNormalFriend(const SceneObject* go);
    // The enemies and friends of a camp.
    static const Camps& GetAimEnemy(CampName camp);
    static const Camps& GetAttackEnemy(CampName camp);
    static const Camps& GetNormalFriend(CampName camp);

    // Changes the camps for this scene. Entities notice it when they next refresh their masks. There is one
    // entry for each camp, beginning with Camp_1.
    static void ChangeEnemyCamp(std::vector<Camps> aimCamp, std::vector<Camps> attackEnemyCamp);
    static void ChangeFriendCamp(std::vector<Camps> friendCamp);
};

}  // namespace vobrk
