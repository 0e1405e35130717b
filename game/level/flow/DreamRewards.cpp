#include "game/level/flow/DreamRewards.h"

#include "engine/base/BaseTypeTranslate.h"
#include "game/battle/CountedEvents.h"
#include "game/battle/Notices.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Weapons.h"
#include "game/core/Collections.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/level/flow/RewardLists.h"
#include "game/level/flow/TakenRewards.h"
#include "game/lockstep/Later.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {

constexpr const char* RewardPanel = "CardRewardNotification";

// The panel of the summer event shows these choices itself.
bool IsOfSummer(const std::string& key) { return key.find("RandomCardDDS") != key.npos; }

void TellSummer(const PropertyHolder& holder) {
    if (holder.isLocalPlayer()) Raise(EventName::GameEvent::OnGameEventOnOpenCardChooseDDSView);
}

void SelectBottleRandomCard(PropertyHolder& holder, const std::string& data) {
    const std::vector<std::string> parts = Split(data, '_');
    if (parts.size() >= 3)
        dreamRewards->DreamPlayerSetRewardIndex(holder, BaseTypeTranslate::ToInt(parts[0]));
}

void ResetCardReward(PropertyHolder& holder, const std::string&) { dreamRewards->ResetReward(holder); }

const TextCommand::Of registered[] = {
    {OtherMessageKeyValue::SelectBottleRandomCard, SelectBottleRandomCard},
    {OtherMessageKeyValue::ResetCardReward, ResetCardReward},
};

}  // namespace

void DreamRewards::Init() {
    for (auto& player : LockvaneManager::Players()) {
        randomCardRewardTimesDic[player->trueIndex] =
            RoomState::Of(RoomCustomDataManager::Instance()->randomCardRewardTimesDic, player->id);
    }
    EventDispatcher::Instance().AddListener(EventName::DailyTaskEvent::OnUseBottle,
                                            On(this, &DreamRewards::OnUseBottle));
}

void DreamRewards::OnUseBottle(PropertyHolder* holder, const BottleConfigRow* row) {
    if (row->ID.find("RandomCard") != row->ID.npos) AddReward(*holder, row->ID + "_NewReward");
}

void DreamRewards::AddReward(PropertyHolder& holder, const std::string& key) {
    std::vector<std::string>& keys = DreamBottleDic[holder.index];
    keys.push_back(key);
    if (keys.size() == 1) return ShowNext(holder);
    if (IsOfSummer(key)) TellSummer(holder);  // one more to come
}

bool DreamRewards::IsChoosing(int holderIndex) const {
    return holderRewardDic.contains(holderIndex) && HasChoices(holderIndex);
}

bool DreamRewards::HasChoices(int holderIndex) const {
    auto keys = DreamBottleDic.find(holderIndex);
    return keys != DreamBottleDic.end() && !keys->second.empty() && !IsOfSummer(keys->second.front());
}

int DreamRewards::SummerChoices(int holderIndex) const {
    auto keys = DreamBottleDic.find(holderIndex);
    return keys == DreamBottleDic.end() ? 0
                                        : static_cast<int>(std::ranges::count_if(keys->second, IsOfSummer));
}

void DreamRewards::ShowNext(PropertyHolder& holder) {
    const std::vector<std::string>& keys = DreamBottleDic[holder.index];
    if (keys.empty()) {  // go on with the rewards of the level, or watch what the others take
        if (holder.isLocalPlayer() && rewardChoice->IsAnybodyChoosing()) Notices::OpenPanel(RewardPanel);
        return;
    }
    const std::string key = keys.front();
    RewardList& list = holderRewardDic[holder.index];
    list.clear();
    const CardRewardRandomConfigRow* pool = CardRewardRandomConfig::Instance->TryGet(key);
    const CardRewardConfigRow* row = pool ? &GetRewardListIDB(*pool, holder, list) : nullptr;
    if (list.empty()) return Close(holder);  // the player has all that there is
    if (!holder.isLocalPlayer()) return;
    localCardRewardRow = row;
    IsOfSummer(key) ? TellSummer(holder) : Notices::OpenPanel(RewardPanel);
}

void DreamRewards::ResetReward(PropertyHolder& holder) {
    int& times = randomCardRewardTimesDic[holder.index];
    if (times < 1 || !holderRewardDic.contains(holder.index)) return;
    times--;
    ShowNext(holder);
}

