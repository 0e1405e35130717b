#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Kept.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Ref.h"

namespace vobrk {

class PropertyHolder;

// The entities of the scene. Each puts itself in when it starts, and takes itself out at its end.
class PropertyManager {
public:
    using Filter = std::function<bool(const PropertyHolder&)>;

    PropertyManager();
    ~PropertyManager();

    static PropertyManager* Instance() { return &*instance; }

    int NextIndex() { return index++; }  // for entities without a number of their own

    void AddHolder(int index, PropertyHolder* holder);  // throws if the index is already taken
    void RemoveHolder(int index, PropertyHolder* holder);

    // Null if there is no such entity. If several have the same row, the oldest one.
    PropertyHolder* GetHolder(int index) const;
    PropertyHolder* GetHolder(const std::string& propertyConfig) const;
    std::vector<PropertyHolder*> GetHolders(const std::string& propertyConfig) const;
    bool ContainHolder(int index) const { return propertyDic.contains(index); }

    // A player's pets, summons and followers. The default filter leaves out those that are dead or can't
    // move.
    std::vector<PropertyHolder*> GetBelongHolders(int index, const Filter& filter = BelongHolderFilter) const;
    static bool BelongHolderFilter(const PropertyHolder& holder);

    void DisappearAllPlayer();

    OrderedMap<int, PropertyHolder*> propertyDic;
    Ref<PropertyHolder> localPlayer;
    static PropertyHolder* LocalPlayer();  // null until it has started

private:
    static Kept<PropertyManager> instance;

    int index = 100;
    OrderedMap<std::string, std::vector<int>> propertyRowHolderDic;
    OrderedMap<int, std::vector<int>> belongHolderDic;
};

}  // namespace vobrk
