/*
 * Pins down how the event dispatcher treats its list of listeners: order, duplicates, changes in
 * the middle of a raise, failing or dead listeners, and payloads of the wrong type. The fixture
 * owns a dispatcher of its own, so tests share no listeners. Most checks let listeners append a
 * letter to a string and compare the whole sequence after a raise.
 */
#include "game/core/EventDispatcher.h"

#include <gtest/gtest.h>

#include "game/core/EventName.h"

using namespace vobrk;

namespace {

struct Adder : Object {
    using Object::Die;
    int sum = 0;
    void Add(int amount) { sum += amount; }
};

class EventDispatcherTest : public ::testing::Test {
protected:
    EventDispatcher bus;
    std::string heard;

    // The listener notes its mark before running the extra action, so the mark appears even if the
    // action removes that very listener.
    Delegate Hear(char mark, std::function<void()> then = {}) {
        return Listener<>([this, mark, then] {
            heard += mark;
            if (then) then();
        });
    }
    std::string Raise() {
        heard.clear();
        bus.Dispatcher("event");
        return heard;
    }
};

TEST_F(EventDispatcherTest, CallsInOrderOfRegistrationAndRemovesEqualListenersOneByOne) {
    Adder hearer;
    bus.Dispatcher("event", 1);
    bus.AddListener("event", On(&hearer, &Adder::Add));
    bus.AddListener("event", On(&hearer, &Adder::Add));
    bus.Dispatcher("event", 1);
    EXPECT_EQ(hearer.sum, 2);
    // A newly built delegate equals the registered one if object and method match. One of the two
    // entries goes, so the sum grows by 10 once, from 2 to 12.
    bus.RemoveListener("event", On(&hearer, &Adder::Add));
    bus.Dispatcher("event", 10);
    EXPECT_EQ(hearer.sum, 12);
    bus.Dispatcher("event_3", 10);
    bus.RemoveListener("event", On(&hearer, &Adder::Add));
    bus.Dispatcher("event", 10);
    EXPECT_EQ(hearer.sum, 12);
}

TEST_F(EventDispatcherTest, AListChangedDuringARaiseHidesNobody) {
    // Declared before they are filled, because the lambdas capture them by reference and read them
    // when the event is raised.
    Delegate a, b, c, late;
    late = Hear('+');
    a = Hear('a', [&] { bus.RemoveListener("event", a); });
    b = Hear('b', [&] { bus.AddListener("event", late); });
    c = Hear('c');
    for (auto& one : {a, b, c}) bus.AddListener("event", one);
    // Removing a during its own call must not make the raise skip b, and a listener added on the
    // way is still reached in the same raise.
    EXPECT_EQ(Raise(), "abc+");
    bus.RemoveListener("event", late);
    bus.RemoveListener("event", b);
    EXPECT_EQ(Raise(), "c");

    bus.AddListener("event", Hear('d', [&] { bus.ClearListener("event"); }));
    bus.AddListener("event", Hear('e'));
    // Clearing the list in the middle of a raise also silences those not yet reached, so e is not
    // heard.
    EXPECT_EQ(Raise(), "cd");
    EXPECT_EQ(Raise(), "");
}

TEST_F(EventDispatcherTest, ARemovalInANestedRaiseHidesNobodyInTheOuterOne) {
    bool nested = false;
    Delegate a = Hear('a'), b;
    b = Hear('b', [&] {
        // Sets the flag before raising again, so the inner call of b returns at once and the
        // recursion ends.
        if (std::exchange(nested, true)) return;
        bus.Dispatcher("event");
        bus.RemoveListener("event", a);
    });
    for (auto& one : {a, b, Hear('c')}) bus.AddListener("event", one);
    // The outer raise gives a and b, the inner one a, b and c, and the outer then goes on with c
    // although a has left the list.
    EXPECT_EQ(Raise(), "ababcc");
}

TEST_F(EventDispatcherTest, AFailingOrDeadListenerStopsNoOther) {
    Adder hearer, dead;
    bus.AddListener("event", Listener<int>([](int) { throw std::runtime_error("expected by this test"); }));
    bus.AddListener("event", On(&dead, &Adder::Add));
    bus.AddListener("event", On(&hearer, &Adder::Add));
    dead.Die();
    bus.Dispatcher("event", 5);
    EXPECT_EQ(hearer.sum, 5);
    EXPECT_EQ(dead.sum, 0);
}

TEST_F(EventDispatcherTest, TheWrongPayloadFailsAtTheRaiser) {
    std::string name;
    bus.AddListener("event", Listener<std::string>([&](const std::string& value) { name = value; }));
    bus.Dispatcher("event", "霜");
    EXPECT_EQ(name, "霜");
    bus.AddListener("event", Listener<int>([&](int) { name = "never"; }));
    // Listeners ahead of the mismatch have already been called when the error reaches the raiser.
    // An exception thrown inside a listener, by contrast, stays in the dispatcher.
    EXPECT_THROW(bus.Dispatcher("event", "still heard by the first"), std::invalid_argument);
    EXPECT_EQ(name, "still heard by the first");
    EXPECT_THROW(bus.Dispatcher("event", true), std::invalid_argument);
}

TEST_F(EventDispatcherTest, EventNamesCarryTheirGroup) {
    EXPECT_EQ(EventName::UserDataEvent::OnMoneyChange, "UserDataEventOnMoneyChange");
    EXPECT_EQ(EventName::RedImageEvent::AllStr[1], "RedImageEventNewHunter");
}

}  // namespace
