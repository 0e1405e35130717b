
/*
 * Tests the icons that the battle display shows for special buffs of the player. Buffs are
 * announced by event, frames then let the panel catch up, and the icons are counted by object
 * name. An index of -1 marks a buff that has ended.
 */
#include "game/battle/pack/BottleManager.h"
#include "game/config/tables/Weapons.h"
#include "tests/game/hud/HudTest.h"

using namespace vobrk;

namespace {

TEST_F(HudTest, SpecialBuffsOfThePlayerHaveAnIconWithATip) {
    BuffSkillConfigRow row{};
    row.Id = "Luck";
    row.UISpecialSprite = "Signs/heart";
    row.UISpecial_TxLocalize = "lucky";
    // Two buffs from the same row share one icon, which must stay until both have ended.
    auto first = MakeBuff(*hero, row, 2), second = MakeBuff(*hero, row, 3);
    for (auto& buff : {first, second})
        Tell(EventName::GameEvent::OnSpecialBuffSkinllUIInit, hero->index, buff, hero);
    Frames(0.1);
    auto icons = [] {
        int count = 0;
        for (auto* icon : World::FindComponents<Button>()) count += icon->Owner()->name == "iconBtn";
        return count;
    };
    EXPECT_EQ(icons(), 1);
    // Pressing the icon must open its tip; the frames after it give the tip time to appear.
    World::Find("iconBtn")->GetComponent<Widget>()->onDown.Raise("press", PointerEvent());
    Frames(0.3);
    EXPECT_TRUE(IsShown("Config/BuffSkillConfig/lucky"));
    first->index = -1;
    Frames(0.1);
    // The first buff has ended but the second still holds the icon.
    EXPECT_EQ(icons(), 1);
    second->index = -1;
    Frames(0.1);
    EXPECT_EQ(icons(), 0);
}

// The potion's buff ends and loses its skill before a second buff is announced, with no frame in
// between. The panel still has the ended buff at that moment and must not rely on its skill.
TEST_F(HudTest, APotionMayEndInTheTickThatBringsAnotherSpecialBuff) {
    LoadRows<BottleConfig>({{{"ID", "Tonic"},
                             {"ClassName", "AddBuffSkillBottle"},
                             {"AddBuffSkill", "Strong"},
                             {"ExtraSceneNum", "3"}}});
    hero->bottleManager->UseBottle("Tonic", 0, false);
    BuffSkillConfigRow strong, luck;
    strong.Id = "Strong";
    luck.Id = "Luck";
    strong.UISpecialSprite = luck.UISpecialSprite = "Signs/heart";
    auto potion = MakeBuff(*hero, strong, 2), other = MakeBuff(*hero, luck, 3);
    Tell(EventName::GameEvent::OnSpecialBuffSkinllUIInit, hero->index, potion, hero);
    // Ends the buff by hand: the panel has been told of it but has had no frame to notice the end.
    potion->index = -1;
    potion->skill = nullptr;
    Tell(EventName::GameEvent::OnSpecialBuffSkinllUIInit, hero->index, other, hero);
    Frames(0.1);
    EXPECT_TRUE(World::Find("iconBtn"));
}

}  // namespace
