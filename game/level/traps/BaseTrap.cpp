#include "game/level/traps/BaseTrap.h"

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SerializeData.h"
#include "game/battle/BattleState.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/objects/LegalPosition.h"
#include "game/battle/rules/CampManager.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/Skills.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/SizeSerialize.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/Later.h"
#include "game/lockstep/LvCollider2D.h"
#include "game/lockstep/LvRigidBody2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<BaseTrap> registered;

constexpr FP afterLastSkill = 3;  // seconds for which a broken trap stays after its last skill has hit

// The time until the first skill hits.
FP DelayOfHit(const SkillHolder& holder) {
    if (holder.skillContainerArray.empty() || holder.skillContainerArray[0]->skills.empty()) return 0;
    const std::vector<int>& damage = holder.skillContainerArray[0]->skills[0]->skillRow->Damage;
    return damage.empty() ? FP() : Utils::ToMilliFP(damage[0]);
}

}  // namespace

BaseTrap::BaseTrap() = default;
BaseTrap::~BaseTrap() = default;

void BaseTrap::ReadFields(FieldReader& reader) { reader.Read("target", target); }

void BaseTrap::Awake() {
    serializeData = GetComponent<SerializeData>();
    fastPhysicsItem = GetComponent<FastPhysicsItem>();
    sizeSerialize = GetComponent<SizeSerialize>();
    if (sizeSerialize) attackSize = sizeSerialize->size;
}

FP BaseTrap::TimeOf(SerializeData& data, std::string_view key) {
    const std::string* text = data.FindValue(key);
    return text && !text->empty() ? Utils::ToMilliFP(BaseTypeTranslate::ToInt(*text)) : FP();
}

void BaseTrap::OnSyncedStart() {
    const std::string* id = serializeData->FindValue(SerializeDataKey::TrapConfigKey);
    row = TrapConfig::Instance->Get(id ? *id : "");
    auto make = [this](std::unique_ptr<SkillHolder>& holder, const std::string& holderRow) {
        if (holderRow.empty()) return;
        holder = std::make_unique<SkillHolder>(holderRow);
        holder->InitUseObj(this);
    };
    if (LvCollider2D* collider = lvCollider2D()) size = Utils::GetLvCollider2DAABB(*collider).Size();
    make(skillHolder, row->SkillHolder);
    make(onDestroySkillHolder, row->SkillHolderOnDestroy);
    make(keepSkillHolder, row->KeepSkillHolder);
    if (onDestroySkillHolder) delayDestroyTime = DelayOfHit(*onDestroySkillHolder) + afterLastSkill;

    delayTime = TimeOf(*serializeData, SerializeDataKey::DelayTimeKey);
    beginTime = LockvaneManager::Time() + delayTime;
    isBegin = delayTime == 0;
    RefreshLayerMask();
    ReadUses();

    if (!row->StaticSceneObj.empty()) {
        wallHealth = GetComponent<WallHealth>();
        if (!wallHealth) throw std::runtime_error(Text("{0} has no WallHealth", Owner()->name));
        wallHealth->InitRow(row->StaticSceneObj);
        wallHealth->customDestroy = [this] { Destroy(); };
        wallHealth->onHurt.Add(Listener<DamageParam, int>(
            [this](const DamageParam& damageParam, int damage) { OnHurt(damageParam, damage); }));
    }
    if (onSyncedStart) onSyncedStart();
}

void BaseTrap::ReadUses() {
    const std::vector<int>& uses = row->IndexUsePerMillisec;
    for (size_t i = 0; i + 1 < uses.size(); i += 2)
        timedUses.push_back({uses[i], Utils::ToMilliFP(uses[i + 1]), 0});

    const std::vector<int>& kept = row->KeepSkillHolderUseParam;
    for (size_t i = 0; i + 5 < kept.size(); i += 6) {
        KeepSkillHolderData data;
        data.nextStateTime = Utils::ToMilliFP(kept[i]) + beginTime;
        for (size_t state = 0; state < 4; state++)
            data.deltaTimeArray[state] = Utils::ToMilliFP(kept[i + 1 + state]);
        data.skillHolderIndex = kept[i + 5];
        keepSkillHolderDataArray.push_back(data);
    }
}

