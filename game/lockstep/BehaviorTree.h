#pragma once
#include "engine/assets/Asset.h"
#include "engine/assets/Json.h"
#include "engine/sim/trees/Behavior.h"
#include "engine/world/Component.h"

namespace vobrk {

// A behaviour tree as part of a scene object. The game's trees derive from it.
class BehaviorTree : public Component, public Behavior {
protected:
    void OnDestroy() override { DisableBehavior(); }
};

// A tree's file (".asset"): [type, {fields}, children…]. Composites have the field "abort": "None", "Self",
// "LowerPriority" or "Both". If there is a mistake in it, loading it fails.
class BehaviorTreeAsset : public Asset, public ExternalBehavior {
public:
    BehaviorTreeAsset(const std::string& name, std::string_view text);
    std::unique_ptr<Task> MakeTasks() const override { return MakeTask(json); }

    // Returns null and logs an error if there is no such tree. Addresses can also come from other clients.
    static std::shared_ptr<BehaviorTreeAsset> Load(const std::string& address);

private:
    std::unique_ptr<Task> MakeTask(const Json& node) const;

    Json json;
};

}  // namespace vobrk
