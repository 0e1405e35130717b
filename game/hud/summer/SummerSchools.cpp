#include "game/hud/summer/SummerSchools.h"

#include "engine/base/Kinds.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/config/tables/Cards.h"
#include "game/core/TextUtils.h"
#include "game/level/shops/SlotShop.h"
#include "game/ui/UIColors.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<SummerSchools> registered;
}

void SummerSchools::Awake() {
    FadingPage::Awake();
    titleText->text = Utils::GetTranslationSafely("流派");
    startBtn->SetClick([this] {
        std::string ids;
        for (int school : selectedTypeItem) ids += (ids.empty() ? "" : "|") + std::to_string(school);
        InputManager::Send(InputManager::GetGameDreamDramaSummerOtherMessage(SlotShop::SelectType, ids));
        Leave();
    });
}

void SummerSchools::OnShow() {
    FadingPage::OnShow();
    selectedTypeItem.clear();
    const int player = PropertyManager::Instance()->localPlayer->owner->trueIndex;
    typeItem.Fill(slotShop->ddsPrepareDic[player], [this](TypeItem& item, int school, int) {
        const NewCardTypeConfigRow& row = *NewCardTypeConfig::Instance->Get(school);
        item.typeIcon->SetSprite(row.Sprite);
        item.typeText->text = row.Translate(row.Name_TxLocalize);
        item.selectImage->alpha = 0;
        item.btn->SetClick([this, &item, school] { Choose(item, school); });
    });
    ShowCount();
}

void SummerSchools::Choose(TypeItem& item, int school) {
    const bool isChosen = std::erase(selectedTypeItem, school) == 0;
    if (isChosen && selectedTypeItem.size() == SlotShop::ChosenSchools) return;
    if (isChosen) selectedTypeItem.push_back(school);
    const float size = isChosen ? 1.08f : 1;
    Animate::Scale(*item.Root(), {size, size}, 0.3f);
    Animate::Fade(*item.selectImage.Object(), isChosen, 0.3f);
    ShowCount();
}

void SummerSchools::ShowCount() {
    const bool isComplete = selectedTypeItem.size() == SlotShop::ChosenSchools;
    Utils::SetUsable(*startBtn, isComplete);
    startBtn->text = isComplete
                         ? Utils::GetTranslationSafely("开启音乐节")
                         : Utils::FormatTerm("选择中", selectedTypeItem.size(), SlotShop::ChosenSchools);
}

}  // namespace vobrk
