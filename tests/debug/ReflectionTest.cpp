// Inspecting and changing live objects with typed commands.
#include "client/debug/reflection/Debugger.h"

#include <gmock/gmock.h>

#include "engine/core/SceneObject.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

using namespace ReflectionDebugger;
using testing::ElementsAre;
using testing::HasSubstr;

struct Chest : Component {
    struct Lock {
        int strength = 3;
        BOOST_DESCRIBE_CLASS(Lock, (), (strength), (), ())
    };
    int x = 5;
    std::vector<int> l{7};
    std::map<std::string, int> prices{{"sword", 30}};
    std::vector<Lock> locks{{1}, {2}};
    Ref<Chest> next;
    static inline int total = 2;
    int Sum(int a, const std::vector<int>& more) {
        for (int each : more) a += each;
        return a + x;
    }
    void Fail() { throw BadArgument("the lid is stuck"); }
    BOOST_DESCRIBE_CLASS(Chest, (Component), (x, l, prices, locks, next, total, Sum, Fail), (), ())
};

struct ReflectionTest : testing::Test {
    TestWorld world;
    Chest* chest;
    Debugger debugger;
    std::vector<std::string> shown;

    ReflectionTest() {
        Register<Chest>("Test.Chest");
        chest = &SceneObject::Create("chest").AddComponent<Chest>();
        chest->next = chest;
        debugger.RegisterCommands();
        debugger.echoAction = [this](const std::string& text) { shown.push_back(text); };
        debugger.SetVariable("a", "a", chest);
    }
    // Runs a typed line and returns its output, without the line itself, which is printed first.
    std::string Say(const std::string& line) {
        shown.clear();
        debugger.Parse(line);
        std::string rest;
        for (size_t i = 1; i < shown.size(); ++i) rest += shown[i];
        return rest;
    }
};

TEST_F(ReflectionTest, MembersAndTheirContentsAreShown) {
    const std::string tree = Say("a");
    EXPECT_THAT(tree, HasSubstr("\ta: {path: a, }\n"));
    EXPECT_THAT(tree, HasSubstr("\t\tx: {value: 5, path: a.x, }\n"));
    EXPECT_THAT(tree, HasSubstr("\t\tl: {path: a.l, }\n\t\t\t<Container>: {count: 1, type: ArrayOrList} \n"
                                "\t\t\t\t- 0: {value: 7, path: a.l, }\n"));
    EXPECT_THAT(Say("a.next.next.locks[1].strength"), HasSubstr("value: 2"));
    EXPECT_THAT(Say("a.prices[sword]"), HasSubstr("value: 30"));
    EXPECT_THAT(Say("a.prices.count"), HasSubstr("value: 1"));
    EXPECT_THAT(Say("a.l[4]"), HasSubstr("<OUT_OF_RANGE>"));
    EXPECT_THAT(Say("a.prices[shield]"), HasSubstr("<KEY_NOT_FOUND>"));
    EXPECT_EQ(Say("a.nowhere"), "unable to find a.nowhere");
    EXPECT_EQ(Say(" a"), "unable to find  a");
}

TEST_F(ReflectionTest, ValuesAreWrittenIntoTheLiveObject) {
    Say("setv a.x 12");
    Say("setv a.l[0] 8");
    Say("setv a.locks[0].strength 9");
    EXPECT_EQ(chest->x, 12);
    EXPECT_THAT(chest->l, ElementsAre(8));
    EXPECT_EQ(chest->locks[0].strength, 9);
    EXPECT_THAT(Say("setv a.x much"), HasSubstr("int"));
    EXPECT_THAT(Say("setv a.prices[sword] 1"), HasSubstr("can only be read"));
    EXPECT_EQ(chest->x, 12);
    DestroyImmediate(chest->sceneObject());
    EXPECT_EQ(Say("a.x"), "unable to find a.x");
}

TEST_F(ReflectionTest, OperationsAreCalledAndTheNewestResultsKept) {
    EXPECT_THAT(Say("invoke a Sum 1,[2,3]"), HasSubstr("value: 11"));
    Say("set r");
    EXPECT_THAT(Say("r"), HasSubstr("value: 11"));
    EXPECT_THAT(Say("invoke a Fail"), HasSubstr("the lid is stuck"));
    EXPECT_THAT(Say("invoke a Nothing"), HasSubstr("unable to find method Nothing"));
    for (int i = 1; i <= 25; ++i) Say(fmt::format("invoke a Sum {},[]", i));
    int count = 0;
    TreeNode oldest;
    while (TreeNode result = debugger.context().Pop()) {
        oldest = result;
        ++count;
    }
    EXPECT_EQ(count, 21);
    EXPECT_EQ(oldest->GetToStringValue(), "10");
    Say("set chest Test.Chest Instance");
    EXPECT_THAT(Say("chest.x"), HasSubstr("value: 5")) << "expected the instance in the scene";
    Say("set total Test.Chest total");
    EXPECT_THAT(Say("total"), HasSubstr("value: 2"));
}

TEST_F(ReflectionTest, ArgumentsAreSplitOutsideBrackets) {
    std::vector<std::string> parts;
    Debugger::SplitStingCommand("1,[2,3],{4,5}, x", parts);
    EXPECT_THAT(parts, ElementsAre("1", "[2,3]", "{4,5}", " x"));
}

}  // namespace
}  // namespace client
