// Measures what weapons do to a dummy in a second: while their button is held, and when a computer player
// uses them.
//     weapons [KEY…]                 all weapons, or these
//     weapons --pictures N KEY…      paints build/weapons.png: a row for each attack, a picture every N ticks
#include <cstdio>
#include <limits>
#include <optional>

#include "engine/base/InTick.h"
#include "engine/base/Log.h"
#include "engine/view/SoundPlayer.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/World.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Skills.h"
#include "game/config/tables/Weapons.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/battle/Battle.h"
#include "tests/battle/SeenGame.h"

using namespace vobrk;

namespace {

// Holds the button down, and releases it when the weapon is charged.
class Trigger : public IInput {
public:
    LvVector2 Direction1(const LvTransform2D&) const override { return {1, 0}; }
    void Hold(bool isHeld) { isButton[static_cast<int>(ButtonName::Button1)] = isHeld; }
};

class Range : public Battle {
public:
    Range() : Battle({"Siege"}, 1) {
        auto device = std::make_unique<Trigger>();
        trigger = device.get();
        InputManager::SetInstance(std::move(device));
        input = [this](SyncedData& record) {
            const EquipmentManager* pack = hero ? hero->equipmentManager : nullptr;
            const SkillContainer* attack = pack && pack->weapon ? pack->weapon->skillContainer : nullptr;
            const bool isCharged =
                attack && attack->isAccumlating() &&
                attack->accumalteBeginTime + attack->accumlateTime <= LockvaneManager::Time();
            trigger->Hold(isFiring && !isCharged);
            static_cast<AbstractLockstep::Game&>(*MyLockvaneManager::instance())
                .GetLocalData(record.inputData);
        };
        PlayFor(1);
        hero = PropertyManager::Instance()->GetHolder(1);
    }

    void PlayFor(FP seconds) {
        for (FP end = FP(ticks) * LockvaneManager::DeltaTime() + seconds;
             FP(ticks) * LockvaneManager::DeltaTime() < end;) {
            NextTick();
        }
    }

    // Puts the weapon into the hero's hand, and a dummy this far ahead.
    void Take(const std::string& key) {
        isFiring = false;
        PlayFor(3);
        InTick simulation;
        auto change = [this, key](int32_t) {
            if (dummy) GameResourceManager::SyncDestroy(dummy->Owner());
            if (BaseWeapon* last = hero->equipmentManager->weapon.Get()) last->DisactiveWeapon();
            hero->equipmentManager->DestroyAllWeapon(false);
            hero->equipmentManager->TryCreateAndPickUpWeapon(key, true);
            hero->lvTransform2D()->SetPosition({-2, -2});
            const BaseWeapon& weapon = *hero->equipmentManager->weapon;
            const bool isNear = weapon.skillRow && weapon.skillRow->ClassName == "HitSkill";
            const LvVector2 place(isNear ? FP(-1) : FP(3), -2);
            dummy = GameResourceManager::LoadSyncAndSyncInstantiate("^^Dummy.prefab", place, 0)
                        ->GetComponent<PropertyHolder>();
        };
        LockvaneManager::Timer().SetTimer(change, 0);
        PlayFor(FP::Half);
    }

    void LetComputerPlay(bool isComputer) {
        InTick simulation;
        LockvaneManager::Timer().SetTimer(
            [this, isComputer](int32_t) {
                hero->inputController->SetCommandHandUpMode(isComputer, "OfflinePlayerAITree");
            },
            0);
    }

    Ref<PropertyHolder> hero, dummy;
    bool isFiring = false;

private:
    Trigger* trigger;
};

void Measure(Range& range, const std::string& key) {
    constexpr int seconds = 30;
    auto damage = [&](bool isComputer) {
        range.Take(key);
        range.LetComputerPlay(isComputer);
        range.isFiring = !isComputer;
        const int before = range.dummy->health->curHP();
        range.PlayFor(seconds);
        range.LetComputerPlay(false);
        return double(before - range.dummy->health->curHP()) / seconds;
    };
    const double byHand = damage(false);
    std::printf("%-26s %6.1f %6.1f\n", key.c_str(), byHand, damage(true));
}

// Paints a row for each weapon, with pictures of its attack every `ticks`.
void Paint(Range& range, const std::vector<std::string>& keys, int ticks) {
    constexpr int width = 340, height = 150, count = 6;
    Picture sheet(width * count, height * int(keys.size()));
    MyLockvaneManager::IsLoadSingleRecord = false;  // removes the loading screen
    World::Frame(0);
    MyLockvaneManager::IsLoadSingleRecord = true;
    range.Take(keys[0]);
    for (int i = 0; i < 40; i++) World::Frame(0.05);  // until the camera has arrived
    for (size_t row = 0; row < keys.size(); row++) {
        range.ticksPerFrame = 1;
        range.Take(keys[row]);
        range.ticksPerFrame = std::numeric_limits<int>::max();
        range.isFiring = true;
        for (int i = 0; i < count; i++) {
            for (int tick = 0; tick < ticks; tick++) {
                World::Frame(0.04);
                range.NextTick();
            }
            World::Frame(0.01);
            const Picture seen = Stage::TheScreen().Capture();
            const int left = seen.Width() / 2 - 150, top = seen.Height() / 2 - 50;
            for (int y = 0; y < height; y++) {
                for (int x = 0; x < width - 2; x++) {
                    sheet.At(i * width + x, int(row) * height + y) = seen.At(left + x, top + y);
                }
            }
        }
    }
    sheet.WritePng("build/weapons.png");
}

}  // namespace

int main(int argc, char** argv) {
    SoundPlayer::StaySilent();
    Log::SetPrinted(Log::Level::Warning);
    std::vector<std::string> keys(argv + 1, argv + argc);
    std::optional<SeenGame> game;
    int ticks = 0;
    if (keys.size() > 1 && keys[0] == "--pictures") {
        ticks = std::stoi(keys[1]);
        keys.erase(keys.begin(), keys.begin() + 2);
        game.emplace(1280, 720);
    } else {
        Battle::LoadGame();
    }
    Battle::HoldClock();
    RoomCustomDataManager::Instance()->roomName = "Range";
    Range range;
    if (keys.empty()) {
        for (const WeaponConfigRow& row : WeaponConfig::Instance->rowList()) keys.push_back(row.WeaponName);
    }
    if (ticks) return Paint(range, keys, ticks), 0;
    for (const std::string& key : keys) Measure(range, key);
}
