#include "game/config/tables/CardPools.h"
#include "game/config/tables/Texts.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/CardFace.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

// The cards that can be a pool's gift, and after how many draws the gift comes.
class SummonrewardNotification : public BaseUIPanel {
public:
    EL(Button, closebtn);
    Rows<CardFace> card{*this, "card"};
    EL(Label, introduce);

    void ShowWithParams(const std::string& gift) {
        const auto& row = *NewCardGiveCardConfig::Instance->Get(gift);
        introduce->text = Utils::FormatTerm(BaseTxLocalizeConfig::GetTxLocalizeTerm("SummonCumulative"),
                                            row.GiveCardTriggerTime);
        card.Fill(row.NewCardPackageConfig,
                  [](CardFace& face, const std::string& id, int) { face.SetNewCardPackage(id); });
        Show();
    }
};

static const auto registered = PanelClass<SummonrewardNotification>().Sample("Gift_Base");

}  // namespace vobrk
