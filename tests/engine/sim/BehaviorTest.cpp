#include "engine/sim/trees/Behavior.h"

#include <gtest/gtest.h>

#include <cstring>
#include <functional>
#include <map>
#include <string>

#include "engine/base/Kinds.h"

using namespace vobrk;

namespace {

constexpr auto F = TaskStatus::Failure, S = TaskStatus::Success, R = TaskStatus::Running;

// Tasks named a, b, c… answer what the test says and write down what happens to them.
struct Board : Behavior {
    std::map<char, TaskStatus> answers;
    std::map<char, std::function<void()>> acts;
    std::string seen;

    std::string Tick() {
        seen.clear();
        BehaviorManager::Tick(this);
        return seen;
    }
};

template <class Base>
struct Scripted : Base {
    explicit Scripted(char name) : name(name) {}
    Board& TheBoard() { return static_cast<Board&>(*this->owner); }
    void Note(const char* what) { (TheBoard().seen += what) += name; }

    void OnAwake() override { Note("^"); }
    void OnStart() override { Note("+"); }
    TaskStatus OnUpdate() override {
        Note("");
        if (auto act = TheBoard().acts.find(name); act != TheBoard().acts.end()) act->second();
        return TheBoard().answers[name];
    }
    void OnConditionalAbort() override { Note("!"); }
    void OnEnd() override { Note("-"); }
    void OnBehaviorRestart() override { Note("~"); }
    void OnBehaviorComplete() override { Note("$"); }
    char name;
};

using Make = std::function<std::unique_ptr<Task>()>;

Make Do(char name) {
    return [=] { return std::make_unique<Scripted<Action>>(name); };
}
Make If(char name) {
    return [=] { return std::make_unique<Scripted<Conditional>>(name); };
}
Make Of(const char* type, std::vector<Make> children, AbortType abortType = AbortType::None) {
    return [=] {
        auto task = Kinds<Task>::Make(type);
        for (auto& make : children) task->AsParent()->children.push_back(make());
        if (auto* composite = dynamic_cast<Composite*>(task.get())) composite->abortType = abortType;
        return task;
    };
}

struct Tree : ExternalBehavior {
    explicit Tree(Make root) : root(std::move(root)) {}
    std::unique_ptr<Task> MakeTasks() const override { return root(); }
    Make root;
};

class BehaviorTest : public testing::Test {
protected:
    void Enable(Make root, std::map<char, TaskStatus> answers, bool restart = true) {
        board.answers = std::move(answers);
        board.RestartWhenComplete = restart;
        board.SetExternalBehavior(std::make_shared<Tree>(std::move(root)));
        board.EnableBehavior();
    }
    Board board;
};

}  // namespace

TEST_F(BehaviorTest, OnlyTicksAdvanceATreeAndEachRunningTaskGoesOnWhereItWas) {
    BehaviorManager::Tick(nullptr);
    EXPECT_EQ(board.Tick(), "");  // not enabled
    board.EnableBehavior();       // nothing to run
    EXPECT_EQ(board.Tick(), "");

    Enable(Of("Sequence", {Do('a'), Do('b'), Do('c')}), {{'a', S}, {'b', R}, {'c', S}});
    EXPECT_EQ(board.seen, "^a^b^c");
    EXPECT_EQ(board.Tick(), "+aa-a+bb");
    EXPECT_EQ(board.Tick(), "b");
    board.answers['b'] = S;
    EXPECT_EQ(board.Tick(), "b-b+cc-c~a~b~c");
    board.answers['b'] = F;
    EXPECT_EQ(board.Tick(), "+aa-a+bb-b~a~b~c");

    board.answers['a'] = R;
    board.Tick();
    board.seen.clear();
    board.DisableBehavior();
    EXPECT_EQ(board.seen, "-a$a$b$c");
    EXPECT_EQ(board.Tick(), "");
}

TEST_F(BehaviorTest, BuiltInTasksAnswerFromTheirChildren) {
    struct {
        const char* type;
        TaskStatus a, b;
        std::string seen;
        char then;  // which task of the Selector around it runs behind a failure
    } cases[] = {
        {"Sequence", S, S, "ab", 0},   {"Sequence", F, S, "a", 'z'},  {"Selector", F, S, "ab", 0},
        {"Selector", S, F, "a", 0},    {"Selector", F, F, "ab", 'z'}, {"Parallel", S, S, "ab", 0},
        {"Parallel", F, S, "ab", 'z'}, {"Parallel", R, F, "ab", 'z'}, {"Parallel", S, R, "ab", 0},
    };
    for (auto& one : cases) {
        Enable(Of("Selector", {Of(one.type, {Do('a'), Do('b')}), Do('z')}),
               {{'a', one.a}, {'b', one.b}, {'z', S}});
        std::string updates;
        for (char c : board.Tick()) {
            static char before = 0;
            if (std::isalpha(c) && !std::strchr("+-~", before)) updates += c;
            before = c;
        }
        EXPECT_EQ(updates, one.then ? one.seen + one.then : one.seen) << one.type;
    }
    Enable(Of("Selector", {Of("Inverter", {Do('a')}), Do('b')}), {{'a', S}, {'b', R}});
    EXPECT_EQ(board.Tick(), "+aa-a+bb");
}

