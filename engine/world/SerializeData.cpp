#include "engine/world/SerializeData.h"

#include "engine/assets/AssetPackage.h"
#include "engine/base/Kinds.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<SerializeData> plain;
const Kinds<Component>::Of<GlobalSerializeData> global;
const Kinds<Component>::Of<SceneSerializeData> ofScene;
const Kinds<Component>::Of<BuilderCreateSerializeData> builder;
}  // namespace

SerializeData::Data* SerializeData::Find(std::string_view strKey) {
    for (Data& data : dataList) {
        if (data.strKey == strKey) return &data;
    }
    return nullptr;
}

SerializeData::Data& SerializeData::FindOrAdd(std::string_view strKey) {
    if (Data* data = Find(strKey)) return *data;
    Data& added = dataList.emplace_back();
    added.strKey = strKey;
    return added;
}

std::vector<SerializeData::Data*> SerializeData::FindAll(std::string_view strKey) {
    return FindAll([&](const Data& data) { return data.strKey == strKey; });
}

std::vector<SerializeData::Data*> SerializeData::FindAll(const std::function<bool(const Data&)>& predicate) {
    std::vector<Data*> found;
    for (Data& data : dataList) {
        if (predicate(data)) found.push_back(&data);
    }
    return found;
}

const std::string* SerializeData::FindValue(std::string_view key) {
    Data* data = Find(key);
    return data ? &data->strValue : nullptr;
}

void SerializeData::SetValue(std::string_view key, std::string value) {
    FindOrAdd(key).strValue = std::move(value);
}

void SerializeData::AddEntry(std::string_view key, const Json& entry, const Links& links) {
    Data data;
    data.strKey = key;
    for (size_t i = 1; i < entry.Items().size(); i++) {
        const Json& value = entry.Items()[i];
        if (value.Is(Json::Kind::Text)) {
            data.strValue = value.Text();
        } else if (const Json* path = value.Find("o")) {
            data.orvelObj = &links.Follow(*path);
        } else if (const Json* paths = value.Find("os")) {
            for (const Json& one : paths->Items()) data.orvelObjArray.emplace_back(&links.Follow(one));
        } else if (const Json* addresses = value.Find("as")) {
            for (const Json& one : addresses->Items()) {
                data.assets.push_back(AssetPackage::Default().Load(one.Text()));
                data.orvelObjArray.emplace_back(data.assets.back().get());
            }
        } else {
            data.assets.push_back(AssetPackage::Default().Load(value["a"].Text()));
            data.orvelObj = data.assets.back().get();
        }
    }
    dataList.push_back(std::move(data));
}

SceneSerializeData* SceneSerializeData::Instance() {
    if (!instance) {
        SceneObject* object = World::Find("SceneSerializeData");
        instance = object ? object->GetComponent<SceneSerializeData>() : nullptr;
    }
    return instance.Get();
}

std::string SceneSerializeData::Value(std::string_view key) {
    SceneSerializeData* scene = Instance();
    const std::string* value = scene ? scene->FindValue(key) : nullptr;
    return value ? *value : "";
}

}  // namespace vobrk
