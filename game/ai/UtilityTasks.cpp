#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "game/ai/HolderTask.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/SystemStateManager.h"
#include "game/core/TextUtils.h"
#include "game/level/flow/TriggerManager.h"
#include "game/level/pickup/BasePickUpController.h"
#include "game/level/triggers/BaseTrigger.h"

namespace vobrk {
namespace {

class AddOrDeleteCard : public HolderTask<Action> {
public:
    void ReadFields(FieldReader& reader) override {
        ReadNeeded(reader, "cardConfig", cardConfig);
        reader.Read("isDelete", isDelete);
        reader.Read("isDeleteCardWhenBehaviourComplete", isDeleteCardWhenBehaviourComplete);
    }
    void OnStart() override {
        if (!holder->equipmentManager) return;
        if (isDelete) return Delete();
        holder->equipmentManager->PickUpBaseCard(CardConfig::Instance->Get(cardConfig));
    }
    void OnBehaviorComplete() override {
        if (!isDeleteCardWhenBehaviourComplete || isDelete || SystemStateManager::isChangingScene()) return;
        if (holder && holder->equipmentManager) Delete();
    }

private:
    void Delete() {
        const auto& cards = holder->equipmentManager->baseCardList;
        auto card = std::find_if(cards.begin(), cards.end(),
                                 [&](const auto& card) { return card->row->ID == cardConfig; });
        if (card != cards.end()) {
            holder->equipmentManager->ThrowBaseCard(static_cast<int>(card - cards.begin()));
        }
    }

    std::string cardConfig;
    bool isDelete = false;
    bool isDeleteCardWhenBehaviourComplete = false;
};

// Counts for a FrequencyTask of its tree.
class FrequencyAction : public HolderTask<Action> {
public:
    void ReadFields(FieldReader& reader) override {
        reader.Read("frequencyTaskIndex", frequencyTaskIndex);
        reader.Read("num", num);
    }
    TaskStatus OnUpdate() override {
        if (frequencyTaskIndex != -1) bt->timeDic[frequencyTaskIndex] += num;
        return TaskStatus::Success;
    }

private:
    int frequencyTaskIndex = -1;
    int num = 1;
};

// Does nothing until something interrupts it.
class RunningAction : public Action {
public:
    TaskStatus OnUpdate() override { return TaskStatus::Running; }
};

// Revives a fallen friend who is in reach. Fails if there is none. Also fails when the revival has ended,
// even if it worked.
class SaveAction : public HolderTask<Action> {
public:
    void OnStart() override {
        hand = dynamic_cast<BasePickUpController*>(holder->pickUpController);
        if (!hand) return Log::Error("{0}没有救人功能", holder->Owner()->name);
        endLookTime = LockvaneManager::Time() + lookTime;
        isCallPickUp = false;
        hand->findType = BasePickUpController::DataType::Save;
    }
    TaskStatus OnUpdate() override {
        using enum TaskStatus;
        if (!hand) return Failure;
        if (!holder->isPlayer()) hand->UpdateByAITree();
        if (isCallPickUp) return hand->isSaving() ? Running : Failure;
        isCallPickUp = hand->curData.dataType == BasePickUpController::DataType::Save && hand->PickUp();
        return isCallPickUp || LockvaneManager::Time() < endLookTime ? Running : Failure;
    }
    void OnEnd() override {
        if (hand) hand->findType = BasePickUpController::DataType::None;
    }

private:
    // The pick-up controller looks around every tenth of a second, and has the result a tick later.
    static constexpr FP lookTime = FP::EN1 * 3;
    BasePickUpController* hand = nullptr;
    FP endLookTime;
    bool isCallPickUp = false;
};

class SetSomeStateAction : public HolderTask<Action> {
public:
    void ReadFields(FieldReader& reader) override {
        reader.Read("setCanNotTalkAnyMore", setCanNotTalkAnyMore);
    }
    void OnStart() override {
        if (holder->npcTalker) holder->npcTalker->canNotTalkingAnyMore = setCanNotTalkAnyMore;
    }

private:
    bool setCanNotTalkAnyMore = false;
};

class Speak : public HolderTask<Action> {
public:
    void ReadFields(FieldReader& reader) override {
        ReadNeeded(reader, "str", str);
        reader.Read("isForceShow", isForceShow);
    }
    void OnStart() override {
        Raise(Text("{0}{1}", EventName::GameEvent::OnSpeak, holder->index), Utils::GetTranslationSafely(str),
              isForceShow);
    }

private:
    std::string str;
    bool isForceShow = false;
};

class TriggerTrigger : public HolderTask<Action> {
public:
    void ReadFields(FieldReader& reader) override { ReadNeeded(reader, "triggerName", triggerName); }
    void OnStart() override {
        const TriggerManager* triggers = TriggerManager::instance();
        if (BaseTrigger* trigger = triggers ? triggers->GetTrigger(triggerName) : nullptr) {
            trigger->Trigger(*holder);
        }
    }

private:
    std::string triggerName;
};

const Kinds<Task>::Of<AddOrDeleteCard> addOrDeleteCard;
const Kinds<Task>::Of<FrequencyAction> frequencyAction;
const Kinds<Task>::Of<RunningAction> runningAction;
const Kinds<Task>::Of<SaveAction> save;
const Kinds<Task>::Of<SetSomeStateAction> setSomeState;
const Kinds<Task>::Of<Speak> speak;
const Kinds<Task>::Of<TriggerTrigger> triggerTrigger;

}  // namespace
}  // namespace vobrk
