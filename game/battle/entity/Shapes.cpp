#include "game/battle/entity/Shapes.h"

#include "game/battle/Looks.h"
#include "game/battle/buffs/BuffSkillContainer.h"
#include "game/battle/entity/BuffEffects.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/battle/skills/TransformRowData.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/Skins.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/SceneName.h"

namespace vobrk {

namespace {

using Event = EventName::GameEvent;

}  // namespace

Shapes::Shapes(PropertyHolder& holder) : holder(holder) {}
Shapes::~Shapes() = default;

int Shapes::curTransformIndex() const {
    for (int slot = Slots - 1; slot >= 0; slot--) {
        if (transformRowDataArray[slot]) return slot;
    }
    return -1;
}

bool Shapes::isNeedSerializeTransform() const {
    return transformRowDataArray[0] && transformRowDataArray[0]->transformTime == 0;
}

const std::vector<ITransform*>& Shapes::transformComponentArray() {
    if (!transformComponents.empty()) return transformComponents;
    for (PropertyHolder* part : holder.Owner()->GetComponentsInChildren<PropertyHolder>(true)) {
        if (part->isArmourHolder) continue;
        for (ITransform* component : part->Owner()->GetComponents<ITransform>())
            transformComponents.push_back(component);
        // Comes last: the other components must save the old looks before it puts on the new shape's skin.
        transformComponents.push_back(part->shapes.get());
    }
    return transformComponents;
}

void Shapes::TakeShape(std::unique_ptr<TransformRowData> shape) {
    const int from = curTransformIndex(), to = shape->type;
    const bool isSpecial = from == 2 && to == 1 && SceneName::IsDreamDramaMap();
    auto slot = transformRowDataArray.begin() + to;
    if (to < from && !isSpecial && !*slot) {
        for (ITransform* part : transformComponentArray()) part->TransformData(from, to);
    }
    for (ITransform* part : transformComponentArray()) part->Transform(*shape, to > from || isSpecial);
    *slot = std::move(shape);
    while (++slot != transformRowDataArray.end()) slot->reset();
    RefreshTransformState(nullptr);
}

void Shapes::ResetTransform(int transformIndex) {
    if (!transformRowDataArray.at(transformIndex)) return;
    for (ITransform* component : transformComponentArray()) component->TransformReset(transformIndex);
    transformRowDataArray.at(transformIndex).reset();
    RefreshTransformState(nullptr);
}

void Shapes::RefreshTransformState(const ITransformBuffSkill* except) {
    const BaseSkillController* skills = holder.skillController;
    if (!skills || !skills->buffSkillContainer) return;
    for (auto& data : std::vector(skills->buffSkillContainer->buffSkillDataList)) {
        auto* buff = dynamic_cast<ITransformBuffSkill*>(data->skill.get());
        if (buff && buff != except && data->index != -1) buff->RefreshTransformState();
    }
}

void Shapes::Clear() {
    for (auto& shape : transformRowDataArray) shape.reset();
    propertyRowCacheArray = {};
}

void Shapes::Transform(const TransformRowData& data, bool isShouldSave) {
    if (isShouldSave) propertyRowCacheArray.at(data.type) = holder.curCalculatePropertyRow;
    if (holder.isPlayer() && data.prefabInitRow && !data.prefabInitRow->Value22.empty()) {
        holder.RefreshPlayerSkin(SkinConfig::Instance->Get(data.prefabInitRow->Value22));
    }
    holder.CalculateProperty(data.propertyRow);
    holder.SetPickUpLayers(true);
    if (holder.renderController) holder.renderController->SetIsDisableAllSpriteRenderer(true);
    holder.ShowOut(data.propertyRow,
                   data.transformEffect ? *data.transformEffect : std::vector<std::string>());
    if (holder.isPlayer()) Raise(Event::OnPlayerTransform, &holder, &data, isShouldSave);
}

// What a player wears after leaving this shape.
const SkinConfigRow* Shapes::SkinWithout(int type) const {
    for (int slot = type - 1; slot >= 0; slot--) {
        const auto& shape = transformRowDataArray[slot];
        if (shape && shape->prefabInitRow && !shape->prefabInitRow->Value22.empty())
            return SkinConfig::Instance->Get(shape->prefabInitRow->Value22);
    }
    auto* scene = CustomLockvaneManager::instance();
    return scene ? scene->GetPlayerSkin(holder.owner->id) : nullptr;
}

void Shapes::TransformReset(int type) {
    if (holder.isPlayer()) holder.RefreshPlayerSkin(SkinWithout(type));
    holder.CalculateProperty(propertyRowCacheArray.at(type));
    int shapes = 0;  // including the one that ends now
    for (auto& shape : transformRowDataArray) shapes += shape != nullptr;
    holder.SetPickUpLayers(shapes >= 2);
    if (holder.renderController) holder.renderController->SetIsDisableAllSpriteRenderer(true);
    holder.ShowOut(nullptr);
    if (holder.isPlayer()) Raise(Event::OnPlayerTransformReset, &holder, type);
}

void Shapes::TransformData(int fromType, int toType) {
    propertyRowCacheArray.at(toType) = propertyRowCacheArray.at(fromType);
    if (holder.isPlayer()) Raise(Event::OnPlayerTransformData, &holder, fromType, toType);
}

}  // namespace vobrk
