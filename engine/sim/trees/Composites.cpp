#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/sim/trees/Task.h"

// The tasks that every tree can use. Trees name them; code has no need to.
namespace vobrk {
namespace {

// Runs its children in order until one answers `End`.
template <TaskStatus End>
class InOrder : public Composite {
public:
    void OnStart() override { ReturnToChild(0); }
    bool CanExecute() override { return !hasEnded && index < static_cast<int>(children.size()); }
    int CurrentChildIndex() override { return index; }
    void OnChildExecuted(TaskStatus status) override {
        hasEnded = status == End;
        index++;
    }
    void ReturnToChild(int child) override {
        index = child;
        hasEnded = false;
    }

private:
    int index = 0;
    bool hasEnded = false;
};

class Sequence : public InOrder<TaskStatus::Failure> {};
class Selector : public InOrder<TaskStatus::Success> {};

// Runs all children at once. Fails with the first that fails, succeeds when all have.
class Parallel : public Composite {
public:
    bool CanRunParallelChildren() const override { return true; }
    TaskStatus OverrideStatus() override {
        auto answered = [](TaskStatus status) {
            return [status](auto& child) { return child->Status() == status; };
        };
        if (std::any_of(children.begin(), children.end(), answered(TaskStatus::Failure)))
            return TaskStatus::Failure;
        if (std::all_of(children.begin(), children.end(), answered(TaskStatus::Success)))
            return TaskStatus::Success;
        return TaskStatus::Running;
    }
};

class Inverter : public Decorator {
public:
    void OnStart() override { hasRun = false; }
    bool CanExecute() override { return !hasRun; }
    void OnChildExecuted(TaskStatus) override { hasRun = true; }
    TaskStatus Decorate(TaskStatus status) override {
        return status == TaskStatus::Success ? TaskStatus::Failure : TaskStatus::Success;
    }

private:
    bool hasRun = false;
};

const Kinds<Task>::Of<Sequence> sequence;
const Kinds<Task>::Of<Selector> selector;
const Kinds<Task>::Of<Parallel> parallel;
const Kinds<Task>::Of<Inverter> inverter;

}  // namespace
}  // namespace vobrk
