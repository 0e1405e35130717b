#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

// The rewards for each place in a mode's ranking when its period ends.
class RankRewards : public BaseUIPanel {
public:
    struct Band : Elements {
        EL(Label, placesText);
        EL(Label, rewardText);
    };
    EL(Button, closeBtn);
    EL(Label, warningText);
    Rows<Band> band{*this, "band"};

protected:
    // `bands` is the setting by which the service gives the rewards. `warning` is a text below them, or null.
    RankRewards(const char* bands, const char* warning) : bands(bands), warning(warning) {}

    void Awake() override {
        BaseUIPanel::Awake();
        if (warning) warningText->text = UIUtils::FastGetBaseTxLocalizeConfigLocalize(warning, 0);
        const BaseSettingConfigRow& row = *BaseSettingConfig::Instance->Get(bands);
        band.Fill(row.Value3, [&](Band& item, int last, int index) {
            const auto place = static_cast<size_t>(index);
            const int first = index == 0 ? 1 : row.Value3[place - 1] + 1;
            item.placesText->text = first == last ? Utils::FormatTerm("第{0}名", last)
                                                  : Utils::FormatTerm("第{0}-{1}名", first, last);
            item.rewardText->text =
                Text("{0} {1}", row.Value4.at(place), Utils::GetTranslationSafely("魔晶"));
        });
    }

private:
    const char *bands, *warning;
};

struct NewIDBRewardNotification : RankRewards {
    NewIDBRewardNotification() : RankRewards("IDBRankReward", "IDBRewardTips") {}
};
struct TowerRewardNotification : RankRewards {
    TowerRewardNotification() : RankRewards("TowerRankReward", nullptr) {}
};
struct NewDeepDarkRewardNotification : RankRewards {
    NewDeepDarkRewardNotification() : RankRewards("TowerRankReward", "DeepDarkRewardTips") {}
};

const PanelClass<NewIDBRewardNotification> ofBattlefield;
const PanelClass<TowerRewardNotification> ofTower;
const PanelClass<NewDeepDarkRewardNotification> ofDeepDark;

}  // namespace

}  // namespace vobrk
