#include <gmock/gmock.h>

#include "engine/assets/Localisation.h"
#include "engine/view/Sprite.h"
#include "engine/world/World.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Skills.h"
#include "game/config/tables/Weapons.h"
#include "game/core/EventName.h"
#include "game/level/pickup/BasePickUpController.h"
#include "game/ui/goods/WeaponStats.h"
#include "tests/TextFaults.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

class PickUpTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        Localisation::RefreshSources();
        World::Instantiate("^^NewPickUpShowSubPanel.prefab", Canvas::Master().Owner());
    }
    static void Reach(const BasePickUpController::Data* data) {
        EventDispatcher::Instance().Dispatcher(EventName::GameEvent::OnPickUpChange, data);
    }
};

TEST_F(PickUpTest, ShowsWhatLiesInReach) {
    BasePickUpController::Data data;
    data.weaponRow = WeaponConfig::Instance->Get("bow_001Weapon");
    Reach(&data);
    hand.Wait(0.1);
    EXPECT_NE(Ui::Dump().find("猎弓"), std::string::npos);
    hand.Look("pickup-weapon");
    data = {};
    data.cardRow = CardConfig::Instance->Get("Dark_BloodPactCard");
    Reach(&data);
    hand.Wait(0.1);
    EXPECT_EQ(Ui::Dump().find("猎弓"), std::string::npos);
    EXPECT_NE(Ui::Dump().find("血契"), std::string::npos);
    hand.Look("pickup-card");
    Reach(nullptr);
    hand.Wait(0.1);
    EXPECT_EQ(Ui::Dump().find("血契"), std::string::npos);
}

TEST_F(PickUpTest, HasRoomForTheWordsOfEveryThing) {
    std::vector<BasePickUpController::Data> things;
    for (const auto& row : WeaponConfig::Instance->rowList()) things.emplace_back().weaponRow = &row;
    for (const auto& row : CardConfig::Instance->rowList()) things.emplace_back().cardRow = &row;
    for (const auto& row : SkillHolderConfig::Instance->rowList())
        things.emplace_back().skillHolderRow = &row;
    for (const auto& row : BottleConfig::Instance->rowList()) things.emplace_back().bottleRow = &row;
    std::set<std::string> faults;
    for (const char* language : {"Chinese", "English"}) {
        Localisation::SetLanguage(language);
        for (const auto& thing : things) {
            Reach(&thing);
            hand.Wait(0.01);
            for (const Widget* widget : World::FindComponents<Widget>())
                if (!widget->text.empty() && Ui::CenterOf(*widget)) faults.insert(TextFaultOf(*widget));
        }
    }
    faults.erase("");
    EXPECT_THAT(faults, testing::IsEmpty());
}

TEST_F(PickUpTest, ComparesAWeaponWithTheCarriedOne) {
    WeaponStats stats;
    stats.BindElements(World::Instantiate("^^WeaponStats.prefab", Canvas::Master().Owner()));
    auto show = [&](const std::string& weapon, const std::string& carried) {
        stats.Show(*WeaponConfig::Instance->Get(weapon), WeaponConfig::Instance->TryGet(carried));
        std::string shown;
        for (int i = 0; i < 4; i++) {
            shown +=
                stats.WeaponItem[i].NumText->text + " " + stats.WeaponItem[i].UpDownImage->sprite->name + " ";
        }
        return shown;
    };
    auto damageOf = [](const char* skill) {
        const auto& damage = SkillConfig::Instance->Get(skill)->Damage;
        return Text("{0}-{1}", damage[1], damage[2]);
    };
    const std::string staff = damageOf("Staff"), shotgun = damageOf("Shotgun");
    EXPECT_EQ(show("staff_001Weapon", ""), staff + " same 中 same 5% same 无 same ");
    EXPECT_EQ(show("staff_001Weapon", "bow_001Weapon"), staff + " rise 中 fall 5% same 无 same ");
    EXPECT_EQ(show("shotgun_001Weapon", "staff_001Weapon"), shotgun + " fall 慢 fall 5% same 5 same ");
}

}  // namespace
