#include "engine/world/SerializeData.h"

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

void SerializeData::AddEntries(const Json& entries, const SceneObject& root) {
    auto find = [&](const Json& path) {
        SceneObject* object = root.Find(path.Text());
        if (!object) path.Fail("there is no object " + path.Text());
        return object;
    };
    for (const Json& entry : entries.Items()) {
        if (entry.Items().empty()) entry.Fail("an entry begins with its key");
        Data data;
        data.strKey = entry.Items()[0].Text();
        for (size_t i = 1; i < entry.Items().size(); i++) {
            const Json& value = entry.Items()[i];
            if (value.Is(Json::Kind::Text)) {
                data.strValue = value.Text();
            } else if (const Json* path = value.Find("o")) {
                data.orvelObj = find(*path);
            } else if (const Json* paths = value.Find("os")) {
                for (const Json& one : paths->Items()) data.orvelObjArray.emplace_back(find(one));
            } else {
                data.assets.push_back(AssetPackage::Default().Load(value["a"].Text()));
                data.orvelObj = data.assets.back().get();
            }
        }
        dataList.push_back(std::move(data));
    }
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
