#include "game/hud/player/UIPlayerInfo.h"

#include "engine/ui/Animate.h"
#include "game/account/Entry.h"
#include "game/account/Town.h"
#include "game/account/UserDataManager.h"
#include "game/battle/damage/Health.h"
#include "game/core/SceneName.h"
#include "game/hud/WorldFollow.h"
#include "game/ui/PanelClass.h"
#include "game/view/objects/CollectPlaces.h"

namespace vobrk {

using Event = EventName::GameEvent;

namespace {

const PanelClass<UIPlayerInfo> registered;

void ShowShare(Slider& bar, Label& text, int value, int max) {
    bar.SetValue(max > 0 ? static_cast<float>(value) / static_cast<float>(max) : 0);
    text.text = Text("{0}/{1}", max > 0 ? value : 0, max);
}

void TakePlace(Widget& widget, const Widget& place) {
    widget.anchoredPosition = place.anchoredPosition;
    widget.sizeDelta = place.sizeDelta;
}

}  // namespace

void UIPlayerInfo::Awake() {
    BaseUIPanel::Awake();
    AddListener(Event::OnCharacterCreate, On(this, &UIPlayerInfo::OnCharacterCreate));
    AddListener(Event::OnPlayerStateChange, On(this, &UIPlayerInfo::UpdateState));
    AddListener(Event::OnChangeUIMode, On(this, &UIPlayerInfo::ChangeUIType));
    AddListener(Event::OnChangePreviewMode,
                Listener<bool>([this](bool isPreview) { exitPreviewBtn->SetActive(isPreview); }));
    exitPreviewBtn->SetActive(UserDataManager::Instance()->isPreview);
    exitPreviewBtn->SetClick([] { Town::Instance().OnExitPreviewMode(); });
    beHitRed->alpha = 0;
    collectPlaces->gold = PlaceBehind(*goldIcon);
    goldObj->SetActive(!SceneName::IsLobby() && !SceneName::IsRoomScene() && !SceneName::IsTrainingRoom());
    if (SceneName::IsLobby()) {  // beside the player's name and rank
        TakePlace(*hpslider, *hpInTown);
        TakePlace(*shieldslider, *shieldInTown);
    }
    ChangeUIType(Utils::lobbyTypeShow());
}

void UIPlayerInfo::OnCharacterCreate(PropertyHolder* newHolder) {
    if (!newHolder->isLocalPlayer()) return;
    holder = newHolder;
    UpdateState(holder.Get());
    holder->health->onHurt.Add(On(this, &UIPlayerInfo::OnHurt));
    holder->onMoneyChange = [self = Ref(this)] {
        if (self) self->UpdateMoney();
    };
    UpdateMoney();
}

void UIPlayerInfo::OnDestroy() {
    if (holder && holder->health) holder->health->onHurt.Remove(On(this, &UIPlayerInfo::OnHurt));
    BaseUIPanel::OnDestroy();
}

bool UIPlayerInfo::HasOnePointLeft() const {
    return holder->health->curHP() == 1 && holder->health->curShield() == 0;
}

void UIPlayerInfo::UpdateState(PropertyHolder* changed) {
    if (!holder || changed != holder.Get()) return;
    const CharacterHealth& health = *holder->health;
    ShowShare(*hpslider, *hptext, health.curHP(), health.maxHP);
    ShowShare(*shieldslider, *shieldtext, health.curShield(), health.maxShield);
    if (HasOnePointLeft()) {
        if (flash) flash->Kill();
        beHitRed->alpha = 1;
    } else if (beHitRed->alpha > 0 && (!flash || flash->IsDead())) {
        flash = Animate::Fade(*beHitRed->Owner(), 0, 0.4f);
    }
}

void UIPlayerInfo::OnHurt(const DamageParam&, int damage) {
    UpdateState(holder.Get());
    if (damage < 1 || HasOnePointLeft() || (flash && !flash->IsDead())) return;
    beHitRed->alpha = 0.8f;
    flash = Animate::Fade(*beHitRed->Owner(), 0, 0.4f);
}

}  // namespace vobrk
