#pragma once
#include <functional>
#include <memory>
#include <string>

namespace vobrk {

class BaseSkill;
class PropertyHolder;
class SceneObject;
struct BottleConfigRow;
struct CardConfigRow;
struct GoldConfigRow;
struct LvVector2;
struct MaterialFallConfigRow;
struct NewCardPackageConfigRow;
struct SkillHolderConfigRow;
struct TreasureConfigRow;
struct WeaponConfigRow;

// The kinds of things that lie in a run. Rewards, chests and shops name one by its type and the key of its
// row.
enum class ItemType { Weapon = 1, Gold, Card, SkillHolder, Bottle, MaterialFall, CardPackage };

namespace Utils {

// What to do with the row of each kind. If a kind has no action, that is logged.
struct ItemActions {
    std::function<void(const WeaponConfigRow&)> weapon;
    std::function<void(const GoldConfigRow&)> gold;
    std::function<void(const CardConfigRow&)> card;
    std::function<void(const SkillHolderConfigRow&)> skillHolder;
    std::function<void(const BottleConfigRow&)> bottle;
    std::function<void(const MaterialFallConfigRow&)> materialFall;
    std::function<void(const NewCardPackageConfigRow&)> cardPackage;
};
void ItemTypeAction(int itemType, const std::string& configId, const ItemActions& actions);

// Puts the thing on the ground; none for a card package, which can't lie there.
SceneObject* ItemTypeCreate(int itemType, const std::string& configId, const LvVector2& pos);

SceneObject* CreateWeapon(const WeaponConfigRow& row, const LvVector2& position);
SceneObject* CreateSkillHolderItem(const SkillHolderConfigRow& row, const LvVector2& position);
SceneObject* CreateCard(const CardConfigRow& row, const LvVector2& position);
SceneObject* CreateMaterialFall(const MaterialFallConfigRow& row, const LvVector2& position);
SceneObject* CreateBottle(const BottleConfigRow& row, const LvVector2& position);
SceneObject* CreateTreasure(const TreasureConfigRow& row, const LvVector2& position);

// Materials that an entity carries. Their potion, if they have one, is used at once and can't be given back.
void HolderPickUpMaterialFall(PropertyHolder& holder, const MaterialFallConfigRow& row);
void HolderThrowMaterialFall(PropertyHolder& holder, const MaterialFallConfigRow& row);

// A skill that an entity uses just once. A dead one can only use its death skills.
BaseSkill* HolderUseSkillOnce(PropertyHolder& holder, const std::string& skillConfig, bool isDeadSkill);

}  // namespace Utils

}  // namespace vobrk
