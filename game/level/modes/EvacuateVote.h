#pragma once
#include "engine/base/OrderedMap.h"
#include "game/lockstep/LockvaneBehaviour.h"
#include "game/lockstep/OwnTimer.h"

namespace vobrk {

class BaseTrigger;
class PropertyHolder;

// Whether the players of a season's map want to be fetched before its end. Most of them must agree in time;
// whoever the AI plays for does. Then the run is won.
class EvacuateVote : public LockvaneBehaviour {
public:
    enum class Answer { None, Agree, Reject };
    static constexpr FP voteTime = 15, delayCloseTime = 3;

    static EvacuateVote* Instance() { return current.Get(); }  // of this scene, or none

    bool startVote = false;  // it runs, or its result is shown
    FP voteEndTime;
    OrderedMap<int, Answer> evacuateVoteDic;  // by the player's index

    Ref<BaseTrigger> signal;  // that has called somebody; none: there is none yet

    bool MayStart(const PropertyHolder& holder) const;  // from the signal's circle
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
    bool isCountDown = false;  // somebody is in the gate
    OwnTimer timer;            // to the end of the vote, then to its close
};

}  // namespace vobrk
