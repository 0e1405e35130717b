// Tasks about weapons: found, or left alone.
#include <algorithm>
#include <array>
#include <limits>

#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/GameType.h"
#include "game/config/tables/Weapons.h"
#include "game/level/tasks/BaseDailyTask.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {

using Rule = BaseDailyTask::Rule;

// False in scenes that take found weapons back at the end.
bool AreWeaponsKept() {
    return PlayerDataSerializeUtil::CheckNeedSerialize(SerializeKey::EquipmentManagerWeapon);
}
template <size_t N>
int PlaceIn(const std::array<std::string_view, N>& names,
            const BaseWeapon* weapon) {  // counted from 1; 0: not in the list
    if (!weapon || !weapon->weaponRow) return 0;
    const auto found = std::ranges::find(names, weapon->weaponRow->WeaponName);
    return found == names.end() ? 0 : static_cast<int>(found - names.begin()) + 1;
}

Rule PickUpWeapons(int leastRarity, int mostRarity = std::numeric_limits<int>::max()) {
    return Counts(CountedEvent::PickUpWeapon,
                  [=](const BaseDailyTask& task, PropertyHolder* who, BaseWeapon* weapon) {
                      const int rarity = weapon->weaponRow ? weapon->weaponRow->Rarity : -1;
                      return task.IsHolder(who) && rarity >= leastRarity && rarity <= mostRarity;
                  });
}

void GetRedWeaponAchievementTask(BaseDailyTask& task) {
    static constexpr std::array<std::string_view, 6> red = {"axe_009_plusWeapon",   "bow_010_plusWeapon",
                                                            "spear_010_plusWeapon", "sword_014_plusWeapon",
                                                            "spear_006_plusWeapon", "staff_007_plusWeapon"};
    task.Hear(CountedEvent::PickUpWeapon, [&task](PropertyHolder* who, BaseWeapon* weapon) {
        const int kind = PlaceIn(red, weapon);
        if (task.IsHolder(who) && kind != 0) task.CountKind(kind);
    });
}

// For a player who is alone, with this character and its first weapon. The count is -1 once the player has
// found another weapon.
bool IsLoneRun(const BaseDailyTask& task, int gameType, std::string_view character) {
    if (task.num < 0 || Run().gameType != gameType || LockvaneManager::Players().size() != 1) return false;
    const auto role = RoomState::Of(Run().playerRoleDataDic, LockvaneManager::Players().front()->id);
    return role && role->role == character;
}
void GiveUpWithOtherWeapons(BaseDailyTask& task) {
    task.Hear(CountedEvent::PickUpWeapon, [&task](PropertyHolder* who, BaseWeapon*) {
        if (task.IsHolder(who) && AreWeaponsKept()) task.num = -1;
    });
}
Rule PassMapUseDefaultWeapon(std::string_view character, int difficulty) {
    return [=](BaseDailyTask& task) {
        if (!IsLoneRun(task, GameType::LongMap, character) || Run().difficulty != difficulty) return;
        GiveUpWithOtherWeapons(task);
        task.Hear(CountedEvent::GameFinish, [&task](bool isWon) { task.num += isWon && task.num != -1; });
    };
}
Rule PassTowerDefaultWeapon(std::string_view character) {
    return [=](BaseDailyTask& task) {
        if (!IsLoneRun(task, GameType::Tower, character)) return;
        GiveUpWithOtherWeapons(task);
        task.Hear(CountedEvent::GameFinish, [&task](bool) { task.num += Run().level >= 22; });
    };
}

// Counts a won run if the player found one of the festival's weapons, or carries one at the end.
void PassAdvUseDuanWuWeaponDailyTask(BaseDailyTask& task) {
    static constexpr std::array<std::string_view, 4> festival = {
        "hammer_ShipDrumWeapon", "hammer_ZongZiWeapon", "special_ZongziWeapon",
        "staffType13_WindRainFanWeapon"};
    if (Run().gameType != GameType::LongMap) return;
    task.Hear(CountedEvent::PickUpWeapon, [&task](PropertyHolder* who, BaseWeapon* weapon) {
        if (task.IsHolder(who) && AreWeaponsKept() && PlaceIn(festival, weapon)) task.num = -1;
    });
    task.Hear(CountedEvent::GameFinish, [&task](bool isWon) {
        if (!isWon) return;
        const PropertyHolder* hero = task.Holder();
        const EquipmentManager* pack = hero ? hero->equipmentManager : nullptr;
        const bool isCarried = pack && (PlaceIn(festival, pack->weapon.Get()) ||
                                        std::ranges::any_of(pack->extraWeaponList, [](auto& weapon) {
                                            return PlaceIn(festival, weapon.Get()) != 0;
                                        }));
        if (task.num == -1 || isCarried) task.num = 1;
    });
}

enum Rarity { White, Blue, Purple };

const DailyTaskUtil::Add weaponDaily{
    {20013, PickUpWeapons(Blue, Blue)},
    {30004, PickUpWeapons(Purple)},
    {30034, PassAdvUseDuanWuWeaponDailyTask},
};

const AchievemenetTaskUtil::Add weaponAchievements{
    {40001, CountsOwn(CountedEvent::PickUpWeapon)},
    {40007, GetRedWeaponAchievementTask},
    // In the nightmare, in the abyss, in the apocalypse, in the tower.
    {10009, PassMapUseDefaultWeapon("BloodMage", 1)},
    {10010, PassMapUseDefaultWeapon("Bowman", 1)},
    {10011, PassMapUseDefaultWeapon("Scat", 1)},
    {10012, PassMapUseDefaultWeapon("Old", 1)},
    {10013, PassMapUseDefaultWeapon("Bubble", 1)},
    {10029, PassMapUseDefaultWeapon("CommanderLin", 1)},
    {10045, PassMapUseDefaultWeapon("Lillian", 1)},
    {10049, PassMapUseDefaultWeapon("Lilu", 1)},
    {10036, PassMapUseDefaultWeapon("BloodMage", 2)},
    {10037, PassMapUseDefaultWeapon("Bowman", 2)},
    {10038, PassMapUseDefaultWeapon("Scat", 2)},
    {10039, PassMapUseDefaultWeapon("Old", 2)},
    {10040, PassMapUseDefaultWeapon("Bubble", 2)},
    {10041, PassMapUseDefaultWeapon("CommanderLin", 2)},
    {10046, PassMapUseDefaultWeapon("Lillian", 2)},
    {10050, PassMapUseDefaultWeapon("Lilu", 2)},
    {10058, PassMapUseDefaultWeapon("BloodMage", 3)},
    {10059, PassMapUseDefaultWeapon("Bowman", 3)},
    {10060, PassMapUseDefaultWeapon("Scat", 3)},
    {10061, PassMapUseDefaultWeapon("Old", 3)},
    {10062, PassMapUseDefaultWeapon("Bubble", 3)},
    {10063, PassMapUseDefaultWeapon("CommanderLin", 3)},
    {10064, PassMapUseDefaultWeapon("Lillian", 3)},
    {10065, PassMapUseDefaultWeapon("Lilu", 3)},
    {10022, PassTowerDefaultWeapon("BloodMage")},
    {10023, PassTowerDefaultWeapon("Bowman")},
    {10024, PassTowerDefaultWeapon("Scat")},
    {10025, PassTowerDefaultWeapon("Old")},
    {10026, PassTowerDefaultWeapon("Bubble")},
    {10028, PassTowerDefaultWeapon("CommanderLin")},
    {10047, PassTowerDefaultWeapon("Lillian")},
    {10051, PassTowerDefaultWeapon("Lilu")},
};

}  // namespace

}  // namespace vobrk
