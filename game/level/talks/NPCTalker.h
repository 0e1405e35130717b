#pragma once
#include <map>
#include <set>

#include "game/battle/Talk.h"
#include "game/battle/objects/GameBehaviour.h"
#include "game/core/IPoolObj.h"
#include "game/lockstep/BehaviorTree.h"
#include "game/lockstep/OwnTimer.h"
#include "game/run/CarryOver.h"

namespace vobrk {

// Somebody in the level who talks with players: his dialogue, and what he remembers of it.
class NPCTalker : public GameBehaviour, public INpcTalker, public IPoolObj, public ISerialize {
public:
    std::shared_ptr<BehaviorTreeAsset> behaviorResource;  // none: he has nothing to say

    bool isTalking() const override { return _isTalking; }
    PropertyHolder* Holder() const override { return propertyHolder; }
    void SetTalkTree(const std::string& talkTreePath) override;

    bool CanTalk() const { return !_isTalking && !canNotTalkingAnyMore && behaviorResource; }
    void EnterTalk();
    void ExitTalk();

    // What the tasks of his dialogue keep, by their numbers.
    std::map<int, int> talkTimeDic;                  // how often he was talked to
    std::map<int, int> talkTimeDic2;                 // the line that he always says
    std::map<int, int> payDic;                       // which of several prices he asks for
    std::map<std::pair<int, int>, int> talkNameDic;  // how often by whom: player, task
    std::set<int> talkedHolderList;                  // players whose cards he has removed
    std::string shopConfig;                          // what he sells
    void CleanTalkData();                            // but for the counts of each player

    void OnSyncedStart() override;

    void Serialize(CarriedData& dic) override;
    void DeSerialize(const CarriedData& dic) override;

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;

private:
    std::string FindValue(std::string_view key) const;

    bool _isTalking = false;  // and for a moment after it
    OwnTimer exitTimer;
};

}  // namespace vobrk
