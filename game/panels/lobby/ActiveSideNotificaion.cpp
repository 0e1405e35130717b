#include "engine/base/LocalRandom.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/RunRewards.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/panels/rooms/RoomStartCountNotification.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

// The rewards of an event's mode. From here the room's master starts the run for everybody.
class ActiveSideNotificaion : public BaseUIPanel {
public:
    struct ItemData : Elements {
        EL(Image, materialimg);
    };
    EL(Button, enterBtn);
    EL(Label, titleTxt);
    EL(Label, introTxt);
    Rows<ItemData> Item{*this, "Item"};

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        titleTxt->text = Utils::GetTranslationSafely("ActiveSideTitle");
        introTxt->text = Utils::GetTranslationSafely("ActiveSideIntroduce");
        enterBtn->SetClick([this] {
            RoomStartCountNotification::EnterGame(&SceneOfEvent);
            Hide();
        });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        const auto* row = GameTypeRewardIntroduceConfig::Instance->TryGet("AnniversaryMap");
        Item.Fill(row ? row->GetMaterial : std::vector<int>(), [](ItemData& item, int id, int) {
            const auto* material = MaterialConfig::Instance->TryGet(id);
            item.materialimg->SetSprite(material ? material->UISpritePathSmall : "");
        });
    }

private:
    // A random scene of the list, but not the last one, which comes after the others. If the list has only
    // one scene, that one.
    static std::string SceneOfEvent() {
        const auto& scenes = BaseSettingConfig::Instance->Get("ActivitySpecialScene")->Value2;
        const int beforeLast = static_cast<int>(scenes.size()) - 1;
        return scenes.empty() ? "" : scenes[static_cast<size_t>(LocalRandom::Range(0, beforeLast))];
    }
};

static const PanelClass<ActiveSideNotificaion> registered;

}  // namespace vobrk
