#pragma once
#include "game/lockstep/LockvaneBehaviour.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

class PropertyHolder;
class StreamBuffer;

// What a mode counts over all scenes of a run, and the rules that go with it. Every scene of the mode has
// one. The screen only shows it.
class ModeScore : public LockvaneBehaviour, public ICustomSerializeInGameScene {
public:
    static ModeScore* Instance() { return current.Get(); }  // null in modes that count nothing
    template <class T>
    static T* Of() {
        return dynamic_cast<T*>(Instance());
    }

    virtual int Total() const = 0;  // the score that is settled

    void OnSyncedStart() override;

protected:
    void Awake() override;
    void OnDestroy() override;

    virtual void DeSerialize(StreamBuffer& saved) = 0;  // continues with the counts of the last scene
    virtual void Killed(PropertyHolder& /*monster*/) {}
    virtual bool IsCounting() const;

    // A boss gives points for the health it has lost, and takes them back when it heals. With two bosses only
    // the one counts whose health changed last.
    virtual int BossPoints(int /*maxHP*/, int /*curHP*/) const { return 0; }
    virtual void AddPoints(int /*points*/) {}

private:
    void OnCharacterCreate(PropertyHolder* holder);
    void OnMonsterCharacterDead(PropertyHolder* holder);
    void UpdateBoss(const PropertyHolder& boss);

    static inline Ref<ModeScore> current;
    int scoreBoss = 0;  // the points of the boss that the total contains now
};

}  // namespace vobrk
