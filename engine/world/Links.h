#pragma once
#include <string>

#include "engine/assets/Json.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

// Where the links of a template's file lead: "child/path" begins at the object that the file describes, ""
// is that object itself, and "/Name/path" begins at the top of the scene.
class Links {
public:
    Links() = default;  // for data outside any scene: no link can be followed
    Links(SceneObject& root, SceneObject* scene = nullptr) : root(&root), scene(scene) {}

    // Links to `path`, or to anything below it, lead into this copy instead.
    void Replace(std::string path, SceneObject& copy) {
        copied = std::move(path);
        this->copy = &copy;
    }

    SceneObject& Follow(const Json& path) const;  // fails when nothing is there

private:
    SceneObject* Find(std::string_view path) const;

    SceneObject* root = nullptr;
    SceneObject* scene = nullptr;
    std::string copied;
    SceneObject* copy = nullptr;
};

}  // namespace vobrk