void BaseTrap::RefreshLayerMask() {
    if (target == Target::AllCamp || battleState->isPKorDeathMatchMode()) {
        masks = {CampManager::AllCampMask | CampManager::BaseAttackLayerMask, CampManager::AllCampMask, 0, 0};
        return;
    }
    const CampName side = target == Target::EnemyCamp ? CampName::Camp_1 : CampName::Camp_2;
    auto mask = [](const CampManager::Camps& camps) { return CampManager::GetCampLayerMask(camps); };
    masks.attack = mask(CampManager::GetAttackEnemy(side)) | CampManager::BaseAttackLayerMask;
    masks.aim = mask(CampManager::GetAimEnemy(side));
    masks.friendFind = mask(CampManager::GetNormalFriend(side));
    masks.friendAttack = masks.friendFind | CampManager::BaseAttackLayerMask;
}

bool BaseTrap::IsTarget(int targetKind, const SceneObject* target, const ITargetHolder* targetHolder,
                        int selfHolderIndex) const {
    return LayerUtil::IsTarget(*this, Owner(), targetKind, target, targetHolder, selfHolderIndex);
}

std::vector<LvVector2> BaseTrap::GetBeatBackDirectionArray(const std::vector<FastPhysicsItem*>& items) const {
    std::vector<LvVector2> directions;
    for (const FastPhysicsItem* item : items)
        directions.push_back((item->pos() - lvTransform2D()->position()).normalized());
    return directions;
}

bool BaseTrap::CanBegin() {
    if (!isBegin) isBegin = LockvaneManager::Time() >= beginTime;
    return isBegin;
}

void BaseTrap::OnSyncedUpdate() {
    if (isDestroy || !CanBegin()) return;
    const FP now = LockvaneManager::Time();
    for (TimedUse& use : timedUses) {
        if (use.nextUseSkillTime > now || !skillHolder) continue;
        skillHolder->Use(0, use.index);
        use.nextUseSkillTime = now + use.deltaTime;
    }
    if (!keepSkillHolder) return;
    for (size_t i = 0; i < keepSkillHolderDataArray.size(); i++) UpdateKept(static_cast<int>(i));
}

void BaseTrap::UpdateKept(int index) {
    const FP now = LockvaneManager::Time();
    KeepSkillHolderData& data = keepSkillHolderDataArray[index];
    if (now >= data.nextStateTime) {
        const bool isLast = data.curState == KeepSkillHolderState::DeltaTime;
        const int state = isLast ? 1 : static_cast<int>(data.curState) + 1;
        data.curState = static_cast<KeepSkillHolderState>(state);
        data.nextStateTime += data.deltaTimeArray[state - 1];
        if (onKeepSkillHolderStateChangeAction) onKeepSkillHolderStateChangeAction(index, data.curState);
    }
    if (data.curState != KeepSkillHolderState::Hold || data.nextUseSkillHolderTime > now) return;
    keepSkillHolder->Use(0, data.skillHolderIndex);
    data.nextUseSkillHolderTime = now + FP::EN1;
}

void BaseTrap::OnHurt(const DamageParam&, int) {
    if (wallHealth->curHP() == 0 && onDestroySkillHolder) onDestroySkillHolder->UseAll(0);
}

void BaseTrap::Destroy() {
    if (std::exchange(isDestroy, true)) return;
    if (fastPhysicsItem) fastPhysicsItem->SetIsDisable(true);
    if (LvCollider2D* collider = lvCollider2D()) collider->Destroy();
    if (onDestroy) onDestroy();
    Later(delayDestroyTime, [self = LifeRef(this)] {
        if (self) GameResourceManager::SyncDestroy(self->Owner());
    });
}

}  // namespace vobrk
