#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace vobrk {

struct BuffSkillConfigRow;
struct PrefabInitConfigRow;
struct PropertyConfigRow;
struct SkillConfigRow;

// A shape that an entity has taken. Either a skill or a buff gave it, so one of the two rows is set.
struct TransformRowData {
    explicit TransformRowData(const SkillConfigRow* row);
    explicit TransformRowData(const BuffSkillConfigRow* row);
    explicit TransformRowData(std::string_view serializeStr);
    std::string Serialize() const;  // "0" and the skill, or "1" and the buff

    const SkillConfigRow* skillRow = nullptr;
    const BuffSkillConfigRow* buffSkillRow = nullptr;
    int type = 0;           // the slot
    int transformTime = 0;  // ms; 0: until it is taken away
    const std::vector<std::string>* transformEffect = nullptr;
    const PrefabInitConfigRow* prefabInitRow = nullptr;
    const PropertyConfigRow* propertyRow = nullptr;
};

}  // namespace vobrk