void DreamRewards::DreamPlayerSetRewardIndex(PropertyHolder& holder, int index) {
    auto offer = holderRewardDic.find(holder.index);
    if (offer == holderRewardDic.end() || index < 0 || index >= static_cast<int>(offer->second.size()))
        return;
    const SelectRewardItemData reward = offer->second[index];
    Raise(EventName::GameEvent::OnPlayerSelectReward, &holder, index);
    Close(holder);

    Utils::ItemActions take;
    take.gold = [&](const GoldConfigRow& row) {
        if (row.Type != 0) return;
        holder.SetMoney(holder.money() + row.Money);
        CountedEvent::PlayerGetGold.Raise(&holder, row.Money);
    };
    take.card = [&](const CardConfigRow& row) { TakeRewardCard(holder, row); };
    take.cardPackage = [&](const NewCardPackageConfigRow& row) {
        DreamDramaOrIDBCardPackage(holder, row, false);
    };
    Utils::ItemTypeAction(reward.type, reward.config, take);
}

void DreamRewards::Close(PropertyHolder& holder) {
    holderRewardDic.erase(holder.index);
    endTimes.erase(holder.index);
    std::vector<std::string>& keys = DreamBottleDic[holder.index];
    keys.erase(keys.begin());
    Later(FP::Half, [player = LifeRef(&holder)] {
        if (player && !dreamRewards->holderRewardDic.contains(player->index))
            dreamRewards->ShowNext(*player.Get());
    });
    TellSummer(holder);
}

bool DreamRewards::AreAllChosen() {
    const FP now = LockvaneManager::Time();
    bool isOpen = false;
    for (auto& player : LockvaneManager::Players()) {
        const int index = player->trueIndex;
        PropertyHolder* holder = PropertyManager::Instance()->GetHolder(index);
        if (!holder || !HasChoices(index)) {
            endTimes.erase(index);
            continue;
        }
        isOpen = true;
        bool isLate = false;
        if (LockvaneManager::Players().size() >= 2)
            isLate = now >= endTimes.insert({index, now + RewardChoice::CardRewardCountTime}).first->second;
        if (isLate || RewardChoice::IsPlayedByAI(*holder)) DreamPlayerSetRewardIndex(*holder, 0);
    }
    return !isOpen;
}

void DreamRewards::DreamDramaOrIDBCardPackage(const PropertyHolder& holder,
                                              const NewCardPackageConfigRow& cardPackage, bool max) {
    dreamRewards->boughtCards[holder.index].push_back({cardPackage.ID + (max ? "3" : ""), max});
    if (!holder.isLocalPlayer()) return;
    RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    if (!run.editorCustomSettingDic.contains(EditorCustomSetting::NewCardPackge))
        run.SetEditorCustomSetting(EditorCustomSetting::NewCardPackge, {1});
    std::vector<int> deck = CustomLockvaneManager::instance()->GetNewCardPackage(holder.owner->id);
    const std::string id = max                ? cardPackage.ID + "3"
                           : *cardIdWithLevel ? (*cardIdWithLevel)(cardPackage.ID)
                                              : cardPackage.ID;
    const int position = CardConfig::Instance->GetListIndex(id);
    if (Utils::ArrayContain(deck, position)) return;
    deck.push_back(position);
    run.SetPlayerNewCardPackage(deck);
    // Sends it even while missed ticks are caught up on, because a game that was killed may not have sent it.
    // If it had, the game obeys that earlier command first, and this one does nothing.
    InputManager::Send(OtherMessageKeyValue::EquipmentManagerCardPackage, id);
    Raise(EventName::GameEvent::OnCardActive, id);
}

bool DreamRewards::TakeFromBought(int holderIndex, std::string_view cardId) {
    std::vector<Bought>& cards = boughtCards[holderIndex];
    auto bought = std::ranges::find_if(cards, [cardId](const Bought& one) {
        if (!cardId.starts_with(one.card)) return false;
        const std::string_view level = cardId.substr(one.card.size());
        return level.empty() || (!one.isAtLevel && level.size() == 1 && level >= "1" && level <= "9");
    });
    if (bought == cards.end()) return false;
    cards.erase(bought);
    return true;
}

}  // namespace vobrk
