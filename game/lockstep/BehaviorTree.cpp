#include "game/lockstep/BehaviorTree.h"

#include "engine/base/EnumName.h"
#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/world/FieldReader.h"
#include "game/core/ParceloManager.h"

namespace vobrk {

namespace {

const AssetReader trees{".asset", [](const AssetInfo& info) -> std::shared_ptr<Asset> {
                            return std::make_shared<BehaviorTreeAsset>(info.file.filename().string(),
                                                                       info.Bytes());
                        }};

}  // namespace

BehaviorTreeAsset::BehaviorTreeAsset(const std::string& name, std::string_view text)
    : json(Json::Parse(text, name)) {
    MakeTasks();
}

std::shared_ptr<BehaviorTreeAsset> BehaviorTreeAsset::Load(const std::string& address) {
    auto tree = ParceloManager::Instance()->TryLoadSync<BehaviorTreeAsset>(
        address, UnloadChoice::UnloadWhenSceneChange);
    if (!tree) Log::Error("no behaviour tree: {0}", address);
    return tree;
}

std::unique_ptr<Task> BehaviorTreeAsset::MakeTask(const Json& node) const {
    auto& items = node.Items();
    if (items.size() < 2) node.Fail("a task is [\"Type\", {fields}, children…]");
    const auto* kind = Kinds<Task>::Find(items[0].Text());
    if (!kind) items[0].Fail("unknown task " + items[0].Text());
    auto task = kind->make();
    task->friendlyName = kind->name;

    FieldReader fields(items[1], Links());  // many objects share a tree, so it can't refer to any of them
    task->ReadFields(fields);
    ParentTask* parent = task->AsParent();
    if (auto* composite = dynamic_cast<Composite*>(parent)) {
        if (const Json* abort = fields.Find("abort")) {
            auto type = EnumFromName<AbortType>(abort->Text());
            if (!type) abort->Fail("unknown abort type " + abort->Text());
            composite->abortType = *type;
        }
    }
    fields.Finish();

    const auto most = parent ? static_cast<size_t>(parent->MaxChildren()) : 0;
    if (items.size() - 2 > most) items[2 + most].Fail("one task too many below " + items[0].Text());
    if (parent && static_cast<int>(items.size()) - 2 < parent->MinChildren()) {
        items[0].Fail("too few tasks below " + items[0].Text());
    }
    for (size_t i = 2; i < items.size(); i++) parent->children.push_back(MakeTask(items[i]));
    return task;
}

}  // namespace vobrk
