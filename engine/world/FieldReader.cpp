#include "engine/world/FieldReader.h"

#include <algorithm>

namespace vobrk {

const Json* FieldReader::Find(std::string_view name) {
    const Json* field = fields.Find(name);
    if (field && known.empty()) known.reserve(fields.Fields().size());
    if (field) known.push_back(name);
    return field;
}

void FieldReader::Finish() const {
    for (auto& [name, value] : fields.Fields()) {
        if (std::ranges::find(known, name) == known.end())
            value.Fail("nobody reads the field \"" + name + "\"");
    }
}

void FieldReader::ReadValue(const Json& json, Vector2& value) const {
    if (json.Items().size() != 2) json.Fail("two numbers expected");
    ReadValue(json.Items()[0], value.x);
    ReadValue(json.Items()[1], value.y);
}

}  // namespace vobrk
