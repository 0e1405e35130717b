#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Kept.h"
#include "game/battle/entity/EntityLife.h"
#include "game/level/spawn/AimToTarget.h"
#include "game/level/spawn/ObjChange.h"
#include "game/lockstep/LockvaneBehaviour.h"

namespace vobrk {

struct PrefabInitConfigRow;

// Marks a place in a level where something is made when play begins. Then the marker disappears.
class MapEditorPrefabInit : public LockvaneBehaviour, public IListenDestroy, public IObjChange {
public:
    // The pets that stand about in the town now: all except those that go along with the player. The module
    // that knows the account fills in `isPetWorn`.
    static void CreateLobbyPet();
    static inline Kept<std::function<bool(const std::string& petId)>> isPetWorn{Lifetime::Process};

    void OnSyncedStart() override;

    const std::string& PrefabInitId() const { return prefabInitId; }

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    virtual void Create();

    // The row may name others of which one is drawn instead. Empty: nothing is made.
    static std::string Draw(const PrefabInitConfigRow* row, const std::string& own);
    void Report(SceneObject& created);  // tells those who wait for it
    void Leave();

private:
    std::string prefabInitId;  // a row of PrefabInitConfig, an address or "LobbyPetInit"
    Ref<AimToTarget> aimToTarget;
    int customIndex = 0;
    bool isActive = true;

    LvFollowTransform2D* followTra = nullptr;
    const PrefabInitConfigRow* row = nullptr;  // of what the scene makes here; null: an address
};

// Makes one of several groups of things, each thing at its own place.
class SizeRandomMapEditorPrefabInit : public MapEditorPrefabInit {
protected:
    void ReadFields(FieldReader& reader) override;
    void Create() override;

private:
    struct Data {
        LvVector2 center;
        std::string prefabInitId;
    };
    std::vector<std::vector<Data>> dataList;
};

}  // namespace vobrk
