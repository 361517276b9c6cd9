// Window lists that show the buffs of a wolf.
#include "client/entity/buffs/CreatureBuffs.h"
#include "client/entity/models/BufferModel.h"
#include "client/figures/windows/BuffItemShowList.h"
#include "client/figures/windows/ScrollViewBuffList.h"
#include "client/figures/windows/WindowTypes.h"
#include "client/gui/GUITypes.h"
#include "client/tables/Language.h"
#include "client/tables/TableHost.h"
#include "client/ui/UITypes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Text.h"
#include "tests/entity/ManagedWorld.h"

namespace client {
namespace {

using testing::ElementsAre;

struct BuffListTest : testing::Test {
    ManagedWorld world;
    Creature& wolf = world.Spawn(TYPE_MONSTER, {34, 0, 32});
    std::vector<std::string> calls;

    BuffListTest() {
        RegisterInterfaceTypes();
        RegisterGUITypes();
        RegisterUITypes();
        RegisterWindowTypes();
        Language::Init();
        TableHost::GetLanguage = [](const std::string& key) { return std::optional(key + " {0}"); };
        TableOf<buffconfig>().CreateData(0);
        TableOf<buff_effect_extra_prop>().CreateData(0);
        BufferModel::Instance().StartupApplication();
        for (int id : {7, 8, 9}) {
            buffconfig row;
            row.id = id;
            row.icon = id == 9 ? 0 : 1200 + id;
            row.name = "Strength";
            row.desc = "+{0} for {1}";
            row.descParam = {{{5.0f, 2.0f}, {6.5f, 2.0f}}};
            row.DoneRead("");
            TableOf<buffconfig>().Add(std::move(row));
        }
    }
    ~BuffListTest() {
        TableHost::GetLanguage = nullptr;
        EntityBuffManager::Release();
        BufferModel::Release();
    }

