#include "game/ui/marks/RedDotManager.h"

#include <algorithm>
#include <set>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Json.h"
#include "engine/base/Kept.h"
#include "engine/world/SceneLoader.h"
#include "game/core/ParceloManager.h"
#include "game/core/SceneName.h"
#include "game/ui/marks/RedDot.h"

namespace vobrk {

RedDotManager::RedDotManager() = default;
RedDotManager::~RedDotManager() = default;

namespace {

// A list of roots. Each mark is ["name", "condition", marks below it …]
struct RedDotSetting : Asset {
    explicit RedDotSetting(Json json) : allNodes(std::move(json)) {}
    Json allNodes;
};
const AssetReader settings{
    "RedDotSetting.asset", [](const AssetInfo& info) -> std::shared_ptr<Asset> {
        return std::make_shared<RedDotSetting>(Json::Parse(info.Bytes(), info.file.filename().string()));
    }};

std::map<std::string, std::function<bool()>, std::less<>>& Conditions() {
    static std::map<std::string, std::function<bool()>, std::less<>> conditions;
    return conditions;
}

Kept<std::set<std::string>> seen{Lifetime::Login};

}  // namespace

RedDotCondition::RedDotCondition(std::string_view name, std::function<bool()> isOn) {
    if (!Conditions().emplace(name, std::move(isOn)).second)
        throw std::logic_error("two conditions of one name: " + std::string(name));
}

const std::function<bool()>* RedDotCondition::Find(std::string_view name) {
    auto found = Conditions().find(name);
    return found == Conditions().end() ? nullptr : &found->second;
}

// --- A mark

int RedDotNode::Depth() const {
    int depth = 0;
    for (const RedDotNode* child : children) depth = std::max(depth, child->Depth());
    return depth + 1;
}

bool RedDotNode::AddChildren(RedDotNode& child) {
    if (child.above == this) return true;
    for (const RedDotNode* node = this; node; node = node->above) {
        if (node == &child) return false;
    }
    if (Level() + child.Depth() > MostLevels) {
        Log::Error("节点深度超出限制");
        return false;
    }
    if (child.above) std::erase(child.above->children, &child);
    child.above = this;
    children.push_back(&child);
    return true;
}

void RedDotNode::MarkSeen() {
    seen->insert(name);
    Refresh();
}

void RedDotNode::Refresh() {
    RedDotNode* root = this;
    while (root->above) root = root->above;
    RedDotManager::Instance()->UpdateNode(*root);
}

bool RedDotNode::UpdateActive() {
    bool isOn = false;
    Contained(name, [&] {
        if (customCondition) {
            isOn = customCondition();
        } else if (!condition.empty()) {
            const auto* known = RedDotCondition::Find(condition);
            if (!known) return Log::Error("RedDotCondition找不到条件方法：{0}", condition);
            isOn = (*known)();
        }
    });
    for (size_t i = 0; i < children.size(); i++) isOn |= children[i]->UpdateActive();
    isActive = isOn && !seen->contains(name);
    onStatusChanged.Raise(name, isActive);
    return isActive;
}

// --- All of them

void RedDotManager::Init() {
    auto setting = ParceloManager::Instance()->TryLoadSync<RedDotSetting>("^^RedDotSetting.asset",
                                                                          UnloadChoice::UnloadImmediately);
    if (setting) {
        for (const Json& root : setting->allNodes.Items()) InitTree(root, nullptr);
    }
    SceneLoader::On().beforeLoad.Add(Listener<>([] {
        Instance()->animatorList.clear();
        Instance()->animationCurrentFrame = 0;
    }));
}

void RedDotManager::InitTree(const Json& node, RedDotNode* parent) {
    const auto& items = node.Items();
    const std::string name = items.at(0).Text();
    auto [place, isNew] = nodeDic.try_emplace(name);
    if (!isNew) return Log::Error("重复节点名：{0}", name);
    place->second = std::make_unique<RedDotNode>(name, items.at(1).Text());
    if (parent) parent->AddChildren(*place->second);
    for (size_t i = 2; i < items.size(); i++) InitTree(items[i], place->second.get());
}

RedDotNode* RedDotManager::GetNode(std::string_view nodeName) {
    const auto& nodes = Instance()->nodeDic;
    auto found = nodes.find(nodeName);
    return found == nodes.end() ? nullptr : found->second.get();
}

void RedDotManager::UpdateNode(std::string_view nodeName) {
    if (RedDotNode* node = GetNode(nodeName)) node->Refresh();
}

void RedDotManager::UpdateNode(RedDotNode& rootNode) {
    if (std::ranges::find(updateQueue, &rootNode) == updateQueue.end()) updateQueue.push_back(&rootNode);
}

void RedDotManager::UpdateAll() {
    for (auto& [name, node] : Instance()->nodeDic) node->Refresh();
}

void RedDotManager::SetChildNode(std::string_view parentNodeName, std::string_view childNodeName,
                                 std::function<bool()> condition) {
    RedDotNode* parent = GetNode(parentNodeName);
    if (!parent) return Log::Error("父节点名不存在：{0} (RedDotSetting.asset)", parentNodeName);
    auto& node = Instance()->nodeDic[std::string(childNodeName)];
    if (!node) node = std::make_unique<RedDotNode>(std::string(childNodeName), "");
    node->customCondition = std::move(condition);
    parent->AddChildren(*node);
}

void RedDotManager::LateUpdate() {
    checkTime += World::Time().unscaledDelta;
    if (checkTime >= checkInterval) {
        checkTime = 0;
        if (!updateQueue.empty()) looksPerFrame++;
    }
    for (int i = 0; i < looksPerFrame && !updateQueue.empty() && SceneName::IsLobby(); i++) {
        RedDotNode* root = updateQueue.front();
        updateQueue.pop_front();
        root->UpdateActive();
    }
    if (updateQueue.empty() || !SceneName::IsLobby()) looksPerFrame = 0;

    if (++animationCurrentFrame < animationFrame) return;
    animationCurrentFrame = 0;
    for (auto& mark : animatorList) {
        if (mark) mark->Beat();
    }
}

void RedDotManager::AddAnimator(RedDot& mark) { animatorList.push_back(&mark); }
void RedDotManager::RemoveAnimator(RedDot& mark) {
    std::erase_if(animatorList, [&](auto& shown) { return shown.Get() == &mark; });
}

}  // namespace vobrk
