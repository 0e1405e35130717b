#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

// What each place in the battlefield's ranking brings when its period ends.
class NewIDBRewardNotification : public BaseUIPanel {
public:
    struct Band : Elements {
        EL(Label, placesText);
        EL(Label, rewardText);
    };
    EL(Button, closeBtn);
    EL(Label, warningText);
    Rows<Band> band{*this, "band"};

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        warningText->text = UIUtils::FastGetBaseTxLocalizeConfigLocalize("IDBRewardTips", 0);
        const BaseSettingConfigRow& bands = *BaseSettingConfig::Instance->Get("IDBRankReward");
        band.Fill(bands.Value3, [&](Band& item, int last, int index) {
            const auto place = static_cast<size_t>(index);
            const int first = index == 0 ? 1 : bands.Value3[place - 1] + 1;
            item.placesText->text = first == last ? Utils::FormatTerm("第{0}名", last)
                                                  : Utils::FormatTerm("第{0}-{1}名", first, last);
            item.rewardText->text =
                Text("{0} {1}", bands.Value4.at(place), Utils::GetTranslationSafely("魔晶"));
        });
    }
};

const PanelClass<NewIDBRewardNotification> registered;

}  // namespace

}  // namespace vobrk
