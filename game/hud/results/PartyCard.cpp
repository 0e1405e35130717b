#include "game/hud/results/PartyCard.h"

#include "engine/ui/Animate.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Skins.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/goods/Goods.h"
#include "game/words/Marks.h"

namespace vobrk {

std::string PlayerNameOf(const LvPlayerInfo& player) {
    const std::string name = WithoutMarks(player.name);
    const std::string frame = RoomState::Of(Run().PlayerHeadFrameDic, player.id);
    return frame.empty() || name.empty() ? name : UserDataManager::SpecialAppearance_NickName(frame, name);
}

void PartyCard::Show(const LvPlayerInfo& player, const std::vector<StatType>& medals) {
    const auto local = LockvaneManager::LocalPlayer();
    const bool isParty = LockvaneManager::Players().size() > 1;
    NameText->text = PlayerNameOf(player);
    NameText->textAnchor.y = 0;  // a second line of it stands above
    PNum->SetSprite(Text("CommonUI/PlayerIconSmall_{0}", player.trueIndex - 1));
    PNum->SetActive(isParty);
    own->SetActive(isParty && local && local->id == player.id);
    ShowSkin(player);
    ShowTitle(player);
    achievementItem.Fill(medals,
                         [](Medal& item, StatType type, int) { item.icon->SetSprite(MedalSprite(type)); });
    SetActive(true);
}

// A skin without a row, or without a picture in it, shows its hero.
void PartyCard::ShowSkin(const LvPlayerInfo& player) {
    const auto role = RoomState::Of(Run().playerRoleDataDic, player.id);
    CharacterImg->SetActive(role != nullptr);
    CharacterText->text = "";
    if (!role) return;
    const std::string skin = role->curSkin == 0 ? "" : std::to_string(role->curSkin);
    const auto* row = SkinConfig::Instance->TryGet(role->role + skin);
    const bool hasPicture = row && !row->Illustration.empty();
    CharacterImg->SetSprite(hasPicture ? row->Illustration : "Portraits/" + std::string(role->role));
    if (row) {
        CharacterText->text = row->Translate(row->Name_TxLocalize);
        CharacterText->textColor = UIUtils::GetGameItemColor(row->Rarity);
    } else if (const auto* hero = PropertyConfig::Instance->TryGet(role->role)) {
        CharacterText->text = hero->Translate(hero->Name_TxLocalize);
    }
}

void PartyCard::ShowTitle(const LvPlayerInfo& player) {
    const auto titles = RoomState::Of(Run().playerTitleDic, player.id);
    const auto* title = titles.empty() ? nullptr : PlayerTitleConfig::Instance->TryGet(titles[0]);
    TitleBtn->SetActive(title);
    if (title) vobrk::ShowTitle(*TitleBtn, *TitleTMP, *flowLight, *title);
}

TweenPtr PartyCard::OnAnimComplete() {
    SceneObject& card = *Root();
    card.GetComponent<Widget>()->alpha = 0;
    const Vector2 place = CharacterImg->anchoredPosition;
    CharacterImg->anchoredPosition = place + Vector2{8, 60};
    TweenPtr entrance = Tween::Sequence(card.GetComponent<Widget>());
    entrance->Append(Animate::Fade(card, 1, 0.2f));
    entrance->Append(Animate::Move(*CharacterImg.Object(), place, 0.2f));
    return entrance;
}

}  // namespace vobrk
