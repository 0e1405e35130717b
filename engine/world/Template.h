#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Json.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

// One object of a template or scene, as its file says it:
//     n      name                         at     place, in thousandths
//     layer  0 to 31                      angle  tenths of a degree
//     off    true: begins switched off    scale  thousandths
//     parts  components in order: "Type" or ["Type", {fields}]
//     view   more of them, made only where there is something to see
//     data   entries of its key-value part: ["key", "text", {link}]
//     kids   children
//     use    the address of a template that this object begins as; all else adds to it
//     set    {"Type": {fields}}: changes fields of what `use` brought
struct TemplateNode {
    struct Part {
        std::string type;
        const Json* fields;  // none: all as the class has it
        const Json* place;   // for messages
    };
    std::optional<std::string> name;
    std::optional<int> layer;
    std::optional<Vector2> at, scale;
    std::optional<float> angle;
    std::optional<bool> off;
    std::vector<Part> parts, view, set;
    const Json* data = nullptr;
    std::shared_ptr<const Template> use;
    std::vector<TemplateNode> kids;
};

// Scene objects as data: a strict JSON file for each address (".prefab"). Whatever is
// wrong in it is an error that names file and line, before anything of it wakes.
// A scene (".scene") is the same: its kids are what stands in it.
class Template : public Asset, public std::enable_shared_from_this<Template> {
public:
    Template(std::string name, std::string_view text);

    // Not in the scene yet and not awake.
    std::unique_ptr<SceneObject> Make() const { return MakeNode(&top); }
    std::unique_ptr<SceneObject> MakeNode(const TemplateNode* node) const;

    // Whether anything of it is there for more than to be seen.
    bool HasParts() const { return HasParts(top); }

private:
    struct Unread;

    static bool HasParts(const TemplateNode& node);
    void Build(const TemplateNode& node, SceneObject& object, SceneObject& root,
               std::vector<Unread>& unread) const;

    std::string name;
    Json json;
    TemplateNode top;
};

}  // namespace vobrk
