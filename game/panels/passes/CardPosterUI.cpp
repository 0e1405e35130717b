#include "game/panels/passes/CardPosterUI.h"

#include "game/config/tables/Cards.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {
const PanelClass<CardPosterUI> registered;
}

void CardTypeStars::Show(int type) {
    constexpr float widthOfAll = 130, best = 50;
    const auto* row = NewCardTypeConfig::Instance->TryGet(type);
    curTypeStar->sizeDelta.x = row ? widthOfAll * static_cast<float>(row->Recommendation) / best : 0;
}

void CardPosterUI::Awake() {
    BaseUIPanel::Awake();
    CloseButton->SetClick([this] { Hide(); });
    type.Fill(NewCardTypeConfig::Instance->rowList(), [](Type& one, const NewCardTypeConfigRow& row, int) {
        one.iconImg->SetSprite(row.Sprite);
        one.nameText->text = row.Translate(row.Name_TxLocalize);
        one.stars->Show(row.ID);
    });
}

}  // namespace vobrk
