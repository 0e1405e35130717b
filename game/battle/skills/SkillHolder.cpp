#include "game/battle/skills/SkillHolder.h"

#include <algorithm>

#include "engine/world/SerializeData.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/config/PropertyAdditionUtil.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/FastPhysicsItem.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<SkillHolderItem> item;

const SkillComboConfig::Row* ComboRow(const std::string& id) {
    const SkillComboConfig::Row* row = SkillComboConfig::Instance->Get(id);
    if (row->ComboSkillParam.size() < 4)
        throw std::runtime_error(Text("SkillComboConfig {0}: ComboSkillParam", id));
    return row;
}

}  // namespace

void SkillComboCircularStack::Push(const std::string& id) {
    top = (top + 1) % maxSize;
    At(0) = id;
    count = std::min(count + 1, maxSize);
}

const std::string& SkillComboCircularStack::Peek(int i) {
    static const std::string none;
    return i >= 0 && i < count ? At(i) : none;
}

int SkillComboCircularStack::Contain(const std::string& id) {
    for (int i = 0; i < count; i++) {
        if (At(i) == id) return i;
    }
    return -1;
}

bool SkillComboCircularStack::ContainsCombo(const std::vector<std::string>& combo, bool needInSequence,
                                            bool eraseRecord) {
    std::vector<int> places;
    for (size_t i = 0; i < combo.size(); i++) {
        int place = needInSequence ? static_cast<int>(combo.size() - 1 - i) : Contain(combo[i]);
        if (place == -1 || Peek(place) != combo[i]) return false;
        places.push_back(place);
    }
    if (eraseRecord) {
        for (int place : places) At(place).clear();
    }
    return true;
}

SkillHolder::SkillHolder(const std::string& skillHolder, BaseWeapon* weapon, const AdditionList& additionList)
    : row(SkillHolderConfig::Instance->Get(skillHolder)), weapon(weapon) {
    if (weapon) {
        for (const std::string& id : row->SkillComboName) comboConfig.push_back(ComboRow(id));
    }
    std::vector<SkillContainerConfigRow> rows;
    rows.reserve(row->SkillContainerName.size());
    for (const std::string& id : row->SkillContainerName)
        rows.push_back(*SkillContainerConfig::Instance->Get(id));
    if (!additionList.empty()) PropertyAdditionUtil::SetSkillContainerConfigList(rows, additionList);
    for (auto& containerRow : rows) {
        int index = static_cast<int>(skillContainerArray.size());
        skillContainerArray.push_back(
            std::make_shared<SkillContainer>(std::move(containerRow), *this, index));
    }
}

SkillHolder::~SkillHolder() = default;

void SkillHolder::InitUseObj(Component* user) {
    for (auto& container : skillContainerArray) container->InitUseSkillObj(user);
    useSkillObject = user;
}

void SkillHolder::SetPropertyHolder(PropertyHolder* entity) {
    ForAll([&](SkillContainer& container) { container.SetPropertyHolder(entity); });
}

bool SkillHolder::HasSkillContainer(int index) const {
    return index >= 0 && index < static_cast<int>(skillContainerArray.size());
}

// A use may put a combo in the place of a container. The holder keeps both, and the loops go by index.

void SkillHolder::Use(int holderIndex, int index) {
    if (HasSkillContainer(index)) Container(index)->Use(holderIndex);
}

void SkillHolder::UseAll(int holderIndex) {
    for (int i = 0; HasSkillContainer(i); i++) Container(i)->Use(holderIndex);
}

void SkillHolder::StartAccumulate(int skillIndex, int holderIndex) {
    ForButton(skillIndex, holderIndex, &SkillContainer::StartAccumlate);
}

void SkillHolder::EndAccumulate(int skillIndex, int holderIndex) {
    ForButton(skillIndex, holderIndex, &SkillContainer::EndAccumlate);
}

void SkillHolder::StopAccumulate(int skillIndex, int holderIndex) {
    ForButton(skillIndex, holderIndex, &SkillContainer::StopAccumlate);
}

void SkillHolder::ForButton(int index, int holderIndex, void (SkillContainer::*action)(int)) {
    if (!HasSkillContainer(index)) return;
    (*Container(index).*action)(holderIndex);
    if (index >= static_cast<int>(buttons.size())) return;
    Button& button = buttons[static_cast<size_t>(index)];
    if (button.isAttached) (*button.attached.*action)(holderIndex);
}

void SkillHolder::StopAllSkillContainer(int holderIndex) {
    for (int i = 0; HasSkillContainer(i); i++) Container(i)->StopAccumlate(holderIndex);
}

void SkillHolder::Stop(int holderIndex) {
    ForAll([&](SkillContainer& container) { container.Stop(holderIndex); });
}