    template <class List>
    List& Open() {
        SceneObject& canvas = SceneObject::Create("canvas");
        canvas.AddComponent<Canvas>();
        SceneObject &object = SceneObject::Create("list", &canvas.transform()),
                    &grid = SceneObject::Create("grid", &object.transform()),
                    &row = SceneObject::Create("row", &object.transform());
        RectTransform::Of(grid).SetSizeDelta({100, 0});
        RectTransform::Of(row);
        row.AddComponent<Button>();
        for (const char* part : {"BuffIcon", "BuffName", "BuffLevel", "BuffTime", "BuffDec"})
            SceneObject::Create(part, &row.transform()).AddComponent<Text>();
        row.AddComponent<ScrollViewBuffItem>([&](ScrollViewBuffItem& item) {
            item.desTxt = row.transform().Find("BuffDec")->GetComponent<Graphic>();
            item.timeTxt = row.transform().Find("BuffTime")->GetComponent<Graphic>();
        });
        row.SetActive(false);
        return object.AddComponent<List>([&](List& list) {
            list.m_IteamPrefab = &row;
            list.m_GridRoot = &grid.transform();
        });
    }
    void Gain(int64_t handle, int id, int layer = 1, int level = 1, int64_t time = -1) {
        auto buff = otherPlayerbufferStruct::Create();
        buff->buff_handle = handle;
        buff->id = id;
        buff->layer = uint8_t(layer);
        buff->level = uint8_t(level);
        buff->reset_time = time;
        buff->recv_time = Time::time();
        wolf.buffs().AddBuffer(buff);
    }
    static std::string Said(const EntityBuffList& list, int row, const char* part) {
        return list.m_GridRoot->Child(row).Find(part)->GetComponent<Text>()->text();
    }
    auto Note() {
        return [this](int a, int b, int c) { calls.push_back(fmt::format("{} {} {}", a, b, c)); };
    }
    std::vector<std::string> Frame() {
        calls.clear();
        world.Frame(0.02f);
        return calls;
    }
};

TEST_F(BuffListTest, DetailedListShowsEffectsAndRemainingTime) {
    Gain(1, 7, 2, 1, 3725900);
    auto& list = Open<BuffItemShowList>();
    list.SetTarget(wolf.handle(), Note());
    EXPECT_EQ(Said(list, 0, "BuffTime"), "01:02:05");
    EXPECT_EQ(Said(list, 0, "BuffDec"), "+6.5 for 2");
    EXPECT_EQ(Said(list, 0, "BuffLevel"), "buff_layer_count_fmt 2");
    Gain(2, 8, 1, 0);
    EXPECT_EQ(Said(list, 1, "BuffDec"), "buff level desc missing");
    EXPECT_EQ(Said(list, 1, "BuffTime"), "124");
    Gain(3, 9);
    EXPECT_EQ(list.rowCount(), 2) << "a buff without an icon must not be listed";
    EXPECT_EQ(RectTransform::From(list.m_GridRoot.get())->sizeDelta().y, 200);
    Gain(2, 8, 3, 1);
    EXPECT_EQ(Said(list, 1, "BuffDec"), "buff layer desc missing");
    EXPECT_THAT(Frame(), testing::IsEmpty());
    wolf.buffs().RemoveAllBuffer(false);
    EXPECT_THAT(Frame(), ElementsAre("0 0 0")) << "an empty list must notify its window, so that it can close";
    EXPECT_EQ(RectTransform::From(list.m_GridRoot.get())->sizeDelta().y, 0);
    EXPECT_EQ(BuffItemShowList::TimeText(360000), "100:00:00");
    world.TakeComplaints();
}

TEST_F(BuffListTest, ScrollViewGrowsToItsLimitAndReportsItsRows) {
    auto& list = Open<ScrollViewBuffList>();
    list.m_ScrollViewRect = &RectTransform::Of(SceneObject::Create("view", &list.transform()));
    list.m_BgObj = &SceneObject::Create("back", &list.transform());
    RectTransform::Of(*list.m_BgObj).SetAnchoredPosition({7, 8});
    list.TopPadding = 10;
    list.SetTarget(wolf.handle(), Note());
    list.SetTarget(wolf.handle(), nullptr);
    calls.clear();
    for (int i = 0; i < 4; ++i) Frame();
    RectTransform& grid = *RectTransform::From(list.m_GridRoot.get());
    EXPECT_EQ(list.m_ScrollViewRect->sizeDelta().y, grid.size().y + 10) << "an empty list must not keep another height";
    Gain(1, 7, 1, 1, 59900);
    Gain(2, 9);
    EXPECT_THAT(calls, ElementsAre("7 1 0", "9 1 0")) << "setting the same target again must change nothing";
    Gain(3, 8);
    list.SetTarget(0, nullptr);
    list.SetTarget(wolf.handle(), [](int, int, int) { throw BadArgument("a script fails"); });
    EXPECT_EQ(list.rowCount(), 2) << "an error in the callback must not affect the list";
    list.SetTarget(0, nullptr);
    list.SetTarget(wolf.handle(), nullptr);
    EXPECT_EQ(Said(list, 0, "BuffTime"), "ScrollViewBuffItem_4 59");
    for (float height : {80.0f, 300.0f}) {
        grid.SetSizeDelta({100, height});
        Gain(1, 7);
        for (int i = 0; i < 4; ++i) Frame();
        EXPECT_EQ(list.m_ScrollViewRect->sizeDelta().y, std::min(height + 10, 262.0f));
    }
    EXPECT_EQ(list.m_ScrollViewRect->anchoredPosition(), Vec2(7, 8));
    list.m_BgObj->SetActive(false);
    Frame();
    EXPECT_EQ(list.m_ScrollViewRect->anchoredPosition().y, 10000);
    world.TakeComplaints();
}

TEST_F(BuffListTest, BuffIconsReactToClicksAndTheListCanBeDestroyed) {
    auto& list = Open<ActiverBuffMinList>();
    list.SetTarget(wolf.handle(), Note());
    Gain(1, 7);
    list.m_GridRoot->Child(0).GetComponent<Button>()->OnSubmit();
    EXPECT_THAT(calls, ElementsAre("0 0 0"));
    DestroyImmediate(list.sceneObject());
    Gain(2, 8);
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
