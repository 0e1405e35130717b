/*
 * Checks that a Delegate compares by target and method, and that a Listeners list survives changes
 * made by the listeners it is calling. Panel is the bound object of the first test, while the
 * others wrap lambdas with Listener. The texts and sums that the callbacks build up show which of
 * them ran and in what order.
 */
#include "engine/base/Delegate.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/base/Listeners.h"

using namespace vobrk;

namespace {

struct Panel : Object {
    using Object::Die;
    int money = 0;
    std::string name;
    void OnMoney(int amount) { money += amount; }
    void OnName(const std::string& value) { name = value; }
};

TEST(DelegateTest, IsEqualWhenBuiltAgainAndChecksItsSignature) {
    Panel panel, other;
    Delegate money = On(&panel, &Panel::OnMoney);
    EXPECT_EQ(money, On(&panel, &Panel::OnMoney));
    EXPECT_FALSE(money == On(&other, &Panel::OnMoney));
    EXPECT_FALSE(money == On(&panel, &Panel::OnName));

    money.Call(3);
    On(&panel, &Panel::OnName).Call(std::string("霜"));
    EXPECT_EQ(panel.money, 3);
    EXPECT_EQ(panel.name, "霜");
    // A bool is refused although C++ would convert it to int, so arguments are matched by exact
    // type.
    EXPECT_THROW(money.Call(true), std::invalid_argument);
    EXPECT_THROW(money.Call(), std::invalid_argument);

    panel.Die();
    EXPECT_FALSE(money.CanCall());
}

TEST(DelegateTest, ALambdaIsEqualToItsOwnCopiesOnly) {
    int sum = 0;
    auto add = [&sum](int a, int b) { sum += a * b; };
    Delegate one = Listener<int, int>(add), copy = one;
    EXPECT_EQ(one, copy);
    EXPECT_FALSE(one == (Listener<int, int>(add)));
    copy.Call(3, 4);
    EXPECT_EQ(sum, 12);
}

TEST(ListenersTest, MayChangeWhileTheyAreCalledAndFailAlone) {
    Listeners list;
    std::string seen;
    Delegate a, b, c;
    a = Listener<>([&] {
        seen += "a";
        list.Remove(a);
        list.Remove(c);
        list.Add(Listener<>([&] { seen += "new"; }));
        throw std::runtime_error("expected by a test");
    });
    b = Listener<>([&] { seen += "b"; });
    c = Listener<>([&] { seen += "c"; });
    for (auto& one : {a, b, c}) list.Add(one);
    // a removes itself and c, adds a listener and throws. b still runs, c is skipped, and the new
    // listener is called in the same round.
    list.Raise("test");
    EXPECT_EQ(seen, "abnew");
    list.Raise("test");
    EXPECT_EQ(seen, "abnewbnew");

    list.Clear();
    seen.clear();
    list.Add(Listener<>([&] { list.Add(b); }));
    list.RaiseToPresent("test");
    EXPECT_EQ(seen, "");

    list.Add(Listener<int>([](int) {}));
    // A wrong signature reaches the caller, unlike an exception thrown inside a listener.
    EXPECT_THROW(list.Raise("test", true), std::invalid_argument);
    list.Clear();
    EXPECT_TRUE(list.IsEmpty());
}

}  // namespace
