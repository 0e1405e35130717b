#include "engine/world/Links.h"

namespace vobrk {

SceneObject& Links::Follow(const Json& path) const {
    SceneObject* found = Find(path.Text());
    if (!found) path.Fail("there is no object " + path.Text());
    return *found;
}

SceneObject* Links::Find(std::string_view path) const {
    if (path.starts_with('/')) return scene ? scene->Find(path.substr(1)) : nullptr;
    SceneObject* from = root;
    if (copy && path.starts_with(copied) && (path.size() == copied.size() || path[copied.size()] == '/')) {
        from = copy;
        path.remove_prefix(std::min(path.size(), copied.size() + 1));
    }
    return path.empty() || !from ? from : from->Find(path);
}

}  // namespace vobrk
