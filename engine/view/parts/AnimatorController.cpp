#include "engine/view/parts/AnimatorController.h"

#include <algorithm>

#include "engine/assets/AssetPackage.h"
#include "engine/view/SpriteAtlas.h"
#include "engine/view/parts/Animator.h"

namespace vobrk {

namespace {

std::shared_ptr<Asset> ReadController(const AssetInfo& info) {
    return std::make_shared<AnimatorController>(Json::Parse(info.Bytes(), info.file.filename().string()));
}
const AssetReader controllers{".controller", ReadController};

float ReadValue(const Json& json) {
    return json.Is(Json::Kind::Bool) ? json.Bool() : static_cast<float>(json.Number());
}

}  // namespace

AnimatorController::AnimatorController(const Json& json) {
    if (const Json* list = json.Find("parameters")) {
        for (auto& [name, value] : list->Fields()) {
            bool isTrigger = value.Is(Json::Kind::Text);
            if (isTrigger && value.Text() != "trigger") value.Fail("a value or \"trigger\" expected");
            Kind kind = isTrigger                     ? Kind::Trigger
                        : value.Is(Json::Kind::Bool)  ? Kind::Bool
                        : value.Is(Json::Kind::Whole) ? Kind::Int
                                                      : Kind::Float;
            parameters.push_back({name, Animator::StringToId(name), kind, isTrigger ? 0 : ReadValue(value)});
        }
    }
    ReadLayer("", json["clips"]);
    if (const Json* list = json.Find("layers")) {
        for (const Json& layer : list->Items()) ReadLayer(layer["on"].Text(), layer["clips"]);
    }
}

void AnimatorController::ReadLayer(std::string on, const Json& clips) {
    Layer layer{std::move(on), {}};
    for (const Json& clip : clips.Items()) layer.clips.push_back(ReadClip(clip));
    if (layer.clips.empty()) clips.Fail("there is no clip");
    for (const Clip& clip : layer.clips) {
        if (!clip.next.empty() && !layer.Find(clip.next)) clips.Fail("there is no clip " + clip.next);
    }
    layers.push_back(std::move(layer));
}

const AnimatorController::Parameter& AnimatorController::Find(std::string_view name,
                                                              const Json& place) const {
    for (const Parameter& known : parameters) {
        if (known.name == name) return known;
    }
    place.Fail("there is no parameter " + std::string(name));
}

AnimatorController::Clip AnimatorController::ReadClip(const Json& json) const {
    Clip clip;
    std::string sprites;
    int first = 1, frames = 1;
    for (auto& [key, value] : json.Fields()) {
        if (key == "name") {
            clip.name = value.Text();
        } else if (key == "sprites") {
            sprites = value.Text();
        } else if (key == "frames") {
            frames = static_cast<int>(value.Whole());
        } else if (key == "first") {
            first = static_cast<int>(value.Whole());
        } else if (key == "seconds") {
            clip.length = static_cast<float>(value.Number());
            if (clip.length <= 0) value.Fail("a clip takes some time");
        } else if (key == "loop") {
            clip.loop = value.Bool();
        } else if (key == "hop") {
            clip.hop = static_cast<float>(value.Number());
        } else if (key == "breath") {
            clip.breath = static_cast<float>(value.Number());
        } else if (key == "lean") {
            clip.lean = {static_cast<float>(value.Items().at(0).Number()),
                         static_cast<float>(value.Items().at(1).Number())};
        } else if (key == "next") {
            clip.next = value.Text();
        } else if (key == "speed") {
            clip.speed = Find(value.Text(), value).id;
        } else if (key == "events") {
            for (const Json& event : value.Items()) {
                auto& parts = event.Items();
                if (parts.size() != 3) event.Fail("an event is [seconds, \"name\", \"value\"]");
                clip.events.push_back(
                    {static_cast<float>(parts[0].Number()), parts[1].Text(), parts[2].Text()});
            }
        } else if (key == "when") {
            for (auto& [name, wanted] : value.Fields()) {
                const Parameter& parameter = Find(name, wanted);
                clip.when.push_back({parameter.id, ReadValue(wanted)});
                if (parameter.kind == Kind::Trigger) clip.trigger = parameter.id;
            }
        } else {
            value.Fail("unknown key \"" + key + "\"");
        }
    }
    size_t star = sprites.find('*');
    for (int frame = first; frame < first + frames && !sprites.empty(); frame++) {
        std::string path = sprites;
        if (star != path.npos) path.replace(star, 1, std::to_string(frame));
        clip.sprites.push_back(SpriteAtlas::Find(path));
    }
    return clip;
}

const AnimatorController::Clip* AnimatorController::Layer::Find(std::string_view name) const {
    auto clip = std::find_if(clips.begin(), clips.end(), [&](const Clip& clip) { return clip.name == name; });
    return clip == clips.end() ? nullptr : &*clip;
}

const AnimatorController::Clip* AnimatorController::FindClip(std::string_view name) const {
    for (const Layer& layer : layers) {
        if (const Clip* clip = layer.Find(name)) return clip;
    }
    return nullptr;
}

}  // namespace vobrk
