#include "client/frame/MsgDispatcher.h"

#include <thread>

#include "client/frame/FrameTypes.h"
#include "client/frame/Looper.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using enum GlobalEventType;
using testing::ElementsAre;
using testing::HasSubstr;
using Parms = MsgDispatcher::Parms;

struct MsgDispatcherTest : testing::Test {
    TestWorld world;
    std::vector<std::string> heard;
    MsgDispatcherTest() {
        RegisterFrameTypes();
        Looper::Create().AddLoopAble(MsgDispatcher::Instance());
    }
    ~MsgDispatcherTest() { MsgDispatcher::Instance().OnDestroy(); }

    MsgDispatcher::EventHandler Hear(std::string name) {
        return [this, name](const Parms& parms) { heard.push_back(name + Variant(parms).ToText()); };
    }
};

}  // namespace

TEST_F(MsgDispatcherTest, EventNumbersUsedByScriptsAreUnchanged) {
    EXPECT_EQ(int(SOCKET_CONNECT), 49);
    EXPECT_EQ(int(FIT_SCREEN_FOR_WINDOW), 74);
    EXPECT_EQ(int(EVT_MAX), 94);
    EXPECT_EQ(TypeOf<GlobalEventType>().EnumName(39), "APPLICATION_EVT_LUA_UPDATE_FINISH");
}

TEST_F(MsgDispatcherTest, ListenersCanBeAddedAndRemovedDuringAnEvent) {
    MsgDispatcher& events = MsgDispatcher::Instance();
    auto second = Hear("second"), late = Hear("late");
    MsgDispatcher::EventHandler first = [&](const Parms&) {
        heard.push_back("first");
        events.RemoveEvent(LOAD_LEVEL, second);
        events.AddEvent(LOAD_LEVEL, late);
        MsgDispatcher::SendMessage(PRELOAD_LEVEL, {"Login", 1});
    };
    EXPECT_TRUE(events.AddEvent(LOAD_LEVEL, first));
    EXPECT_FALSE(events.AddEvent(LOAD_LEVEL, first));
    events.AddEvent(LOAD_LEVEL, second);
    events.AddEvent(LOAD_LEVEL, Hear("third"));
    events.AddEvent(PRELOAD_LEVEL, Hear("other"));
    MsgDispatcher::SendMessage(LOAD_LEVEL);
    EXPECT_THAT(heard, ElementsAre("first", "other[Login, 1]", "third[]"));
    heard.clear();
    MsgDispatcher::SendMessage(int(LOAD_LEVEL));
    EXPECT_THAT(heard, ElementsAre("first", "other[Login, 1]", "third[]", "late[]"));
}

// Both listeners try to send the event again while it is being sent. The first refusal must not make the second attempt
// succeed.
TEST_F(MsgDispatcherTest, EventCannotBeSentFromItsOwnListener) {
    for (int i = 0; i < 2; ++i)
        MsgDispatcher::AddEventListener(LOAD_LEVEL, [&](const Parms&) { MsgDispatcher::SendMessage(LOAD_LEVEL); });
    MsgDispatcher::AddEventListener(LOAD_LEVEL, Hear("last"));
    MsgDispatcher::SendMessage(LOAD_LEVEL);
    EXPECT_THAT(heard, ElementsAre("last[]"));
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(HasSubstr("re-entering same event"), HasSubstr("re-entering same event")));
}

TEST_F(MsgDispatcherTest, AllListenersCanBeRemovedFromAListener) {
    MsgDispatcher::AddEventListener(LOAD_LEVEL, [&](const Parms&) { MsgDispatcher::Instance().OnDestroy(); });
    MsgDispatcher::AddEventListener(LOAD_LEVEL, Hear("same round"));
    MsgDispatcher::SendMessage(LOAD_LEVEL);
    MsgDispatcher::SendMessage(LOAD_LEVEL);
    EXPECT_THAT(heard, ElementsAre("same round[]"));
}

TEST_F(MsgDispatcherTest, DelayedEventsArriveOnePerFrameFromAnyThread) {
    MsgDispatcher::AddEventListener(SOCKET_CONNECT, Hear("connected"));
    std::thread([] {
        for (int i = 1; i <= 3; ++i) MsgDispatcher::SendMessageDelay(SOCKET_CONNECT, {i});
    }).join();
    EXPECT_THAT(heard, testing::IsEmpty());
    world.Frame(0.1f);
    EXPECT_THAT(heard, ElementsAre("connected[1]"));
    world.Frames(5);
    EXPECT_THAT(heard, ElementsAre("connected[1]", "connected[2]", "connected[3]"));
}

TEST_F(MsgDispatcherTest, SceneChangesAreSentAsEvents) {
    Scenes::AddSource(
        [](const std::string& name) -> Scenes::Builder { return name.starts_with("map") ? [] {} : Scenes::Builder(); });
    MsgDispatcher::AddEventListener(EVT_KILN_OnSceneLoaded, Hear("loaded"));
    MsgDispatcher::AddEventListener(EVT_KILN_OnSceneUnLoaded, Hear("unloaded"));
    MsgDispatcher::AddEventListener(EVT_KILN_OnActiveSceneChanged, Hear("active"));
    Scenes::Load("map1");
    world.Frame(0.1f);
    heard.clear();
    Scenes::Load("map2", LoadMode::Added);
    world.Frame(0.1f);
    Scenes::SetActive(*Scenes::Find("map2"));
    EXPECT_THAT(heard, ElementsAre("loaded[map2, 1]", "active[map1, map2]"));
}

}  // namespace client
