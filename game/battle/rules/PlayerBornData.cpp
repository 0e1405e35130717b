#include "game/battle/rules/PlayerBornData.h"

#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/world/FieldReader.h"
#include "game/core/Probability.h"
#include "game/core/SceneName.h"
#include "game/lockstep/LvFollowTransform2D.h"
#include "game/lockstep/MyLockvaneManager.h"

namespace vobrk {

static const Kinds<Component>::Of<PlayerBornData> registered;

void PlayerBornData::ReadFields(FieldReader& reader) {
    reader.Read("probabilityList", probabilityList);
    reader.Read("probabilityListPerPoint", probabilityListPerPoint);
}

void PlayerBornData::Start() {
    MyLockvaneManager::play->onGameStarted.Add(On(this, &PlayerBornData::OnGameStarted));
}

void PlayerBornData::OnGameStarted() {
    const SceneObject* points = Owner();
    if (!probabilityList.empty()) {
        points = points->Child(Utils::CalculateProbability(probabilityList, 1000));
    }
    posDataArray.clear();
    for (int i = 0; i < points->ChildCount(); i++) {
        posDataArray.push_back(points->Child(i)->GetComponent<LvFollowTransform2D>());
    }
    if (posDataArray.size() < 4 && !SceneName::IsLobby() && !SceneName::IsBeginnerGuide1()) {
        Log::Error("出生点数量不足4个");
    }
}

LvFollowTransform2D* PlayerBornData::RandomRebornPoint() const {
    if (probabilityListPerPoint.size() == posDataArray.size()) {
        return posDataArray[Utils::CalculateProbability(probabilityListPerPoint, 1000)];
    }
    return posDataArray.front();
}

}  // namespace vobrk
