#include "game/battle/pack/BaseWeapon.h"

#include <algorithm>

#include "engine/world/SerializeData.h"
#include "game/battle/Looks.h"
#include "game/battle/drops/Falls.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Skills.h"
#include "game/config/tables/Weapons.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LvFollowTransform2D.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<BaseWeapon> registered;

}  // namespace

BaseWeapon::BaseWeapon() = default;
BaseWeapon::~BaseWeapon() = default;

void BaseWeapon::Awake() {
    auto* data = GetComponent<SerializeData>();
    const std::string* name = data ? data->FindValue(SerializeDataKey::WeaponConfigKey) : nullptr;
    if (!name) throw std::runtime_error(Text("{0}: no WeaponConfig", Owner()->name));
    weaponRow = WeaponConfig::Instance->Get(*name);
    isLongPressWeapon = data->Find(SerializeDataKey::LongPressWeaponKey);
    lvFollowTra = GetComponent<LvFollowTransform2D>();
    renderController = GetComponent<IWeaponLook>();
    fastPhysicsItem = GetComponent<FastPhysicsItem>();
    if (fastPhysicsItem) fastPhysicsItem->customData = this;

    skillHolder = std::make_unique<SkillHolder>(weaponRow->SkillHolder, this);
    if (!skillHolder->HasSkillContainer(0))
        throw std::runtime_error(Text("WeaponConfig {0}: no skills", *name));
    skillContainer = skillHolder->skillContainerArray[0].get();
    for (auto* skills : {&skillContainer->skills, &skillContainer->accumlateSkills}) {
        for (auto& skill : *skills) {
            for (int type : skill->skillRow->DamageType) damageTypeSet.insert(type);
        }
    }
    if (!skillContainer->skills.empty()) {
        const SkillConfigRow* row = skillContainer->skills[0]->skillRow;
        if (!row->Damage.empty() && row->Damage.size() != 4) skillRow = row;
    } else if (!skillContainer->accumlateSkills.empty()) {
        skillRow = skillContainer->accumlateSkills[0]->skillRow;
    }
    for (const std::string& card : weaponRow->BaseCard) {
        cardList.push_back(std::make_unique<BaseCard>());
        cardList.back()->Init(CardConfig::Instance->Get(card));
    }
}

void BaseWeapon::OnSyncedStart() {
    isSyncedStart = true;
    skillHolder->InitUseObj(this);
    if (renderController) renderController->OnSyncedStart();
}

FP BaseWeapon::attackInterval() const {
    const AttackIntervalSkillCondition* interval = skillContainer->attackIntervalSkillCondition;
    return interval ? interval->limitAttackDeltaTime : FP();
}

bool BaseWeapon::hasSpecialSkill() const { return skillHolder->HasSkillContainer(1); }

void BaseWeapon::SetParent(SceneObject* parent) {
    if (lvFollowTra) lvFollowTra->SetParent(parent, false);
    if (renderController) renderController->SetSpriteRenderer();
}

bool BaseWeapon::PickUp(PropertyHolder& carrier) {
    canSeePlayerIndex = -1;
    Owner()->SetActive(true);
    _holder = &carrier;
    SetParent(carrier.weaponPos ? carrier.weaponPos->Owner() : carrier.Owner());
    if (lvFollowTra) {
        lvFollowTra->SetLocalPosition({});
        lvFollowTra->SetLocalRotation(0);
    }
    if (fastPhysicsItem) fastPhysicsItem->RemoveFromDynamicTree();
    if (renderController) renderController->PickUp();
    const bool hadIt = std::ranges::count(carriers, carrier.index) > 0;
    if (!hadIt) carriers.push_back(carrier.index);
    return !hadIt;
}

void BaseWeapon::ActiveWeapon() {
    for (auto& card : cardList) card->PickUpCard(*holder());
    skillHolder->SetPropertyHolder(holder());
    if (renderController) renderController->RevertWeaponSortingLayer();
    Owner()->SetActive(true);
}

void BaseWeapon::DisactiveWeapon() {
    if (PropertyHolder* carrier = holder()) {
        for (auto& card : cardList) card->ThrowCard(*carrier);
        if (isSyncedStart) skillHolder->Stop(carrier->index);
        ForgetMagazine(*carrier);
    }
    skillHolder->SetPropertyHolder(nullptr);
    if (renderController) renderController->Stop();
}

// The carrier's numbers depend on the magazine, which may soon be gone.
void BaseWeapon::ForgetMagazine(PropertyHolder& carrier) const {
    if (carrier.bulletNumSkillCondition == skillContainer->bulletNumSkillCondition) {
        carrier.bulletNumSkillCondition = nullptr;
    }
}

void BaseWeapon::Throw(PropertyHolder& thrower) {
    Owner()->SetActive(true);
    LvVector2 place = thrower.weaponPos ? thrower.weaponPos->position() : thrower.pos();
    if (fastPhysicsItem) place -= fastPhysicsItem->offset;
    _holder = nullptr;
    if (renderController) renderController->RevertWeaponSortingLayer();
    SetParent(nullptr);
    if (auto* magazine = skillContainer->bulletNumSkillCondition)
        magazine->curCilp = std::max(magazine->curCilp, 0);

    lvTransform2D()->SetPosition(place);
    if (lvFollowTra) {
        lvFollowTra->SetPosition(place);
        lvFollowTra->SetRotation(0);
    }
    if (fastPhysicsItem) fastPhysicsItem->AddToDynamicTree();
    if (renderController) renderController->Throw();
    Utils::ItemFlyTo(Owner(), thrower.pos(), FP::Half);
}

void BaseWeapon::CharacterDead(PropertyHolder& carrier) {
    skillHolder->Stop(carrier.index);
    skillHolder->SetPropertyHolder(nullptr);
}

void BaseWeapon::CharacterReborn(PropertyHolder& carrier) {
    skillHolder->SetPropertyHolder(&carrier);
    if (renderController) renderController->OnCharacterReborn();
}

void BaseWeapon::CharacterDestroy(PropertyHolder& carrier) {
    ForgetMagazine(carrier);
    if (renderController) {
        renderController->RevertWeaponSortingLayer();
        renderController->OnCharacterDestroy();
    }
    cardList.clear();
}

void BaseWeapon::StartAccumulator(int index) {
    if (isSyncedStart && holder()) skillHolder->StartAccumulate(index, holder()->index);
}

void BaseWeapon::EndAccumulator(int index) {
    if (isSyncedStart && holder()) skillHolder->EndAccumulate(index, holder()->index);
}

void BaseWeapon::StopAccumulator(int index) {
    if (isSyncedStart && holder()) skillHolder->StopAccumulate(index, holder()->index);
}

void BaseWeapon::StopAllAccumulator() {
    if (holder()) skillHolder->StopAllSkillContainer(holder()->index);
}

void BaseWeapon::Reload() {
    if (auto* magazine = skillContainer->bulletNumSkillCondition) magazine->Reload();
}

void BaseWeapon::AddSkillBuff(const std::shared_ptr<BaseSkillBuff>& buff) {
    skillContainer->AddSkillBuff(buff);
    if (renderController) renderController->RefreshAnimation();
}

void BaseWeapon::RemoveSkillBuff(const std::shared_ptr<BaseSkillBuff>& buff) {
    skillContainer->RemoveSkillBuff(buff);
    if (renderController) renderController->RefreshAnimation();
}

}  // namespace vobrk
