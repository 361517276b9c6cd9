#include "engine/ui/controls/RecyclingList.h"

#include "engine/tween/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/text/Text.h"
#include "tests/engine/ui/TestScreen.h"

namespace engine {
namespace {

struct RecyclingListTest : testing::Test, ListSource {
    TestScreen screen;
    int entries = 10000, created = 0;
    RecyclingList* list;
    ListCell *plain, *tall;
    std::vector<std::string> notices;

    RecyclingListTest() {
        ScrollRect& scroll = screen.Add<UIImage>("list", {0, 0, 300, 200}).sceneObject().AddComponent<ScrollRect>();
        scroll.sceneObject().AddComponent<RectMask>();
        scroll.content = &screen.Add<UIImage>("content", {0, 0, 300, 100}, &scroll.transform()).rectTransform();
        plain = &Template("plain");
        tall = &Template("tall");
        list = &scroll.sceneObject().AddComponent<RecyclingList>();
        list->SetSource(this);
        list->spacing = 5;
        list->cellViewVisibilityChanged.Add([this](ListCell& cell) {
            notices.push_back(fmt::format("{}{}", cell.active ? "+" : "-", cell.dataIndex));
            if (cell.active && list->scrollDirection == 0) {
                EXPECT_FLOAT_EQ(cell.rectTransform().anchoredPosition().y,
                                -list->GetScrollPositionForDataIndex(cell.dataIndex))
                    << "a cell is announced at its final place";
            }
        });
    }
    ListCell& Template(const char* name) {
        ListCell& cell = screen.Add<ListCell>(name, {0, 0, 300, 45});
        cell.rectTransform().SetPivot({0.5f, 1});
        cell.sceneObject().AddComponent<Text>();
        cell.sceneObject().SetActive(false);
        return cell;
    }
    int broken = -1;                          // the entry whose cell can't be filled
    std::function<void(int entry)> onMaking;  // called whenever a cell is filled, and may do anything
    int GetNumberOfCells(RecyclingList&) override { return entries; }
    float GetCellViewSize(RecyclingList&, int index) override { return index % 10 == 9 ? 95 : 45; }
    ListCell* GetCellView(RecyclingList& from, int index, int) override {
        if (index == broken) throw BadArgument("this entry has no template");
        if (onMaking) onMaking(index);
        const size_t before = from.scrollRect().content->children().size();
        ListCell* cell = from.GetCellView(index % 10 == 9 ? *tall : *plain);
        created += int(from.scrollRect().content->children().size() - before);
        cell->GetComponent<Text>()->SetText(std::to_string(index));
        return cell;
    }
    std::vector<int> Shown() const {
        std::vector<int> indices;
        for (ListCell* cell : list->activeCellViews()) indices.push_back(cell->dataIndex);
        return indices;
    }
};
using testing::ElementsAre;

TEST_F(RecyclingListTest, OnlyVisibleCellsExist) {
    list->ReloadData();
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3));
    EXPECT_THAT(notices, ElementsAre("+0", "+1", "+2", "+3"));
    notices.clear();
    list->SetScrollPosition(60);
    EXPECT_THAT(Shown(), ElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(notices, ElementsAre("-0", "+4", "+5")) << "the cell that left was reused at once";
    for (float position = 0; position < 100000; position += 37) list->SetScrollPosition(position);
    EXPECT_LE(created, 8) << "cells are reused";
    screen.Frame();
    EXPECT_EQ(list->GetCellViewAtDataIndex(0), nullptr);
    const int first = Shown().front();
    EXPECT_EQ(list->GetCellViewAtDataIndex(first)->GetComponent<Text>()->text(), std::to_string(first));
    EXPECT_EQ(list->GetCellViewIndexAtPosition(list->scrollPosition() + 0.1f), first);

    list->ReloadData(1);
    EXPECT_EQ(Shown().back(), 9999);
    EXPECT_NEAR(list->scrollRect().normalizedPosition().y, 0, 1e-4f);
    entries = 0;
    list->ReloadData();
    EXPECT_THAT(Shown(), ElementsAre());
    EXPECT_EQ(list->focusIndex(), -1);
    screen.Frame();
    entries = 5;
    list->ReloadData();
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3));
    list->SetSource(nullptr);
    EXPECT_THAT(Shown(), ElementsAre()) << "without a source, the list is empty";
}

