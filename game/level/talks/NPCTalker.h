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

// Somebody in the level who talks with players: the dialogue, and what this person remembers of it.
class NPCTalker : public GameBehaviour, public INpcTalker, public IPoolObj, public ISerialize {
public:
    std::shared_ptr<BehaviorTreeAsset> behaviorResource;  // null: has nothing to say

    bool isTalking() const override { return _isTalking; }
    PropertyHolder* Holder() const override { return propertyHolder; }
    void SetTalkTree(const std::string& talkTreePath) override;

    bool CanTalk() const { return !_isTalking && !canNotTalkingAnyMore && behaviorResource; }
    void EnterTalk();
    void ExitTalk();

    // What the tasks of the dialogue remember, by their numbers.
    std::map<int, int> talkTimeDic;                  // how often somebody talked
    std::map<int, int> talkTimeDic2;                 // the line that was chosen once and stays
    std::map<int, int> payDic;                       // which of several prices was chosen
    std::map<std::pair<int, int>, int> talkNameDic;  // how often each player talked, by player and task
    std::set<int> talkedHolderList;                  // players who had cards removed here
    std::string shopConfig;                          // the shop on offer
    void CleanTalkData();                            // all except for the counts of each player

    void OnSyncedStart() override;

    void Serialize(CarriedData& dic) override;
    void DeSerialize(const CarriedData& dic) override;

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;

private:
    std::string FindValue(std::string_view key) const;

    bool _isTalking = false;  // stays true for a second after the talk
    OwnTimer exitTimer;
};

}  // namespace vobrk