TEST_F(BehaviorTest, AFinishedTreeEndsUnlessItRestarts) {
    Enable(Do('a'), {{'a', S}}, false);
    EXPECT_EQ(board.Tick(), "+aa-a$a");
    EXPECT_EQ(board.Tick(), "");
    board.EnableBehavior();
    EXPECT_EQ(board.seen, "^a");
}

TEST_F(BehaviorTest, AParentWithoutANewChildWaitsForTheNextPass) {
    // Picks as the test says, like a dialogue that waits for an answer.
    struct Picker : Scripted<Composite> {
        using Scripted::Scripted;
        int CurrentChildIndex() override {
            Note("?");
            return pick;
        }
        int pick = -1;
    };
    Picker* picker = nullptr;
    Enable(
        [&] {
            auto task = std::make_unique<Picker>('p');
            picker = task.get();
            task->children.push_back(Do('a')());
            return task;
        },
        {{'a', S}});
    EXPECT_EQ(board.Tick(), "+p?p");
    EXPECT_EQ(board.Tick(), "?p");
    picker->pick = 0;
    EXPECT_EQ(board.Tick(), "?p+aa-a?p");  // the same child again: in the next pass
    board.answers['a'] = R;
    EXPECT_EQ(board.Tick(), "?p+aa");
    EXPECT_EQ(board.Tick(), "a");  // not asked while its child runs
    picker->pick = 5;
    board.answers['a'] = S;
    EXPECT_EQ(board.Tick(), "a-a?p-p~p~a");  // no such child: logged, and the task fails
}

TEST_F(BehaviorTest, ConditionsAreAskedAgainAsTheirCompositeSays) {
    // An enemy in sight and near is attacked, in sight it is followed, else the task idles.
    auto tree = Of("Selector", {Of("Sequence", {If('s'), If('n'), Do('a')}, AbortType::LowerPriority),
                                Of("Sequence", {If('t'), Do('f')}, AbortType::Self), Do('i')});
    Enable(tree, {{'s', F}, {'n', F}, {'t', F}, {'a', R}, {'f', R}, {'i', R}});
    EXPECT_EQ(board.Tick(), "+ss-s+tt-t+ii");
    EXPECT_EQ(board.Tick(), "si");
    board.answers['s'] = board.answers['t'] = S;
    EXPECT_EQ(board.Tick(), "s!i-i+nn-n+tt-t+ff")
        << "the answer counts; the condition is not run a second time";
    EXPECT_EQ(board.Tick(), "sntf");
    board.answers['n'] = S;
    EXPECT_EQ(board.Tick(), "sn!f-f+aa");
    board.answers['s'] = F;
    EXPECT_EQ(board.Tick(), "a") << "this sequence does not watch itself";
    board.answers['a'] = F;
    board.answers['n'] = F;
    EXPECT_EQ(board.Tick(), "a-a+tt-t+ff");
    EXPECT_EQ(board.Tick(), "stf") << "without an enemy in sight nobody asks how near it is";
    board.answers['n'] = S;
    EXPECT_EQ(board.Tick(), "stf");
    board.answers['s'] = S;
    board.answers['t'] = F;
    EXPECT_EQ(board.Tick(), "s!f-f+nn-n+aa-a+tt-t+ii");
}

TEST_F(BehaviorTest, AnAbortReachesDeepTasksAndInvertedConditions) {
    auto guarded =
        Of("Sequence", {Of("Inverter", {If('h')}), Of("Selector", {Of("Sequence", {Do('a'), Do('b')})})},
           AbortType::Both);
    Enable(Of("Selector", {guarded, Do('z')}), {{'h', F}, {'a', S}, {'b', R}, {'z', R}});
    EXPECT_EQ(board.Tick(), "+hh-h+aa-a+bb");
    EXPECT_EQ(board.Tick(), "hb");
    board.answers['h'] = S;
    EXPECT_EQ(board.Tick(), "h!b-b+zz");
    board.answers['h'] = F;
    EXPECT_EQ(board.Tick(), "h!z-z+aa-a+bb");
}

TEST_F(BehaviorTest, ATaskMayStopOrReplaceItsTreeWhileItRuns) {
    Enable(Of("Sequence", {Do('a'), Do('b')}), {{'a', S}, {'b', S}, {'c', R}});
    board.acts['a'] = [&] {
        board.SetExternalBehavior(std::make_shared<Tree>(Do('c')));
        board.EnableBehavior();
    };
    EXPECT_EQ(board.Tick(), "+aa-a$a$b^c");
    EXPECT_EQ(board.Tick(), "+cc");
}

TEST_F(BehaviorTest, ATaskThatThrowsFailsAndThePausedTreeGoesOnLater) {
    Enable(Of("Selector", {Do('a'), Do('b')}), {{'a', S}, {'b', R}});
    board.acts['a'] = [] { throw std::runtime_error("expected by a test"); };
    EXPECT_EQ(board.Tick(), "+aa-a+bb");

    board.PauseWhenDisabled = true;
    board.DisableBehavior();
    EXPECT_EQ(board.Tick(), "");
    board.EnableBehavior();
    EXPECT_EQ(board.Tick(), "b");
}
