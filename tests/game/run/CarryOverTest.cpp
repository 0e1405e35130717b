#include "game/run/CarryOver.h"

#include <gtest/gtest.h>

#include "engine/world/SerializeData.h"
#include "engine/world/World.h"

using namespace vobrk;

namespace {

class Purse : public Component, public ISerialize {
public:
    void Serialize(CarriedData& dic) override { dic[SerializeKey::PropertyHolderMoney] = text; }
    void DeSerialize(const CarriedData& dic) override {
        PlayerDataSerializeUtil::CheckNeedDeserialize(SerializeKey::PropertyHolderMoney, dic, text);
    }
    std::string text = "37";
};
class Armour : public Component, public IGoesAlone {};
class Illiterate : public Component, public ISerialize {
    void Serialize(CarriedData&) override {}
    void DeSerialize(const CarriedData&) override { throw std::invalid_argument("what is this?"); }
};

class CarryOverTest : public testing::Test {
protected:
    ~CarryOverTest() override { World::Quit(); }

    // The numbers of the keys that a scene with this data writes.
    static std::vector<int> Written(const std::vector<std::pair<std::string, std::string>>& sceneData) {
        auto* data = World::Create("SceneSerializeData")->AddComponent<SceneSerializeData>();
        for (auto& [key, value] : sceneData) {
            SerializeData::Data& entry = data->dataList.emplace_back();
            entry.strKey = key;
            entry.strValue = value;
        }
        PlayerDataSerializeUtil::Init();
        std::vector<int> keys;
        for (int key = 0; key <= 25; key++) {
            if (PlayerDataSerializeUtil::CheckNeedSerialize(static_cast<SerializeKey>(key)))
                keys.push_back(key);
        }
        World::DestroyNow(data->Owner());
        return keys;
    }
};

}  // namespace

TEST_F(CarryOverTest, EachSceneSaysWhatIsWritten) {
    EXPECT_EQ(Written({}).size(), 26u);
    EXPECT_EQ(Written({{"NoSerializePropertyHolderData", ""}}), (std::vector{11, 17, 18, 21}));
    EXPECT_EQ(
        Written({{"NoSerializePropertyHolderData", ""}, {"PropertyHolderSerialize", "propertyholdermoney"}}),
        (std::vector{4, 11, 17, 18, 21}));

    EXPECT_EQ(Written({{"PropertyHolderNoSerialize", "PropertyHolderMoney"}, {"NoSerializeNPC", ""}}).size(),
              23u);
    std::string text;
    EXPECT_FALSE(PlayerDataSerializeUtil::CheckNeedDeserialize(SerializeKey::PropertyHolderMoney, {}, text));
    // Keys of the level's people are still read.
    const CarriedData npc{{SerializeKey::NPCTalker, "1"}};
    EXPECT_TRUE(PlayerDataSerializeUtil::CheckNeedDeserialize(SerializeKey::NPCTalker, npc, text));
    EXPECT_EQ(text, "1");
}

TEST_F(CarryOverTest, TextsKeepTheirOrderAndEndEachEntry) {
    const CarriedData dic = PlayerDataSerializeUtil::Deserialize("4@37$0@150$4@38$21@7%3^9%1");
    EXPECT_EQ(PlayerDataSerializeUtil::Serialize(dic), "4@38$0@150$");
    EXPECT_TRUE(PlayerDataSerializeUtil::Deserialize("").empty());
    EXPECT_THROW(PlayerDataSerializeUtil::Deserialize("money@37$"), std::exception);
    EXPECT_THROW(PlayerDataSerializeUtil::Deserialize("37$"), std::exception);
}

TEST_F(CarryOverTest, AnArmoursOwnThingsAreNotCarriedOver) {
    Written({});
    SceneObject* player = World::Create("Player");
    player->AddComponent<Illiterate>();  // this one can't read, but the others still do
    auto* purse = World::Create("Bag", player)->AddComponent<Purse>();
    SceneObject* armour = World::Create("Armour", player);
    armour->AddComponent<Armour>();
    armour->AddComponent<Purse>()->text = "99";

    CarriedData dic{{SerializeKey::CharacterHealthCurHp, "150"}};
    EXPECT_EQ(PlayerDataSerializeUtil::Serialize(player, dic), "0@150$4@37$");
    dic[SerializeKey::PropertyHolderMoney] = "40";
    PlayerDataSerializeUtil::Deserialize(player, dic);
    EXPECT_EQ(purse->text, "40");
    EXPECT_EQ(armour->GetComponent<Purse>()->text, "99");
}
