#include "game/battle/entity/PropertyManager.h"

#include <stdexcept>

#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Properties.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

Kept<PropertyManager> PropertyManager::instance{Lifetime::Scene};

PropertyManager::PropertyManager() = default;
PropertyManager::~PropertyManager() = default;

PropertyHolder* PropertyManager::LocalPlayer() { return Instance()->localPlayer.Get(); }

namespace {

const bool isFinderSet = [] {
    ITargetHolder::Find = [](int index) -> const ITargetHolder* {
        return PropertyManager::Instance()->GetHolder(index);
    };
    return true;
}();

template <class Key>
const std::vector<int>& IndexesOf(const OrderedMap<Key, std::vector<int>>& lists, const Key& key) {
    static const std::vector<int> none;
    auto list = lists.find(key);
    return list == lists.end() ? none : list->second;
}

}  // namespace

void PropertyManager::AddHolder(int index, PropertyHolder* holder) {
    if (!propertyDic.insert({index, holder}).second) {
        throw std::logic_error(
            Text("{0} takes the index {1}, which somebody has", holder->Owner()->name, index));
    }
    if (holder->propertyConfigRow) propertyRowHolderDic[holder->propertyConfigRow->ID].push_back(index);
    if (holder->belongPlayerHolderIndex) belongHolderDic[holder->belongPlayerHolderIndex].push_back(index);
}

void PropertyManager::RemoveHolder(int index, PropertyHolder* holder) {
    if (GetHolder(index) != holder) return;
    propertyDic.erase(index);
    // Searches all lists, since the entity's row and master may have changed.
    for (auto& [row, indexes] : propertyRowHolderDic) std::erase(indexes, index);
    for (auto& [master, indexes] : belongHolderDic) std::erase(indexes, index);
}

PropertyHolder* PropertyManager::GetHolder(int index) const {
    auto holder = propertyDic.find(index);
    return holder == propertyDic.end() ? nullptr : holder->second;
}

PropertyHolder* PropertyManager::GetHolder(const std::string& propertyConfig) const {
    const auto& indexes = IndexesOf(propertyRowHolderDic, propertyConfig);
    return indexes.empty() ? nullptr : GetHolder(indexes.front());
}

std::vector<PropertyHolder*> PropertyManager::GetHolders(const std::string& propertyConfig) const {
    std::vector<PropertyHolder*> holders;
    for (int index : IndexesOf(propertyRowHolderDic, propertyConfig)) holders.push_back(GetHolder(index));
    return holders;
}

std::vector<PropertyHolder*> PropertyManager::GetBelongHolders(int index, const Filter& filter) const {
    std::vector<PropertyHolder*> holders;
    for (int one : IndexesOf(belongHolderDic, index)) {
        PropertyHolder* holder = GetHolder(one);
        if (filter(*holder)) holders.push_back(holder);
    }
    return holders;
}

bool PropertyManager::BelongHolderFilter(const PropertyHolder& holder) {
    return !holder.isDead() && holder.physicsController && holder.lvRigidBody2D() &&
           holder.propertyConfigRow->HolderType != 1;
}

void PropertyManager::DisappearAllPlayer() {
    for (auto& player : LockvaneManager::Players()) {
        if (PropertyHolder* holder = GetHolder(player->trueIndex)) holder->SetDisappear(true);
    }
}

}  // namespace vobrk