TEST_F(RecyclingListTest, ListReportsScrollingFocusAndRefreshes) {
    std::vector<std::string> heard;
    list->scrollerScrolled.Add([&](Vec2 normalized, float position) {
        heard.push_back(fmt::format("scrolled {:.2f} {:.0f}", normalized.y, position));
    });
    list->scrollerScrollingChanged.Add([&](bool moves) { heard.push_back(moves ? "moves" : "rests"); });
    list->allCellViewsRefreshed.Add([&] { heard.push_back("refreshed"); });
    list->allCellViewsScrolled.Add([&] { heard.push_back("all scrolled"); });
    list->focusChanged.Add([&](int now, int before) { heard.push_back(fmt::format("focus {} {}", before, now)); });
    entries = 9;  // The content is 9 x 50 - 5 + 20 units long, of which the view shows 200.
    list->paddingAfter = 20;
    list->ReloadData();
    EXPECT_THAT(heard, ElementsAre("focus -1 2", "refreshed"));
    heard.clear();
    screen.world.Frame(0.02f);
    list->RefreshActiveCellViews();
    EXPECT_THAT(heard, ElementsAre("refreshed"));
    heard.clear();
    list->SetScrollPosition(1000);
    EXPECT_THAT(heard, ElementsAre("focus 2 7", "scrolled 0.00 265", "all scrolled"));
    EXPECT_EQ(list->scrollRect().normalizedPosition().y, 0) << "exactly 0, for callers that wait for the end";
    heard.clear();
    list->scrollRect().SetVelocity({0, -100});
    for (int i = 0; i < 3; ++i) screen.world.Frame(0.02f);
    list->scrollRect().StopMovement();
    screen.world.Frame(0.02f);
    EXPECT_EQ(heard.front(), "scrolled 0.01 263");
    EXPECT_EQ(heard.back(), "rests");
    EXPECT_EQ(std::count(heard.begin(), heard.end(), "moves"), 1);

    // An entry that fails doesn't affect the others, and appears once it works.
    broken = 1;
    EXPECT_THROW(list->ReloadData(), BadArgument);
    EXPECT_THAT(Shown(), ElementsAre(0, 2, 3));
    broken = -1;
    list->ReloadData();
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3));
}

TEST_F(RecyclingListTest, VisibleCellsFollowTheSizeOfTheView) {
    RectTransform& view = RectTransform::Of(list->sceneObject());
    view.SetSizeDelta({300, 60});  // A layout or the window may change the size later.
    list->ReloadData();
    EXPECT_THAT(Shown(), ElementsAre(0, 1));
    view.SetSizeDelta({300, 200});
    screen.world.Frame(0.02f);
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3));
    view.SetSizeDelta({300, 60});
    screen.world.Frame(0.02f);
    EXPECT_THAT(Shown(), ElementsAre(0, 1));
}

