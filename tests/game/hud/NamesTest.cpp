#include "engine/assets/Localisation.h"
#include "game/config/ConfigMap.h"
#include "game/config/IConfig.h"
#include "tests/TextFaults.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

// A panel shows some names of a table today and others tomorrow: all of them must fit into its layout.
struct NamesTest : AccountFixture {
    using Names = std::vector<std::string>;

    static Names NamesIn(const std::string& table, std::string_view name) {
        const auto tables = ConfigManager::configDic();
        const auto found =
            std::ranges::find(tables, table, [](const IConfig* one) { return one->Class().name; });
        const Column& column = *(*found)->Class().FindColumn(name);
        Names names;
        for (int i = 0; i < (*found)->NumRows(); i++) {
            const auto& cell = column.In<std::string>((*found)->RowAt(i));
            if (const auto text = Localisation::Translate("Config/" + table + "/" + cell))
                names.push_back(*text);
        }
        return names;
    }

    static std::string FaultOf(Widget& label, const Names& names) {
        for (const std::string& name : names) {
            label.text = name;
            if (std::string fault = TextFaultOf(label); !fault.empty()) return fault;
        }
        return {};
    }
};

TEST_F(NamesTest, FitWhereverTheyAreShown) {
    struct Place {
        const char *layout, *label, *table, *column = "Name_TxLocalize";
    };
    constexpr Place places[] = {
        {"Ware", "nameTxt", "MaterialConfig"},
        {"DrawnCard", "name", "MaterialConfig"},
        {"NewOpenGetItemsNotification", "nameTxt", "MaterialConfig"},
        {"ViewTreasureChestNotification", "name", "MaterialConfig"},
        {"RewardsBackpackNotification", "nameTxt", "MaterialConfig"},
        {"NewStoreItemInfoNotification", "ItemNameTxt", "MaterialConfig"},
        {"GiftPack", "giftNameText", "GiftpackConfig"},
        {"FactorFace", "nameText", "FactorConfig"},
        {"NewCharacterInfoNotification", "NameText", "FactorConfig"},
        {"LootBackPackNotification", "nameText", "MaterialFallConfig"},
        {"NewPetsGemEquipNotification", "TitleTxt", "PetSigilConfig"},
        {"NewBigMapNotification", "Content", "CardRewardRandomConfig", "BigMapRewardName_TxLocalize"},
        {"UIGameDreamDramaSummer", "descText", "CardConfig", "Introduction_TxLocalize"},
    };
    for (const char* language : {"Chinese", "English"}) {
        Localisation::SetLanguage(language);
        for (auto& place : places) {
            SceneObject* layout =
                World::Instantiate(Text("^^{0}.prefab", place.layout), Canvas::Master().Owner());
            hand.Wait(0.02);
            int found = 0;
            for (Widget* widget : layout->GetComponentsInChildren<Widget>(true)) {
                if (widget->Owner()->name != place.label) continue;
                found++;
                EXPECT_EQ(FaultOf(*widget, NamesIn(place.table, place.column)), "") << place.layout;
            }
            EXPECT_GT(found, 0) << place.layout;
            World::DestroyNow(layout);
        }
    }
    Localisation::SetLanguage("Chinese");
}

}  // namespace
