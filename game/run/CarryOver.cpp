#include "game/run/CarryOver.h"

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "engine/world/SerializeData.h"
#include "game/core/Collections.h"
#include "game/core/SerializeDataKey.h"

namespace vobrk {

namespace {

struct Rules {
    bool IsSerialize = false;  // everything but what is excluded
    OrderedSet<SerializeKey> SpecialSerializeSet;
    OrderedSet<SerializeKey> SpecialNoSerializeSet;
    bool isNoNpcManager = false;
};
Kept<Rules> rules{Lifetime::Scene};

bool IsOfNpc(SerializeKey key) {
    return key == SerializeKey::BaseAIControllerBehaviourTree || key == SerializeKey::NPCTalker;
}

OrderedSet<SerializeKey> KeysNamed(std::string_view sceneSerializeKey) {
    OrderedSet<SerializeKey> keys;
    for (SerializeData::Data* data : SceneSerializeData::Instance()->FindAll(sceneSerializeKey)) {
        keys.insert(Utils::ToEnum<SerializeKey>(data->strValue));
    }
    return keys;
}

// Doesn't check whether the hero itself is active: one that is already in the gate is switched off, but takes
// along the same as others.
void Collect(const SceneObject* object, std::vector<ISerialize*>& found) {
    for (ISerialize* component : object->GetComponents<ISerialize>()) found.push_back(component);
    for (int i = 0; i < object->ChildCount(); i++) {
        const SceneObject* child = object->Child(i);
        if (child->IsActiveSelf() && !child->GetComponent<IGoesAlone>()) Collect(child, found);
    }
}

std::vector<ISerialize*> CarryingComponents(const SceneObject* object) {
    std::vector<ISerialize*> found;
    Collect(object, found);
    return found;
}

}  // namespace

void PlayerDataSerializeUtil::Init() {
    *rules = {};
    SceneSerializeData* scene = SceneSerializeData::Instance();
    if (!scene) {
        rules->IsSerialize = true;
        return;
    }
    rules->IsSerialize = !scene->Find("NoSerializePropertyHolderData");
    rules->SpecialSerializeSet = KeysNamed("PropertyHolderSerialize");
    if (!rules->IsSerialize) {
        scene->FindOrAdd(SerializeDataKey::NoSerializeNPCKey);
        scene->FindOrAdd(SerializeDataKey::NoSerializePetKey);
        for (SerializeKey key : {SerializeKey::PropertyHolderStar, SerializeKey::PropertyHolderDiamond,
                                 SerializeKey::PropertyHolderCrystal, SerializeKey::PropertyMaterial}) {
            rules->SpecialSerializeSet.insert(key);
        }
    }
    rules->SpecialNoSerializeSet = KeysNamed("PropertyHolderNoSerialize");
    rules->isNoNpcManager = scene->Find(SerializeDataKey::NoSerializeNPCKey);
}

bool PlayerDataSerializeUtil::CheckNeedSerialize(SerializeKey key) {
    if (IsOfNpc(key)) return !rules->isNoNpcManager;
    if (rules->SpecialNoSerializeSet.contains(key)) return false;
    return rules->IsSerialize || rules->SpecialSerializeSet.contains(key);
}

bool PlayerDataSerializeUtil::CheckNeedDeserialize(SerializeKey key, const CarriedData& dic,
                                                   std::string& data) {
    data.clear();
    if (rules->SpecialNoSerializeSet.contains(key)) return false;
    const bool isAllowed = (IsOfNpc(key) && !rules->isNoNpcManager) || rules->IsSerialize ||
                           rules->SpecialSerializeSet.contains(key);
    if (!isAllowed) return false;
    auto entry = dic.find(key);
    if (entry != dic.end()) data = entry->second;
    return true;
}

std::string PlayerDataSerializeUtil::Serialize(const SceneObject* object, CarriedData& dic) {
    for (ISerialize* component : CarryingComponents(object)) component->Serialize(dic);
    return Serialize(dic);
}

std::string PlayerDataSerializeUtil::Serialize(const CarriedData& dic) {
    std::string text;
    for (auto& [key, data] : dic) text += Text("{0}@{1}$", static_cast<int>(key), data);
    return text;
}

void PlayerDataSerializeUtil::Deserialize(const SceneObject* object, const CarriedData& dic) {
    for (ISerialize* component : CarryingComponents(object)) {
        // This text comes from other players or an older game. Parts that can't be read must not prevent the
        // start.
        Contained("what " + object->name + " brings", [&] { component->DeSerialize(dic); });
    }
}

CarriedData PlayerDataSerializeUtil::Deserialize(std::string_view data) {
    CarriedData dic;
    for (size_t end; (end = data.find('$')) != data.npos; data.remove_prefix(end + 1)) {
        const std::string_view entry = data.substr(0, end);
        const size_t at = entry.find('@');
        if (at == entry.npos) throw std::invalid_argument(Text("{0} has no key", entry));
        const auto key = static_cast<SerializeKey>(BaseTypeTranslate::ToInt(entry.substr(0, at)));
        dic[key] = entry.substr(at + 1, entry.find('@', at + 1) - at - 1);
    }
    return dic;
}

}  // namespace vobrk
