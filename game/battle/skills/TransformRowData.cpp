#include "game/battle/skills/TransformRowData.h"

#include "engine/base/Text.h"
#include "game/battle/entity/Shapes.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/Skills.h"

namespace vobrk {

namespace {

template <class Row>
void Read(TransformRowData& data, const Row& row) {
    data.type = row.TransformType;
    if (data.type < 0 || data.type >= Shapes::Slots) {
        throw std::runtime_error(Text("{0}: no TransformType {1}", row.Id, data.type));
    }
    data.transformEffect = &row.TransformEffect;
    data.prefabInitRow = PrefabInitConfig::Instance->Get(row.TransformPath);
    data.propertyRow = PropertyConfig::Instance->Get(data.prefabInitRow->Value1);
}

TransformRowData FromText(std::string_view text) {
    std::string_view id = text.substr(text.empty() ? 0 : 1);
    if (text.starts_with('0')) return TransformRowData(SkillConfig::Instance->Get(id));
    return TransformRowData(BuffSkillConfig::Instance->Get(id));
}

}  // namespace

TransformRowData::TransformRowData(const SkillConfigRow* row) : skillRow(row) { Read(*this, *row); }

TransformRowData::TransformRowData(const BuffSkillConfigRow* row) : buffSkillRow(row) {
    Read(*this, *row);
    transformTime = row->Duration == -1 ? 0 : row->Duration;
}

TransformRowData::TransformRowData(std::string_view serializeStr)
    : TransformRowData(FromText(serializeStr)) {}

std::string TransformRowData::Serialize() const {
    return skillRow ? "0" + skillRow->Id : "1" + buffSkillRow->Id;
}

}  // namespace vobrk
