#include "engine/ui/controls/RecyclingList.h"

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
            if (cell.active) {
                EXPECT_FLOAT_EQ(cell.rectTransform().anchoredPosition().y,
                                -list->GetScrollPositionForDataIndex(cell.dataIndex))
                    << "at its final place";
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
    int GetNumberOfCells(RecyclingList&) override { return entries; }
    float GetCellViewSize(RecyclingList&, int index) override { return index % 10 == 9 ? 95 : 45; }
    ListCell* GetCellView(RecyclingList& from, int index, int) override {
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

TEST_F(RecyclingListTest, OnlyWhatIsInViewExists) {
    list->ReloadData();
    EXPECT_THAT(Shown(), ElementsAre(0, 1, 2, 3));
    EXPECT_THAT(notices, ElementsAre("+0", "+1", "+2", "+3"));
    notices.clear();
    list->SetScrollPosition(60);
    EXPECT_THAT(Shown(), ElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(notices, ElementsAre("+4", "+5")) << "the view that left came back at once";
    for (float position = 0; position < 100000; position += 37) list->SetScrollPosition(position);
    EXPECT_LE(created, 8) << "views are used again";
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
}

TEST_F(RecyclingListTest, JumpsAndMovesByItself) {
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
    EXPECT_EQ(list->focusIndex(), 600) << "in the middle";

    const float before = list->scrollPosition();
    list->AutoMove(100, 50);
    for (int i = 0; i < 60; ++i) screen.world.Frame(0.02f);
    EXPECT_NEAR(list->scrollPosition(), before + 50, 0.1f) << "a step, then a rest";
    list->StopAutoMove();
}

}  // namespace
}  // namespace engine
