#include "game/run/loadouts/WeaponSerialize.h"

#include <algorithm>
#include <string_view>

#include "engine/base/Text.h"
#include "game/config/tables/Weapons.h"

namespace vobrk {

namespace {

std::string_view IdOf(std::string_view entry) { return entry.substr(0, entry.find('^')); }
bool IsKnown(std::string_view id) { return id == "1" || WeaponConfig::Instance->ContainsKey(id); }
std::string AsOwn(std::string_view entry) { return "1" + std::string(entry.substr(IdOf(entry).size())); }

}  // namespace

std::string KnownWeapons(const std::string& weaponSerialize) {
    std::string_view text = weaponSerialize;
    size_t listStart = text.find('$');
    std::string_view inHand = text.substr(0, listStart);
    std::string_view id = IdOf(inHand);
    bool isLost = !IsKnown(id);
    if (listStart == text.npos) return isLost ? "1^" : weaponSerialize;

    std::string known = (isLost ? AsOwn(inHand) : std::string(inHand)) + "$";
    std::string_view list = text.substr(listStart + 1);
    size_t listEnd = std::min(list.find('|'), list.size());
    std::string_view rest = list.substr(listEnd);
    list = list.substr(0, listEnd);
    if (list.empty()) return known + std::string(rest);
    std::string kept;
    while (!list.empty()) {
        std::string_view entry = list.substr(0, list.find('%'));
        list.remove_prefix(std::min(entry.size() + 1, list.size()));
        bool isInHand = isLost && IdOf(entry) == id;
        if (!isInHand && !IsKnown(IdOf(entry))) continue;
        kept += (kept.empty() ? "" : "%") + (isInHand ? AsOwn(entry) : std::string(entry));
    }
    return known + (kept.empty() ? "1^" : kept) + std::string(rest);
}

std::optional<std::vector<std::string>> NamesOfWeapons(const std::string& weaponSerialize) {
    std::vector<std::string> names;
    std::string list = weaponSerialize;  // "in hand$others%others"
    const size_t listStart = list.find('$');
    if (listStart != list.npos) list[listStart] = '%';
    if (list.find_first_of("$|") != list.npos) return std::nullopt;
    for (const std::string& entry : Split(list, '%')) {
        if (entry.empty()) continue;
        const size_t end = entry.find('^');
        if (end == entry.npos || entry.find('^', end + 1) != entry.npos) return std::nullopt;
        if (const std::string name = entry.substr(0, end); name != "1") names.push_back(name);
    }
    return names;
}

std::string WeaponsNamed(const std::vector<std::string>& names) {
    std::vector<std::string> weapons;
    for (const std::string& name : names) weapons.push_back(name + "^");
    if (weapons.empty()) return "1^";
    if (weapons.size() == 1) weapons.push_back("1^");
    const std::string inHand = weapons.front();
    weapons.erase(weapons.begin());
    return inHand + "$" + Join(weapons, "%");
}

std::string WithForgedWeapons(const std::string& weaponSerialize, const std::string& more) {
    std::vector<std::string> names;
    for (const std::string& text : {more, weaponSerialize}) {
        for (const std::string& name : NamesOfWeapons(text).value_or(std::vector<std::string>()))
            names.push_back(name);
    }
    return WeaponsNamed(names);
}

bool AreSameWeapons(const std::string& weaponSerialize, const std::string& other) {
    const auto names = NamesOfWeapons(weaponSerialize), others = NamesOfWeapons(other);
    return names && others && std::ranges::is_permutation(*names, *others);
}

}  // namespace vobrk
