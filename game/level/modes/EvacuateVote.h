#pragma once
#include "engine/base/OrderedMap.h"
#include "game/lockstep/LockvaneBehaviour.h"
#include "game/lockstep/OwnTimer.h"

namespace vobrk {

class BaseTrigger;
class PropertyHolder;

// Players of a season's map vote whether they want to be fetched before its end. Most of them must agree in
// time. Players who have left the game to the AI count as agreeing. If the vote passes, the run is won.
class EvacuateVote : public LockvaneBehaviour {
public:
    enum class Answer { None, Agree, Reject };
    static constexpr FP voteTime = 15, delayCloseTime = 3;

    static EvacuateVote* Instance() { return current.Get(); }  // null in other scenes

    bool startVote = false;  // the vote runs, or its result is being shown
    FP voteEndTime;
    OrderedMap<int, Answer> evacuateVoteDic;  // by the player's index

    Ref<BaseTrigger> signal;  // the signal at which a player last stood; null: none yet

    bool MayStart(const PropertyHolder& holder) const;  // only for players in the signal's circle
    void StartEvacuateVote(PropertyHolder& holder);
    void Vote(PropertyHolder& holder, bool agree);

protected:
    void Awake() override;

private:
    bool IsPassed() const;
    void CheckVote(bool timeEnd);
    void Close();
    void OnCountDown(bool isOn);

    static inline Ref<EvacuateVote> current;
    bool isDecided = false;
    bool isCountDown = false;  // somebody is in the gate, which closes soon
    OwnTimer timer;            // until the end of the vote, then until the result disappears
};

}  // namespace vobrk
