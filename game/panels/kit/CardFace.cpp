#include "game/panels/kit/CardFace.h"

#include "game/account/UserDataManager.h"
#include "game/config/tables/Cards.h"

namespace vobrk {

void CardFace::SetNewCardPackage(const std::string& cardId, int level) {
    const auto& card = *CardConfig::Instance->Get(cardId);
    const auto& inCollection = *NewCardPackageConfig::Instance->Get(cardId);
    const auto& type = *NewCardTypeConfig::Instance->Get(inCollection.NewCardTypeConfig);
    Root()->GetComponent<Widget>()->SetSprite(Text("Panels/card_{0}", inCollection.Rarity));
    iconImage->SetSprite(inCollection.UISpriteBig);
    cardTypeImage->SetSprite(type.UISmallSprite);
    collectImage->SetActive(card.IsCollect || inCollection.IsCollect);
    nameText->text = card.Translate(card.Name_TxLocalize);
    if (level == -1) level = UserDataManager::Instance()->newCardPackageData.GetCardLevel(cardId);
    star.Fill(std::vector<int>(inCollection.Level), [&](Star& one, int, int index) {
        one.Root()->GetComponent<Widget>()->SetSprite(index < level ? "Signs/star" : "Signs/star_off");
    });
}

}  // namespace vobrk