FP SkillHolder::GetSkillLastTime() const {
    FP lastTime;
    for (auto& container : skillContainerArray) {
        for (auto* skills : {&container->skills, &container->accumlateSkills}) {
            for (auto& skill : *skills) lastTime = std::max(lastTime, skill->GetSkillLastTime());
        }
    }
    return lastTime;
}

// Includes containers that a combo has replaced: they come back, maybe to another bearer.
void SkillHolder::ForAll(const std::function<void(SkillContainer&)>& action) {
    for (int i = 0; HasSkillContainer(i); i++) action(*Container(i));
    for (Button& button : buttons) {
        if (button.own) action(*button.own);
    }
}

void SkillHolder::OnSkillUse(bool isAccumlate) {
    if (onSkillUse) onSkillUse(isAccumlate);
}

void SkillHolder::RecordUseSkillID(const std::string& skillID) {
    if (comboConfig.empty() || comboSkillOccupying) return;
    comboStack.Push(skillID);
    for (size_t i = 0; i < comboConfig.size(); i++) {
        const SkillComboConfigRow& combo = *comboConfig[i];
        if (!comboStack.ContainsCombo(combo.ComboNeedSkill, combo.NeedInSequence, combo.EraseRecord))
            continue;
        return UseCombo(combo, static_cast<int>(i));
    }
}

// The button whose container this combo replaces, and below the one that it joins; -1: none.
int SkillHolder::ReplacedButton(const SkillComboConfigRow& combo) {
    return combo.ComboType == 1 ? 1 : combo.ComboType == 2 ? 0 : -1;
}
int SkillHolder::JoinedButton(const SkillComboConfigRow& combo) {
    return combo.ComboType == 3 ? 1 : combo.ComboType == 4 ? 0 : -1;
}

void SkillHolder::UseCombo(const SkillComboConfigRow& combo, int useIndex) {
    PropertyHolder* holder = weapon->holder();
    int holderIndex = holder ? holder->index : 0;
    if (combo.ComboType == 0) {
        Make(buttons[0].combo, 0).skills[static_cast<size_t>(useIndex)]->UseSkill(holderIndex);
    } else if (int joined = JoinedButton(combo); joined != -1) {
        Button& button = buttons[static_cast<size_t>(joined)];
        Make(button.attached, joined).SetParam(useIndex, &combo);
        button.isAttached = true;
    } else if (int replaced = ReplacedButton(combo); replaced != -1) {
        comboSkillOccupying = !combo.CanBeCovered;
        Button& button = buttons[static_cast<size_t>(replaced)];
        ComboSkillContainer& container = Make(button.combo, replaced);
        if (!button.isReplaced) {
            button.isReplaced = true;
            if (HasSkillContainer(replaced)) {
                button.own = std::exchange(Container(replaced), button.combo);
                button.own->EndAccumlate(holderIndex);
            } else {
                skillContainerArray.push_back(button.combo);
            }
        }
        container.SetParam(useIndex, &combo);
        if (replaced == 1) TellWeaponChange();
    }
}

void SkillHolder::ReplaceComboEnd(const SkillComboConfigRow& combo) {
    comboSkillOccupying = false;
    if (int joined = JoinedButton(combo); joined != -1)
        buttons[static_cast<size_t>(joined)].isAttached = false;
    int replaced = ReplacedButton(combo);
    if (replaced == -1) return;
    Button& button = buttons[static_cast<size_t>(replaced)];
    if (!button.isReplaced) return;
    button.isReplaced = false;
    if (button.own) {
        Container(replaced) = std::move(button.own);
    } else {
        skillContainerArray.pop_back();
    }
    if (replaced == 1) TellWeaponChange();
}

ComboSkillContainer& SkillHolder::Make(std::shared_ptr<ComboSkillContainer>& container, int skillIndex) {
    if (!container) {
        std::vector<std::string> skills;
        for (const SkillComboConfigRow* combo : comboConfig) skills.push_back(combo->ComboSkill);
        container = std::make_shared<ComboSkillContainer>(skills, *this, skillIndex);
        container->InitUseSkillObj(useSkillObject.Get());
    }
    return *container;
}

void SkillHolder::TellWeaponChange() const {
    PropertyHolder* holder = weapon->holder();
    if (!holder || !holder->isLocalPlayer()) return;
    Raise(EventName::GameEvent::OnWeaponChange, weapon);
}

void SkillHolderItem::OnSyncedStart() {
    if (auto* data = GetComponent<BuilderCreateSerializeData>()) {
        if (const std::string* id = data->FindValue(SerializeDataKey::SkillHolderKey))
            skillHolder = std::make_unique<SkillHolder>(*id);
    }
    if (auto* item = GetComponent<FastPhysicsItem>()) item->customData = this;
}

}  // namespace vobrk
