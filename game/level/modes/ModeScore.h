#pragma once
#include "game/lockstep/LockvaneBehaviour.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

class PropertyHolder;
class StreamBuffer;

// What a mode counts over all scenes of a run, and the rules that go with it. Every scene of the mode has
// one; the screen only shows it.
class ModeScore : public LockvaneBehaviour, public ICustomSerializeInGameScene {
public:
    static ModeScore* Instance() { return current.Get(); }  // of this scene, or none
    template <class T>
    static T* Of() {
        return dynamic_cast<T*>(Instance());
    }

    virtual int Total() const = 0;  // that is settled

    void OnSyncedStart() override;

protected:
    void Awake() override;
    void OnDestroy() override;

    virtual void DeSerialize(StreamBuffer& saved) = 0;  // what the last scene has left
    virtual void Killed(PropertyHolder& /*monster*/) {}
    virtual bool IsCounting() const;

    // A boss is worth points while it is hurt: it takes them back as it heals. With two of them the one
    // counts whose health has changed last.
    virtual int BossPoints(int /*maxHP*/, int /*curHP*/) const { return 0; }
    virtual void AddPoints(int /*points*/) {}

private:
    void OnCharacterCreate(PropertyHolder* holder);
    void OnMonsterCharacterDead(PropertyHolder* holder);
    void UpdateBoss(const PropertyHolder& boss);

    static inline Ref<ModeScore> current;
    int scoreBoss = 0;  // that the total holds now
};

}  // namespace vobrk
