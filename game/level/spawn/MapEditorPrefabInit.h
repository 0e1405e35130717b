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

// Stands in a level for something that is made when play begins. Then it goes.
class MapEditorPrefabInit : public LockvaneBehaviour, public IListenDestroy, public IObjChange {
public:
    // The pets that stand about in the town now: all but those that their player takes along. Whoever knows
    // the account tells which.
    static void CreateLobbyPet();
    static inline Kept<std::function<bool(const std::string& petId)>> isPetWorn{Lifetime::Process};

    void OnSyncedStart() override;

    const std::string& PrefabInitId() const { return prefabInitId; }

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    virtual void Create();

    // Its row may name others that come in its place; empty: nothing comes.
    static std::string Draw(const PrefabInitConfigRow* row, const std::string& own);
    void Report(SceneObject& created);  // to those who wait for it
    void Leave();

private:
    std::string prefabInitId;  // a row of PrefabInitConfig or an address; or LobbyPetInit
    Ref<AimToTarget> aimToTarget;
    int customIndex = 0;
    bool isActive = true;

    LvFollowTransform2D* followTra = nullptr;
    const PrefabInitConfigRow* row = nullptr;  // what the scene has in its place; none: an address
};

// One of several groups of things, each at its own place.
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
