#include "engine/ui/Hand.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/Stepper.h"
#include "engine/view/Input.h"
#include "tests/engine/ui/WidgetFixture.h"

using namespace vobrk;

namespace {

class ListsTest : public WidgetFixture {
protected:
    // Rows 50 high that tell their numbers.
    RecyclingList* MakeList() {
        auto* list = Make<RecyclingList>("list", 0, 0, 400, 500);
        Make<Box>("Item", 0, 0, 400, 50, list->Content()->Owner());
        return list;
    }
    static Widget* Numbered(RecyclingList& rows, int index) {
        Widget* row = rows.NewItem("Item");
        row->text = std::to_string(index);
        return row;
    }
    // How far below the list's upper edge an item begins; far away for one that isn't shown.
    float PlaceOf(RecyclingList& list, int index) {
        Widget* item = list.ShownItem(index);
        if (!item) return -9999;
        const Vector2 place = item->anchoredPosition + list.Content()->anchoredPosition;
        const Rect box = item->Box();
        return list.horizontal ? place.x + box.x : -(place.y + box.y + box.height);
    }
    Hand hand;
};

TEST_F(ListsTest, LongListsMakeOnlyRowsInView) {
    auto* list = Make<RecyclingList>("list", 0, 0, 400, 500);
    auto* item = Make<Box>("Item", 0, 0, 400, 50, list->Content()->Owner());
    int made = 0;
    auto make = [&](RecyclingList& rows, int index) {
        Widget* row = rows.NewItem("Item");
        row->text = std::to_string(index);
        made++;
        return row;
    };
    for (int none : {0, -3}) list->SetItemCount(none, make);
    hand.Wait(0.1);
    EXPECT_FALSE(item->Owner()->IsActive());
    list->SetItemCount(10000, make);
    hand.Wait(0.1);
    EXPECT_EQ(list->ShownItem(9)->text, "9");
    EXPECT_EQ(list->ShownItem(20), nullptr);
    int objects = list->Content()->Owner()->ChildCount();
    list->GoTo(5000);
    hand.Wait(0.1);
    EXPECT_EQ(list->ShownItem(5005)->text, "5005");
    EXPECT_LE(list->Content()->Owner()->ChildCount(), objects + 1);
    EXPECT_LT(made, 40);

    float before = list->Content()->anchoredPosition.y;
    hand.Drag({200, 400}, {200, 500});
    EXPECT_GT(list->Content()->anchoredPosition.y, before + 80);  // and it glides on

    list->SetItemCount(0, make);
    hand.Wait(0.1);
    list->SetItemCount(100, make);
    hand.Wait(0.1);
    EXPECT_EQ(list->Content()->Size().y, 100 * 50);
}

TEST_F(ListsTest, AListGlidesOnlyWhenItIsFlung) {
    auto* list = Make<ScrollRect>("list", 0, 0, 400, 500);
    list->Content()->sizeDelta.y = 20000;
    float& place = list->Content()->anchoredPosition.y;
    auto glides = [&] {
        float before = place;
        hand.Wait(0.1);
        return place != before;
    };
    hand.Drag({200, 300}, {200, 400});
    EXPECT_TRUE(glides());
    World::Frame(5, 0.1);
    Ui::Arrange(Widget::DesignSize);
    EXPECT_LT(place, 600);  // a long frame carries it no farther than many short ones
    hand.Drag({200, 300}, {200, 400});
    Input::OnTouch(1, TouchPhase::Began, {200, 400});  // caught
    hand.Wait(0.05);
    EXPECT_FALSE(glides());
    Input::OnTouch(1, TouchPhase::Moved, {200, 500});
    hand.Wait(0.3);  // and rests
    Input::OnTouch(1, TouchPhase::Ended, {200, 500});
    hand.Wait(0.05);
    EXPECT_FALSE(glides());
}

TEST_F(ListsTest, ItemsOfAnySizeLieBesideEachOtherAndOneThatFailsLeavesAGap) {
    auto* list = Make<RecyclingList>("list", 0, 0, 400, 500);
    auto* button = Make<Button>("button", 500, 0, 100, 50);
    button->arrange = [] { throw std::runtime_error("arrange"); };
    Make<Box>("Item", 0, 0, 100, 50, list->Content()->Owner());
    int asked = 0;
    list->columns = 2;
    list->SetItemCount(9, [&](RecyclingList& rows, int index) {
        Widget* item = rows.NewItem("Item");
        if (index == 1) asked++;
        if (index == 1) throw std::runtime_error("item");
        item->sizeDelta = {100.0f + 20 * index, index % 2 ? 90.0f : 50.0f};
        return item;
    });
    hand.Wait(0.2);
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(list->ShownItem(1), nullptr);
    std::vector<Rect> places;
    for (int i = 0; i < 9; i++) {
        Widget* item = list->ShownItem(i);
        if (!item) continue;
        Rect box = item->Box();
        places.push_back(
            {item->anchoredPosition.x + box.x, item->anchoredPosition.y + box.y, box.width, box.height});
    }
    ASSERT_EQ(places.size(), 8);
    for (Rect& a : places) {
        for (Rect& b : places) {
            EXPECT_TRUE(&a == &b || a.x >= b.x + b.width || b.x >= a.x + a.width || a.y >= b.y + b.height ||
                        b.y >= a.y + a.height);
        }
    }
    EXPECT_TRUE(Ui::CenterOf(*button));  // what fails holds up nothing else
}

TEST_F(ListsTest, GoesToAnItemThatNobodyHasMeasured) {
    auto* list = MakeList();
    auto show = [](RecyclingList& rows, int index) {
        Widget* row = Numbered(rows, index);
        row->sizeDelta.y = index % 3 ? 50 : 130;
        return row;
    };
    for (int goal : {200, 7, 120}) {
        list->SetItemCount(300, show);
        list->GoTo(goal);
        hand.Wait(0.01);
        EXPECT_EQ(PlaceOf(*list, goal), 0) << goal;
    }
    list->GoTo(299);  // the last one ends with the list
    hand.Wait(0.01);
    EXPECT_EQ(PlaceOf(*list, 299), 450);

    // What lies above is measured as it comes into view, and moves nothing that is seen.
    list->GoTo(200);
    hand.Wait(0.01);
    for (int i = 0; i < 20; i++) {
        const float before = PlaceOf(*list, 200);
        list->Content()->anchoredPosition.y -= 20;
        hand.Wait(0.01);
        EXPECT_EQ(PlaceOf(*list, 200), before + 20) << i;
    }
}

TEST_F(ListsTest, StaysWhereItIsWhenItIsFilledAgain) {
    auto* list = MakeList();
    list->SetItemCount(100, Numbered);
    list->GoTo(40);
    hand.Wait(0.1);
    list->Content()->anchoredPosition.y += 20;
    hand.Wait(0.1);
    Widget* row = list->ShownItem(45);
    list->SetItemCount(99, Numbered);
    hand.Wait(0.1);
    EXPECT_EQ(PlaceOf(*list, 40), -20);
    EXPECT_EQ(list->ShownItem(45), row);  // a finger may lie on it
    list->SetItemCount(12, Numbered);
    hand.Wait(0.1);
    EXPECT_EQ(PlaceOf(*list, 11), 450);
    list->SetItemCount(100, Numbered, true);
    hand.Wait(0.1);
    EXPECT_EQ(PlaceOf(*list, 0), 0);
}

TEST_F(ListsTest, CanLieOnItsSide) {
    auto* list = Make<RecyclingList>("list", 0, 0, 500, 130);
    Make<Box>("Item", 0, 0, 100, 60, list->Content()->Owner());
    list->horizontal = true;
    list->vertical = false;
    list->columns = 2;
    list->spacing = {20, 10};
    list->SetItemCount(1000, Numbered);
    hand.Wait(0.1);
    EXPECT_EQ(list->Content()->Size().x, 500 * 120 - 20);
    EXPECT_EQ(list->ShownItem(3)->anchoredPosition, (Vector2{170, -100}));
    EXPECT_EQ(list->ShownItem(20), nullptr);
    hand.Drag({400, 600}, {200, 600});
    EXPECT_LT(PlaceOf(*list, 4), 60);
    list->GoTo(501);
    hand.Wait(0.1);
    EXPECT_EQ(PlaceOf(*list, 500), 0);
    EXPECT_EQ(PlaceOf(*list, 501), 0);
}

TEST_F(ListsTest, TellsThatItsLayoutHasNoSuchItem) {
    std::string errors;
    const int hook = Log::AddHook([&](Log::Level, const std::string& line) { errors += line + "\n"; });
    MakeList()->SetItemCount(10, [](RecyclingList& rows, int) { return rows.NewItem("Itme"); });
    auto* bare = Make<RecyclingList>("bare", 400, 0, 400, 500);  // nobody has laid it out
    bare->SetItemCount(10, [](RecyclingList& rows, int) { return rows.NewItem("Good"); });
    hand.Wait(0.1);
    Log::RemoveHook(hook);
    EXPECT_EQ(errors, "the layout of list has no Itme\n");
}

TEST_F(ListsTest, AFingerThatMovesAListPressesNothingInIt) {
    struct Buy : Elements {
        Stepper count{*this, "minusBtn", "countText", "plusBtn"};
    } buy;
    auto* list = Make<ScrollRect>("list", 0, 0, 400, 500);
    list->Content()->sizeDelta = {400, 5000};
    SceneObject* content = list->Content()->Owner();
    Make<Button>("minusBtn", 0, 300, 50, 50, content);
    Make<Label>("countText", 60, 300, 50, 50, content);
    auto* plus = Make<Button>("plusBtn", 120, 0, 100, 5000, content);  // never left
    plus->sinks = true;
    std::string heard;
    plus->onDown.Add(Listener<PointerEvent>([&](PointerEvent) { heard += "down "; }));
    plus->onExit.Add(Listener<PointerEvent>([&](PointerEvent) { heard += "exit "; }));
    plus->onUp.Add(Listener<PointerEvent>([&](PointerEvent) { heard += "up "; }));
    buy.BindElements(content);

    Input::OnTouch(1, TouchPhase::Began, {170, 300});
    hand.Wait(0.05);
    Input::OnTouch(1, TouchPhase::Moved, {170, 400});
    hand.Wait(2);
    EXPECT_EQ(heard, "down exit ");
    Input::OnTouch(1, TouchPhase::Ended, {170, 400});
    hand.Wait(0.1);
    EXPECT_EQ(heard, "down exit up ");
    EXPECT_EQ(buy.count.Value(), 0);
}

// Rows that scroll sideways in a list that scrolls down, as shelves in a shop.
TEST_F(ListsTest, TheWayOfAFingerDecidesWhichOfTwoListsItMoves) {
    auto* page = Make<ScrollRect>("page", 0, 0, 600, 500);
    page->Content()->sizeDelta.y = 2000;
    auto* shelf = Make<ScrollRect>("shelf", 0, 0, 600, 200, page->Content()->Owner());
    shelf->horizontal = true;
    shelf->vertical = false;
    shelf->Content()->sizeDelta.x = 2000;
    auto* goods = Make<ScrollRect>("goods", 0, 300, 600, 100, page->Content()->Owner());  // all in view
    struct Case {
        Vector2 from, to;
        bool movesPage, movesShelf;
    } cases[] = {
        {{300, 600}, {310, 700}, true, false},
        {{300, 600}, {200, 590}, false, true},
        {{300, 350}, {300, 450}, true, false},
    };
    for (const Case& one : cases) {
        for (ScrollRect* list : {page, shelf}) list->SetNormalizedPosition({0, 1});
        hand.Drag(one.from, one.to);
        EXPECT_EQ(page->Content()->anchoredPosition.y > 50, one.movesPage) << one.from.y;
        EXPECT_EQ(shelf->Content()->anchoredPosition.x < -50, one.movesShelf) << one.from.y;
        hand.Wait(3);
    }
    EXPECT_EQ(goods->Content()->anchoredPosition.y, 0);

    page->SetNormalizedPosition({0, 1});
    hand.Wait(0.1);
    Input::OnMouseMove({300, 600});
    Input::OnWheel({0, -2});
    hand.Wait(0.1);
    EXPECT_EQ(page->Content()->anchoredPosition.y, 60);
}

}  // namespace
