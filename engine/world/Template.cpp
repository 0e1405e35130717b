#include "engine/world/Template.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SerializeData.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {

std::vector<std::string> beingRead;  // addresses: one template reads those that it uses

std::shared_ptr<Asset> ReadTemplate(const AssetInfo& info, std::string bytes) {
    struct Reading {
        explicit Reading(const std::string& address) { beingRead.push_back(address); }
        ~Reading() { beingRead.pop_back(); }
    } reading(info.address);
    return std::make_shared<Template>(info.file.stem().string(), bytes);
}
const AssetReader prefabs{".prefab", ReadTemplate};
const AssetReader scenes{".scene", ReadTemplate};

Vector2 Thousandths(const Json& json) {
    if (json.Items().size() != 2) json.Fail("two numbers expected");
    return {static_cast<float>(json.Items()[0].Whole()) / 1000,
            static_cast<float>(json.Items()[1].Whole()) / 1000};
}

TemplateNode::Part ReadPart(const Json& json) {
    if (json.Is(Json::Kind::Text)) return {json.Text(), nullptr, &json};
    if (json.Items().size() != 2) json.Fail("a part is \"Type\" or [\"Type\", {fields}]");
    json.Items()[1].Fields();
    return {json.Items()[0].Text(), &json.Items()[1], &json};
}

void RequireKnown(const TemplateNode::Part& part) {
    if (!Kinds<Component>::Find(part.type)) part.place->Fail("unknown part " + part.type);
}

TemplateNode ReadNode(const Json& json) {
    TemplateNode node;
    for (auto& [key, value] : json.Fields()) {
        if (key == "n") {
            node.name = value.Text();
        } else if (key == "layer") {
            node.layer = static_cast<int>(value.Whole());
            if (*node.layer < 0 || *node.layer > 31) value.Fail("a layer is 0 to 31");
        } else if (key == "at") {
            node.at = Thousandths(value);
        } else if (key == "scale") {
            node.scale = Thousandths(value);
        } else if (key == "angle") {
            node.angle = static_cast<float>(value.Whole()) / 10;
        } else if (key == "off") {
            node.off = value.Bool();
        } else if (key == "parts" || key == "view") {
            for (const Json& part : value.Items())
                (key == "parts" ? node.parts : node.view).push_back(ReadPart(part));
        } else if (key == "set") {
            for (auto& [type, fields] : value.Fields()) node.set.push_back({type, &fields, &fields});
        } else if (key == "data") {
            node.data = &value;
            value.Items();
        } else if (key == "kids") {
            for (const Json& kid : value.Items()) node.kids.push_back(ReadNode(kid));
        } else if (key == "use") {
            if (!AssetPackage::Default().ContainsLocation(value.Text()))
                value.Fail("no template " + value.Text());
            if (std::ranges::find(beingRead, value.Text()) != beingRead.end())
                value.Fail(value.Text() + " would take part in itself");
            node.use = AssetPackage::Default().Load<Template>(value.Text());
        } else {
            value.Fail("unknown key \"" + key + "\"");
        }
    }
    for (auto& part : node.parts) RequireKnown(part);
    if (World::HasView()) {
        for (auto& part : node.view) RequireKnown(part);
    }
    return node;
}

}  // namespace

// Components get their fields when the whole instance stands, so that links find their objects.
struct Template::Unread {
    Component* component;
    const Json* fields;
    SceneObject* root;
};

Template::Template(std::string name, std::string_view text)
    : name(name), json(Json::Parse(text, name)), top(ReadNode(json)) {}

std::unique_ptr<SceneObject> Template::MakeNode(const TemplateNode* node) const {
    auto object = std::make_unique<SceneObject>(name);
    std::vector<Unread> unread;
    Build(*node, *object, *object, unread);
    if (!node->name) object->name = name;  // not that of a template that it begins as
    for (auto& [component, fields, root] : unread) {
        if (fields->Is(Json::Kind::List)) {
            static_cast<SerializeData*>(component)->AddEntries(*fields, *root);
            continue;
        }
        FieldReader reader(*fields, *root);
        component->ReadFields(reader);
        reader.Finish();
    }
    return object;
}

bool Template::HasParts(const TemplateNode& node) {
    return !node.parts.empty() || (node.use && node.use->HasParts()) ||
           std::any_of(node.kids.begin(), node.kids.end(), [](auto& kid) { return HasParts(kid); });
}

void Template::Build(const TemplateNode& node, SceneObject& object, SceneObject& root,
                     std::vector<Unread>& unread) const {
    if (node.use) {
        object.name = node.use->name;
        node.use->Build(node.use->top, object, object, unread);
    }
    object.madeFrom = shared_from_this();
    object.madeFromNode = &node;
    if (node.name) object.name = *node.name;
    if (node.layer) object.layer = *node.layer;
    if (node.at) object.localPosition = *node.at;
    if (node.scale) object.localScale = *node.scale;
    if (node.angle) object.localRotation = *node.angle;
    if (node.off) object.activeSelf = !*node.off;

    auto add = [&](const std::vector<TemplateNode::Part>& parts) {
        for (auto& part : parts) {
            Component* component = object.AddComponent(part.type);
            if (part.fields) unread.push_back({component, part.fields, &root});
        }
    };
    add(node.parts);
    if (World::HasView()) add(node.view);

    for (auto& part : node.set) {
        const auto* kind = Kinds<Component>::Find(part.type);
        auto& components = object.Components();
        auto place = std::find_if(components.begin(), components.end(), [&](auto& one) {
            const Component& component = *one;
            return kind && *kind->type == typeid(component);
        });
        if (place == components.end()) part.place->Fail("there is no part " + part.type + " to set");
        unread.push_back({place->get(), part.fields, &root});
    }
    if (node.data) {
        auto* data = object.GetComponent<SerializeData>();
        if (!data) node.data->Fail("the object has no key-value part");
        unread.push_back({data, node.data, &root});
    }
    for (const TemplateNode& kid : node.kids) {
        auto child = std::make_unique<SceneObject>("");
        SceneObject& made = *child;
        object.Attach(std::move(child));
        Build(kid, made, root, unread);
    }
}

}  // namespace vobrk