TEST_F(RecyclingListTest, ListMayBeReloadedWhileACellIsFilled) {
    const auto reloadAt = [this](int entry, int count) {
        onMaking = [=, this](int made) {
            if (made != entry || entries == count) return;
            entries = count;
            list->ReloadData(1);
        };
    };
    reloadAt(2, 2);
    list->ReloadData();
    EXPECT_THAT(Shown(), ElementsAre(0, 1));
    EXPECT_THAT(notices, ElementsAre("+0", "+1")) << "cells that were dropped before they were shown aren't announced";

    // Now a cell reloads the list while it scrolls. Listeners know of the visible cells, so they must be notified that
    // these disappear.
    onMaking = nullptr;
    entries = 100;
    list->ReloadData();
    notices.clear();
    int refreshed = 0;
    list->allCellViewsRefreshed.Add([&] { ++refreshed; });
    reloadAt(5, 3);
    list->SetScrollPosition(100);
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2));
    EXPECT_THAT(notices, ElementsAre("-0", "-1", "-2", "-3", "+0", "+1", "+2"));
    EXPECT_EQ(refreshed, 1);
    for (ListCell* cell : list->activeCellViews()) EXPECT_TRUE(cell->sceneObject().activeSelf());

    // A callback that reloads the list for every cell must not cause an infinite loop.
    onMaking = [this](int) { list->ReloadData(); };
    list->ReloadData();
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2));
}

TEST_F(RecyclingListTest, HorizontalListScrollsAndPlaysTransitions) {
    list->scrollDirection = 1;
    list->scrollRect().vertical = false;
    list->ReloadData();
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3, 4, 5));
    EXPECT_FLOAT_EQ(list->activeCellViews()[2]->rectTransform().anchoredPosition().x, 100 + 45 * 0.5f);
    list->AutoMove(100);
    for (int i = 0; i < 10; ++i) screen.world.Frame(0.1f);
    EXPECT_NEAR(list->scrollPosition(), 100, 0.1f) << "AutoMove follows the list's direction";
    EXPECT_NEAR(list->scrollRect().content->anchoredPosition().x, -100, 0.1f);
    list->AutoMove(100, 0, false, false);
    for (int i = 0; i < 12; ++i) screen.world.Frame(0.1f);
    EXPECT_EQ(list->scrollPosition(), 0);
    list->transitionTime = 0.1f;
    list->transitionStagger = 0.1f;
    list->PlayTransitions();
    auto alpha = [&](size_t cell) {
        const auto* group = list->activeCellViews()[cell]->GetComponent<CanvasGroup>();
        return group ? group->alpha() : 1;
    };
    for (int i = 0; i < 8; ++i) Tweens::Advance(0.02f, 0.02f);
    EXPECT_EQ(alpha(0), 1);
    EXPECT_GT(alpha(1), 0.2f);
    EXPECT_LT(alpha(1), 1);
    EXPECT_EQ(alpha(3), 0) << "cells appear one after the other";

    // After scrolling and replaying in the middle of a transition, every cell still ends at its entry's place.
    list->SetScrollPosition(150);
    list->PlayTransitions();
    Tweens::Advance(0.1f, 0.1f);
    list->SetScrollPosition(300);
    for (int i = 0; i < 50; ++i) Tweens::Advance(0.02f, 0.02f);
    for (size_t i = 0; i < list->activeCellViews().size(); ++i) {
        const ListCell& cell = *list->activeCellViews()[i];
        EXPECT_FLOAT_EQ(cell.rectTransform().offsetMin().x, list->GetScrollPositionForDataIndex(cell.dataIndex));
        EXPECT_EQ(alpha(i), 1);
    }
}

TEST_F(RecyclingListTest, NewJumpMayStartWhenAJumpArrives) {
    list->ReloadData();
    int heard = 0;
    bool completed = false;
    list->scrollerScrolled.Add([&](auto&&...) {
        if (heard++ == 0) list->JumpToDataIndex(0, 0, 0, true, Ease::Linear, 10, [&] { completed = true; });
    });
    list->JumpToDataIndex(500);
    EXPECT_EQ(heard, 1);
    EXPECT_TRUE(list->isJumping() && !completed);
    list->ReloadData();
    EXPECT_TRUE(completed);
}

