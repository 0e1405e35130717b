#include <algorithm>

#include "game/account/Entry.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/tables/Cards.h"
#include "game/core/EventName.h"
#include "game/core/SceneName.h"
#include "game/hud/cards/CardPlace.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPositions.h"
#include "game/view/panels/CardTips.h"

namespace vobrk {

using Event = EventName::GameEvent;

namespace {

// The player's cards beside the battle, and which of them act together. Cards found on the way can be dragged
// onto a bin.
class BuffDetailSubPanel : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;
    struct CardComboItem : Elements {
        EL(Image, iconImage);
    };
    EL(Box, detailObj);
    Rows<CardPlace> card{*this, "card"};
    EL(Button, cardTapBtn);  // all of them, or only the first
    EL(Image, tapMark);
    Rows<CardComboItem> combo{*this, "combo"};
    EL(Image, trashCanObj);
    EL(Image, trashCanHeightLightObj);

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        trashCanObj->SetActive(false);
        ChangeUIMode(Utils::lobbyTypeShow());
        cardTapBtn->SetActive(false);
        cardTapBtn->SetClick([this] {
            isOpen = !isOpen;
            UpdateCardGrid();
        });
        AddListener(Event::OnChangeUIMode, On(this, &BuffDetailSubPanel::ChangeUIMode));
        AddListener(Event::OnPlayerStateChange, On(this, &BuffDetailSubPanel::UpdateState));
        AddListener(Event::OnCardComboChange, On(this, &BuffDetailSubPanel::OnCardComboChange));
    }

private:
    void ChangeUIMode(bool isNew) {
        detailObj->SetActive(!isNew && !SceneName::IsLobby() && !SceneName::IsRoomScene());
    }

    void UpdateState(PropertyHolder* changed) {
        const CustomLockvaneManager* scene = CustomLockvaneManager::instance();
        if (!changed->isLocalPlayer() || !changed->equipmentManager || !scene) return;
        const int id = changed->owner->id;
        const int unworn = !scene->GetPlayerWearAchievement(id) +
                           scene->GetPlayerOwnTitleCardReward(id).empty() +
                           !scene->GetPlayerWearTitleCardReward(id);
        auto places = CardItemData::Of(*changed, unworn);
        if (places == cardItemDataList) return;
        holder = changed;
        cardItemDataList = std::move(places);
        UpdateCardGrid();
    }

    void UpdateCardGrid() {
        constexpr size_t Columns = 7;
        cardTapBtn->SetActive(cardItemDataList.size() > Columns);
        tapMark->Owner()->localRotation = isOpen ? 180 : 0;
        const size_t count = isOpen ? cardItemDataList.size() : std::min(cardItemDataList.size(), Columns);
        card.Fill(std::span(cardItemDataList).first(count), [this](CardPlace& place, const CardItemData& data,
                                                                   int) {
            place.Show(data, TipsPosition::Down);
            place.Root()->GetComponent<Widget>()->alpha = data.card ? 1 : 0.15f;  // the battle shows through
            place.LetThrow(
                *holder, data,
                [this] {
                    trashCanObj->SetActive(true);
                    trashCanHeightLightObj->SetActive(false);
                },
                [this](Vector2 finger) { return IsOverTrashCan(finger); },
                [this] { trashCanObj->SetActive(false); });
        });
    }

    bool IsOverTrashCan(Vector2 finger) {
        const Rect can = Utils::GetUIWorldRect(*trashCanObj);
        const bool isOver = finger.x >= can.x && finger.x < can.x + can.width && finger.y >= can.y &&
                            finger.y < can.y + can.height;
        trashCanHeightLightObj->SetActive(isOver);
        return isOver;
    }

    void OnCardComboChange() {
        const PropertyHolder* player = PropertyManager::LocalPlayer();
        if (!player || !player->equipmentManager) return;
        const Ref<EquipmentManager> pack = player->equipmentManager;
        combo.Fill(pack->holderCardComboList, [&pack](CardComboItem& item, auto& held, int) {
            const CardComboConfigRow& row = *held->row;
            item.iconImage->SetSprite(row.IconSpritePath);
            item.SetClick([&item, &row, pack] {
                if (pack)
                    CardTipsNotification::ShowCombo(*item.iconImage, row, nullptr, *pack, TipsPosition::Up,
                                                    TipsAlign::LeftMiddle);
            });
        });
    }

    Ref<PropertyHolder> holder;
    std::vector<CardItemData> cardItemDataList;
    bool isOpen = false;
};
const PanelClass<BuffDetailSubPanel> registered;

}  // namespace

}  // namespace vobrk
