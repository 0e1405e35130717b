#pragma once
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Listeners.h"
#include "game/core/SingletonManager.h"

namespace vobrk {

class Json;

class RedDot;

// A mark in the tree: on while its own condition holds, or a mark below it is on.
class RedDotNode : public Object {
public:
    static constexpr int MostLevels = 9;

    RedDotNode(std::string name, std::string condition)
        : name(std::move(name)), condition(std::move(condition)) {}

    const std::string name;
    const std::string condition;            // a RedDotCondition; empty: none of its own
    std::function<bool()> customCondition;  // in place of that
    Listeners onStatusChanged;              // bool: whether it is on; raised after each check

    bool active() const { return isActive; }
    RedDotNode* parent() const { return above; }
    const std::vector<RedDotNode*>& Children() const { return children; }
    bool AddChildren(RedDotNode& child);  // moves it here; false if that isn't possible

    void MarkSeen();      // keeps it off until the next login
    void Refresh();       // checks its whole tree soon
    bool UpdateActive();  // checks it and all below it at once

private:
    int Level() const { return above ? above->Level() + 1 : 1; }
    int Depth() const;

    bool isActive = false;
    RedDotNode* above = nullptr;
    std::vector<RedDotNode*> children;
};

// A condition that marks use by its name. It takes one line beside the code that it asks:
//     static const RedDotCondition mail{"Mail", [] { return HasUnreadMail(); }};
struct RedDotCondition {
    RedDotCondition(std::string_view name, std::function<bool()> isOn);
    static const std::function<bool()>* Find(std::string_view name);
};

// The red marks on buttons, in trees that "^^RedDotSetting.asset" defines. Code that changes what a mark
// stands for calls UpdateNode. In the town the mark's whole tree is then checked, at first one tree per
// frame, and more if many trees wait.
class RedDotManager : public Component, public ISingleton {
public:
    RedDotManager();
    ~RedDotManager() override;

    static RedDotManager* Instance() { return SingletonManager::GetInstance<RedDotManager>(true); }

    static RedDotNode* GetNode(std::string_view nodeName);  // or none
    static void UpdateNode(std::string_view nodeName);
    static void UpdateAll();
    // Adds a mark that the layout of the tree can't know. Without a condition it is on while one below it is
    // on.
    static void SetChildNode(std::string_view parentNodeName, std::string_view childNodeName,
                             std::function<bool()> condition);

    void UpdateNode(RedDotNode& rootNode);

    // The marks that are shown now. They all beat at the same time.
    void AddAnimator(RedDot& mark);
    void RemoveAnimator(RedDot& mark);

    void Init() override;

private:
    void LateUpdate() override;
    void InitTree(const Json& node, RedDotNode* parent);

    static constexpr double checkInterval = 0.3;
    static constexpr int animationFrame = 160;

    std::map<std::string, std::unique_ptr<RedDotNode>, std::less<>> nodeDic;
    std::deque<RedDotNode*> updateQueue;
    std::vector<Ref<RedDot>> animatorList;
    double checkTime = 0;
    int looksPerFrame = 0;  // grows as long as the queue doesn't get empty
    int animationCurrentFrame = 0;
};

}  // namespace vobrk
