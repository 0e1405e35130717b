#include "game/battle/pack/BottleManager.h"

#include <algorithm>
#include <climits>
#include <stdexcept>

#include "engine/base/BaseTypeTranslate.h"
#include "game/battle/CountedEvents.h"
#include "game/battle/Looks.h"
#include "game/battle/damage/Health.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/Weapons.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

void BottleManager::Init(PropertyHolder* holder) {
    this->holder = holder;
    buffToBottleDic.clear();
}

void BottleManager::OnDestroy() {
    const int next = bottleUseIndex;
    *this = {};
    bottleUseIndex = next;
}

void BottleManager::UseBottle(const std::string& bottleName, int useNum, bool dispatcherEvent) {
    const BottleConfigRow* row = BottleConfig::Instance->TryGet(bottleName);
    if (!row) return;
    const bool isKept = row->ExtraSceneNum != 0;
    useNum = std::min(useNum, MostOf(*row));
    if (useNum < 1) return;
    if (dispatcherEvent) CountedEvent::UseBottle.Raise(holder, row);
    if (isKept) AddBottleNum(*row, row->ExtraSceneNum - (row->ExtraSceneNum > 0), useNum);
    UseBottleInternal(*row, useNum);
}

void BottleManager::UseForgingBottle(const std::string& bottleName) {
    const BottleConfigRow* row = BottleConfig::Instance->TryGet(bottleName);
    if (!row) return;
    CountedEvent::UseBottle.Raise(holder, row);
    UseBottleInternal(*row, 1);
}

void BottleManager::UseInNextLevel(const std::string& bottleName) {
    const BottleConfigRow* row = BottleConfig::Instance->TryGet(bottleName);
    if (!row || MostOf(*row) < 1) return;
    CountedEvent::UseBottle.Raise(holder, row);
    AddBottleNum(*row, std::max(1, row->ExtraSceneNum), 1);
}

int BottleManager::MostOf(const BottleConfigRow& row) const {
    return row.ExtraSceneNum != 0 && row.UseLimit > 0 ? row.UseLimit - BottleCount(row.ID) : INT_MAX;
}

void BottleManager::AddBottleNum(const BottleConfigRow& row, int levelLeft, int num) {
    std::vector<BottleData>& list = bottleDic[row.ID];
    if (lastRecordBottle == &row && !list.empty() && list.back().levelLeft == levelLeft) {
        list.back().num += num;
    } else {
        list.push_back({levelLeft, num, bottleUseIndex++});
    }
    lastRecordBottle = &row;
}

void BottleManager::UseBottleInternal(const BottleConfigRow& row, int useNum) {
    const bool addsBuffs = row.ClassName == "AddBuffSkillBottle";
    if (addsBuffs && holder->isLocalPlayer()) {
        for (const std::string& buff : row.AddBuffSkill) buffToBottleDic.insert({buff, &row});
    }
    PropertyHolderCloneData data;
    data.holder = holder;
    for (int i = 0; i < useNum; i++) {
        for (const std::string& effect : row.EffectArray) {
            Effects::Show(effect, holder->lvTransform2D()->position(), &data);
        }
        if (addsBuffs) {
            for (const std::string& buff : row.AddBuffSkill) {
                holder->skillController->AddBuffSkill(buff, holder->index, 0);
            }
        } else if (row.ClassName == "AddBaseStateBottle") {
            if (holder->health) holder->health->AddHP(row.AddBlood.at(0), row.AddBlood.at(1));
        } else if (row.ClassName == "UseSkillBottle") {
            for (const std::string& skill : row.Skill) Utils::HolderUseSkillOnce(*holder, skill, false);
        } else {
            throw std::invalid_argument(Text("{0}: there is no {1}", row.ID, row.ClassName));
        }
    }
}

