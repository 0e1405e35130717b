#include "engine/view/parts/Skeleton.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/base/Text.h"
#include "engine/view/parts/Animator.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {

const AssetReader skeletons{
    "SkeletonData.asset", [](const AssetInfo& info) -> std::shared_ptr<Asset> {
        return std::make_shared<SkeletonData>(Json::Parse(info.Bytes(), info.file.filename().string()));
    }};
const Kinds<Component>::Of<Skeleton> registered;

SkeletonData::Key ReadKey(const Json& json) {
    auto& numbers = json.Items();
    if (numbers.size() != 4) json.Fail("a key is [seconds, x, y, degrees]");
    auto number = [&](size_t i) { return static_cast<float>(numbers[i].Number()); };
    return {number(0), {number(1), number(2)}, number(3)};
}

// Between two keys it moves evenly; before the first and after the last it stays there.
SkeletonData::Key At(const std::vector<SkeletonData::Key>& keys, float time) {
    auto next = std::ranges::find_if(keys, [&](auto& key) { return key.time >= time; });
    if (next == keys.end()) return keys.back();
    if (next == keys.begin()) return *next;
    const SkeletonData::Key& last = next[-1];
    const float share = (time - last.time) / (next->time - last.time);
    return {time, last.move + (next->move - last.move) * share, last.turn + (next->turn - last.turn) * share};
}

}  // namespace

SkeletonData::SkeletonData(const Json& json)
    : body(AssetPackage::Default().Load<Template>(json["body"].Text())) {
    for (auto& [name, animation] : json["animations"].Fields()) {
        Animation& read = animations[name];
        read.duration = static_cast<float>(animation["seconds"].Number());
        for (auto& [path, keys] : animation["parts"].Fields()) {
            if (keys.Items().empty()) keys.Fail("there is no key");
            for (const Json& key : keys.Items()) read.parts[path].push_back(ReadKey(key));
        }
    }
}

const SkeletonData::Animation* SkeletonData::FindAnimation(std::string_view name) const {
    auto known = animations.find(name);
    return known == animations.end() ? nullptr : &known->second;
}

void Skeleton::SetData(std::shared_ptr<const SkeletonData> newData) {
    if (newData == data && body) return;
    World::DestroyNow(body.Get());
    parts.clear();
    data = std::move(newData);
    if (!data) return;
    body = World::Instantiate(data->body, Owner());
    for (auto& [name, animation] : data->animations) {
        for (auto& [path, keys] : animation.parts) {
            SceneObject* part = body->Find(path);
            if (!part) throw std::runtime_error(Text("{0}: there is no part {1}", body->name, path));
            parts[path] = {part, part->localPosition, part->localRotation};
        }
    }
}

void Skeleton::Awake() {
    if (data) SetData(data);
}

void Skeleton::LateUpdate() {
    const auto* animator = GetComponent<Animator>();
    const AnimatorController::Clip* clip = animator ? animator->Current() : nullptr;
    const SkeletonData::Animation* shown = clip && data ? data->FindAnimation(clip->name) : nullptr;
    if (!shown) return;
    for (auto& [path, part] : parts) {
        if (!part.object) continue;
        auto moved = shown->parts.find(path);
        const SkeletonData::Key key = moved == shown->parts.end()
                                          ? SkeletonData::Key{}
                                          : At(moved->second, animator->Share() * shown->duration);
        part.object->localPosition = part.place + key.move;
        part.object->localRotation = part.rotation + key.turn;
    }
}

void Skeleton::ReadFields(FieldReader& reader) {
    std::shared_ptr<SkeletonData> wanted;
    if (reader.Read("data", wanted)) data = wanted;
}

}  // namespace vobrk
