#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/CardRewards.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/level/flow/DreamRewards.h"
#include "game/level/flow/EchoDreamReward.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/view/panels/ButtonListPanel.h"

namespace vobrk {

namespace {

// What the player may have for a reward potion, and then what they may take along to the next level. A weapon
// can go into the hand or to the spare ones.
class CardRewardNotification : public ButtonListPanel {
protected:
    void Awake() override {
        ButtonListPanel::Awake();
        closeBtn->SetActive(false);
        AddListener(EventName::GameEvent::OnPlayerSelectReward,
                    On(this, &CardRewardNotification::OnPlayerSelectReward));
    }

    std::vector<Choice> Choices() override {
        const PropertyHolder* player = PropertyManager::Instance()->localPlayer.Get();
        if (!player) return {};
        const bool isOfPotion = dreamRewards->IsChoosing(player->index);
        const RewardList& rewards =
            (isOfPotion ? dreamRewards->holderRewardDic : rewardChoice->holderRewardDic)[player->index];
        const CardRewardConfigRow* row =
            isOfPotion ? dreamRewards->localCardRewardRow : rewardChoice->localCardRewardRow;
        if (row) titleText->text = row->Translate(row->Name_TxLocalize);
        std::vector<Choice> choices;
        for (int i = 0; i < static_cast<int>(rewards.size()); i++) {
            const SelectRewardItemData& reward = rewards[i];
            const std::string name =
                reward.canSeeType ? Utils::GetTranslationSafely("未知") : NameOf(reward.type, reward.config);
            const bool isWeapon = reward.type == static_cast<int>(ItemType::Weapon);
            const int spare =
                isWeapon && player->equipmentManager ? player->equipmentManager->extraWeaponMaxNum : 0;
            for (int slot = 0; slot <= spare; slot++) {
                const std::string place = slot ? Utils::FormatTerm("备用栏位", slot) : "";
                choices.push_back({name + place, [isOfPotion, i, slot] {
                                       Send(isOfPotion ? OtherMessageKeyValue::SelectBottleRandomCard
                                                       : OtherMessageKeyValue::SelectRewardCard,
                                            Text("{0}_{1}_0", i, slot));
                                   }});
            }
        }
        if (isOfPotion && dreamRewards->randomCardRewardTimesDic[player->index] > 0) {
            choices.push_back({Utils::GetTranslationSafely("重新抽取"),
                               [] { Send(OtherMessageKeyValue::ResetCardReward, ""); }});
        }
        return choices;
    }

private:
    void OnPlayerSelectReward(PropertyHolder* player, int) {
        if (player->isLocalPlayer()) Hide();
    }
};
const PanelClass<CardRewardNotification> cardReward;

// The packs that a level of an echo dream begins with.
class EchoDreamRewardNotification : public ButtonListPanel {
protected:
    void Awake() override {
        ButtonListPanel::Awake();
        closeBtn->SetActive(false);
    }
    void OnShow() override {
        ButtonListPanel::OnShow();
        MyLockvaneManager::IsStopInSinglePlayerMode(true);
    }
    void OnHide() override { MyLockvaneManager::IsStopInSinglePlayerMode(false); }
    // A run that goes on after a kill opens it anew, and then has the player's choice already.
    void Update() override {
        if (echoDreamReward->echoDreamRewardSelected) Hide();
    }

    std::vector<Choice> Choices() override {
        std::vector<Choice> choices;
        for (const CardRewardConfigRow* row : echoDreamReward->echoDreamRewards) {
            const int index = static_cast<int>(choices.size());
            choices.push_back({row->Translate(row->Name_TxLocalize), [this, index] {
                                   Send(OtherMessageKeyValue::EchoDreamSelectReward, std::to_string(index));
                                   Hide();
                               }});
        }
        return choices;
    }
};
const PanelClass<EchoDreamRewardNotification> echoDream;

}  // namespace

}  // namespace vobrk