void BottleManager::AutoUseBottle() {
    struct Use {
        std::string id;
        BottleData data;
    };
    std::vector<Use> uses;
    for (auto potion = bottleDic.begin(); potion != bottleDic.end();) {
        for (BottleData& data : potion->second) {
            if (data.levelLeft > 0) data.levelLeft--;
            uses.push_back({potion->first, data});
        }
        std::erase_if(potion->second, [](const BottleData& data) { return data.levelLeft == 0; });
        potion = potion->second.empty() ? bottleDic.erase(potion) : std::next(potion);
    }
    std::stable_sort(uses.begin(), uses.end(),
                     [](const Use& a, const Use& b) { return a.data.sort < b.data.sort; });
    for (const Use& use : uses) {
        if (auto* row = BottleConfig::Instance->TryGet(use.id)) UseBottleInternal(*row, use.data.num);
    }

    auto* scene = CustomLockvaneManager::instance();
    if (!scene) return;
    for (const std::string& bottle : Split(scene->GetPlayerForgingBottle(holder->owner->id), '%')) {
        UseForgingBottle(bottle);
    }
}

void BottleManager::RemoveBottle(const std::string& bottleName, int num) {
    auto potion = bottleDic.find(bottleName);
    if (potion == bottleDic.end()) return;
    for (BottleData& data : potion->second) {
        const int removed = num == -1 ? data.num : std::min(data.num, num);
        data.num -= removed;
        if (num != -1) num -= removed;
    }
    std::erase_if(potion->second, [](const BottleData& data) { return data.num == 0; });
    if (potion->second.empty()) bottleDic.erase(potion);
}

int BottleManager::BottleCount(const std::string& bottleName) const {
    auto potion = bottleDic.find(bottleName);
    int count = 0;
    if (potion != bottleDic.end()) {
        for (const BottleData& data : potion->second) count += data.num;
    }
    return count;
}

int BottleManager::BottleMaxLevelLeft(const std::string& bottleName) const {
    auto potion = bottleDic.find(bottleName);
    return potion == bottleDic.end() ? 0 : potion->second.back().levelLeft;
}

int BottleManager::BottleMinLevelLeft(const std::string& bottleName) const {
    auto potion = bottleDic.find(bottleName);
    return potion == bottleDic.end() ? 0 : potion->second.front().levelLeft;
}

std::optional<BottleManager::BottleInfo> BottleManager::TryGetBottleInfoByBuff(
    const std::string& buffID) const {
    auto potion = buffToBottleDic.find(buffID);
    if (potion == buffToBottleDic.end()) return {};
    const BottleConfigRow& row = *potion->second;
    return BottleInfo{BottleMaxLevelLeft(row.ID), row.ExtraSceneNum, BottleCount(row.ID)};
}

std::vector<std::string> BottleManager::DebugToString() const {
    std::vector<std::string> lines;
    for (auto& [id, list] : bottleDic) lines.push_back(Text("{0}: *{1}", id, BottleCount(id)));
    return lines;
}

// "5^A:2|1|3;-1|2|4,B:…"
std::string BottleManager::Serialize() const {
    std::string potions;
    for (auto& [id, list] : bottleDic) {
        std::string entries;
        for (const BottleData& data : list) {
            if (!entries.empty()) entries += ";";
            entries += Text("{0}|{1}|{2}", data.levelLeft, data.num, data.sort);
        }
        if (!potions.empty()) potions += ",";
        potions += id + ":" + entries;
    }
    return Text("{0}^{1}", bottleUseIndex, potions);
}

void BottleManager::DeSerialize(std::string_view strData) {
    if (const size_t end = strData.find('^'); end != strData.npos) {
        bottleUseIndex = BaseTypeTranslate::ToInt(strData.substr(0, end));
        strData.remove_prefix(end + 1);
    }
    for (const std::string& potion : Split(strData, ',')) {
        const size_t colon = potion.find(':');
        if (colon == potion.npos) continue;
        std::vector<BottleData> list;
        for (const std::string& entry : Split(potion.substr(colon + 1), ';')) {
            if (entry.empty()) continue;
            const std::vector<std::string> parts = Split(entry, '|');
            list.push_back({BaseTypeTranslate::ToInt(parts.at(0)), BaseTypeTranslate::ToInt(parts.at(1)),
                            BaseTypeTranslate::ToInt(parts.at(2))});
        }
        if (!list.empty()) bottleDic[potion.substr(0, colon)] = std::move(list);
    }
}

}  // namespace vobrk