TEST_F(RecyclingListTest, EveryJumpCallsItsCompletion) {
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"another jump", [this] { list->JumpToDataIndex(3, 0, 0, true, Ease::Linear, 10); }},
        {"a reload", [this] { list->ReloadData(); }},
        {"a reload that fails",
         [this] {
             broken = 0;
             EXPECT_THROW(list->ReloadData(), BadArgument);
             broken = -1;
         }},
        {"its end", [this] { list->sceneObject().SetActive(false); }},
    };
    list->ReloadData();
    int told = 0;
    const auto jump = [&] { list->JumpToDataIndex(500, 0, 0, true, Ease::Linear, 10, [&] { ++told; }); };
    for (const auto& [what, end] : ends) {
        told = 0;
        jump();
        EXPECT_EQ(told, 0) << what;
        end();
        EXPECT_EQ(told, 1) << what;
    }
    EXPECT_FALSE(list->isJumping());
    jump();
    EXPECT_EQ(told, 2) << "a jump on an inactive list completes at once";
    EXPECT_EQ(Shown().front(), 500);
    list->sceneObject().SetActive(true);
    entries = 0;
    list->ReloadData();
    jump();
    EXPECT_EQ(told, 3) << "a jump on an empty list completes at once";
    entries = 1000;
    list->ReloadData();
    list->JumpToDataIndex(500, 0, 0, true, Ease::Linear, 10, [] { throw BadArgument("a script fails"); });
    EXPECT_NO_THROW(list->ReloadData()) << "an error in the completion doesn't reach the caller of ReloadData";
    EXPECT_THAT(screen.world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr("a script fails")));
}

TEST_F(RecyclingListTest, ListThatJumpsForeverMayBeDeactivated) {
    list->ReloadData();
    int turns = 0;
    std::function<void()> go = [&] { list->JumpToDataIndex(++turns % 5, 0, 0, true, Ease::Linear, 0.5f, go); };
    go();
    list->sceneObject().SetActive(false);
    screen.world.Frame(0.02f);
    EXPECT_LE(turns, 10) << "each jump of an inactive list ends at once and starts the next";
    list->sceneObject().SetActive(true);
    screen.world.Frame(0.02f);
    EXPECT_TRUE(list->isJumping());
    go = nullptr;
    list->JumpToDataIndex(0);
    screen.world.Frame(0.02f);
}

TEST_F(RecyclingListTest, ListJumpsToEntriesAndScrollsByItself) {
    list->ReloadData();
    list->JumpToDataIndex(500);
    const float withGap = list->scrollPosition();
    list->JumpToDataIndex(500, 0, 0, false);
    EXPECT_FLOAT_EQ(list->scrollPosition(), withGap + 5);
    EXPECT_EQ(Shown().front(), 500);
    bool completed = false;
    list->JumpToDataIndex(600, 0.5f, 0.5f, false, Ease::InOutQuad, 0.5f, [&] { completed = true; });
    EXPECT_TRUE(list->isJumping());
    for (int i = 0; i < 12; ++i) screen.world.Frame(0.02f);
    EXPECT_FALSE(completed);
    EXPECT_GT(Shown().front(), 505);
    for (int i = 0; i < 15; ++i) screen.world.Frame(0.02f);
    EXPECT_TRUE(completed && !list->isJumping());
    EXPECT_EQ(list->focusIndex(), 600) << "the entry in the middle of the view";

    // A drag stops a running jump where it is.
    list->JumpToDataIndex(0, 0, 0, false, Ease::Linear, 10, [&] { completed = false; });
    screen.world.Frame(0.02f);
    PointerEventData finger;
    list->scrollRect().OnBeginDrag(finger);
    screen.world.Frame(0.02f);
    EXPECT_TRUE(!list->isJumping() && !completed);
    EXPECT_GT(list->scrollPosition(), 1000);
    list->scrollRect().OnEndDrag(finger);
    list->scrollRect().StopMovement();

    const float before = list->scrollPosition();
    list->AutoMove(100, 50);
    for (int i = 0; i < 60; ++i) screen.world.Frame(0.02f);
    EXPECT_NEAR(list->scrollPosition(), before + 50, 0.1f) << "it moves by one entry, then rests";
    list->StopAutoMove();
}

}  // namespace
}  // namespace engine
