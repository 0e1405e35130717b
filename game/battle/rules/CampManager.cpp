#include "game/battle/rules/CampManager.h"

#include <algorithm>

#include "engine/base/Kept.h"
#include "game/battle/BattleState.h"
#include "game/battle/Looks.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LvPhysics2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

using Camps = CampManager::Camps;
using enum CampName;

const Camps AllCamp{Camp_1, Camp_2, Camp_3, Camp_4, Camp_5, Camp_6, Camp_7, Camp_8};

// One entry for each camp, in the order of AllCamp.
struct Tables {
    std::vector<Camps> aimCamp{
        {Camp_2, Camp_4, Camp_6, Camp_7},
        {Camp_1, Camp_3, Camp_4, Camp_6, Camp_7},
        {Camp_2, Camp_6},
        {Camp_1, Camp_2, Camp_3, Camp_6},
        {},
        {Camp_1, Camp_2, Camp_3, Camp_4, Camp_6, Camp_7},
        {Camp_8},
        {},
    };
    std::vector<Camps> attackEnemyCamp{
        {Camp_2, Camp_3, Camp_4, Camp_5, Camp_6, Camp_7},
        {Camp_1, Camp_3, Camp_4, Camp_5, Camp_6, Camp_7},
        {Camp_2, Camp_4, Camp_5, Camp_6},
        {Camp_1, Camp_2, Camp_3, Camp_5, Camp_6, Camp_7},
        {},
        {Camp_1, Camp_2, Camp_3, Camp_4, Camp_5, Camp_6, Camp_7},
        {Camp_8},
        {},
    };
    std::vector<Camps> friendCamp{
        {Camp_1, Camp_8},
        {Camp_2},
        {Camp_3},
        {Camp_4},
        {},
        {},
        {Camp_7},
        {Camp_1, Camp_2, Camp_3, Camp_4, Camp_5, Camp_6, Camp_8},
    };
};
Kept<Tables> tables{Lifetime::Scene};

const Camps& EntryOf(const std::vector<Camps>& table, CampName camp) {
    static const Camps none;
    if (camp == None) return AllCamp;
    const size_t place = std::ranges::find(AllCamp, camp) - AllCamp.begin();
    return place < table.size() ? table[place] : none;
}

}  // namespace

CampName CampManager::GetCampName(const SceneObject* go) {
    return LayerUtil::GameObjectInLayerMask(go, AllCampMask) ? static_cast<CampName>(go->layer) : None;
}

void CampManager::SetSelfCamp(SceneObject* go, int layer) {
    go->layer = layer;
    auto* collider = go->GetComponent<LvCollider2D>();
    if (collider && collider->IsBodyInitialized()) {
        collider->body()->SetLayer(collider->hookLayer == -1 ? layer : collider->hookLayer);
    }
    auto* item = go->GetComponent<FastPhysicsItem>();
    if (!item) return;
    item->SetLayer(layer);
    if (auto* holder = item->customData.As<PropertyHolder>()) {
        if (holder->renderController) holder->renderController->SetPlayerLight();
        holder->RefreshLayerMask();
    }
}

int CampManager::GetLayerByPrefabInitValue14(int value14) {
    CampName camp = Camp_2;
    if (value14 == 4) {
        camp = Camp_5;
    } else if (battleState->isPKorDeathMatchMode()) {
        camp = Camp_6;
    } else if (value14 == 2) {
        camp = Camp_1;
    } else if (value14 == 3) {
        camp = Camp_4;
    } else if (value14 == 5) {
        camp = Camp_7;
    } else if (value14 == 6) {
        camp = Camp_8;
    }
    return static_cast<int>(camp);
}

int CampManager::GetCampLayerMask(const Camps& campArray) {
    int mask = 0;
    for (CampName camp : campArray) mask |= 1 << static_cast<int>(camp);
    return mask;
}

int CampManager::GoldLayer(int playerIndex) {
    const bool isPlayer = playerIndex >= 1 && playerIndex <= 4;
    return isPlayer ? static_cast<int>(LayerName::GoldOfPlayer1) + playerIndex - 1
                    : static_cast<int>(LayerName::Gold);
}

int CampManager::GoldMask(int playerIndex) { return 1 << GoldLayer(-1) | 1 << GoldLayer(playerIndex); }

bool CampManager::IsObstacle(const SceneObject* go) {
    return LayerUtil::GameObjectInLayerMask(go, ObstacleMask);
}

void CampManager::CheckObstacle(const LvVector2& start, const LvVector2& end,
                                std::function<void(LvCollider2D*)> callBack, int obstacleLayerMask) {
    LvPhysics2D::Raycast(start, end, std::move(callBack), obstacleLayerMask);
}

const Camps& CampManager::GetAimEnemy(CampName camp) { return EntryOf(tables->aimCamp, camp); }
const Camps& CampManager::GetAttackEnemy(CampName camp) { return EntryOf(tables->attackEnemyCamp, camp); }
const Camps& CampManager::GetNormalFriend(CampName camp) { return EntryOf(tables->friendCamp, camp); }
const Camps& CampManager::GetAimEnemy(const SceneObject* go) { return GetAimEnemy(GetCampName(go)); }
const Camps& CampManager::GetAttackEnemy(const SceneObject* go) { return GetAttackEnemy(GetCampName(go)); }
const Camps& CampManager::GetNormalFriend(const SceneObject* go) { return GetNormalFriend(GetCampName(go)); }

void CampManager::ChangeEnemyCamp(std::vector<Camps> aimCamp, std::vector<Camps> attackEnemyCamp) {
    tables->aimCamp = std::move(aimCamp);
    tables->attackEnemyCamp = std::move(attackEnemyCamp);
}
void CampManager::ChangeFriendCamp(std::vector<Camps> friendCamp) {
    tables->friendCamp = std::move(friendCamp);
}

}  // namespace vobrk
