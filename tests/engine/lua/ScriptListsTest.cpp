// How scripts use lists, maps and functions of the C++ host.
#include "engine/core/OrderedMap.h"
#include "engine/lua/ScriptClass.h"
#include "engine/lua/ScriptState.h"
#include "tests/engine/core/TestWorld.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

// Not registered, so `BindClass` has to be given its script name.
struct House {
    int rooms = 1;
    BOOST_DESCRIBE_CLASS(House, (), (rooms), (), ())
};

class Town : public Component {
public:
    std::vector<std::string> names{"Ann", "Bob", "Cid"};
    std::map<std::string, int> ages{{"Ann", 7}};
    OrderedMap<int, House> houses;
    // Has a fixed size: scripts can change its two elements but can't append a third.
    std::array<float, 2> place{1, 2};
    Delegate<int(int)> onRing;

    int Sum(const std::map<std::string, int>& numbers) {
        int sum = 0;
        for (auto& [name, number] : numbers) sum += number;
        return sum;
    }
    size_t Count(const std::vector<std::string>& list) { return list.size(); }
    std::function<std::string(std::string)> Greeter() {
        return [](const std::string& name) { return "hello " + name; };
    }
    int Twice(const std::function<int(int)>& function) { return function(function(1)); }

    BOOST_DESCRIBE_CLASS(Town, (Component), (names, ages, houses, place, onRing, Sum, Count, Greeter, Twice), (), ())
};

struct ScriptListsTest : testing::Test {
    TestWorld world;
    ScriptState scripts;
    // Declared last because `Make()` needs `scripts` to exist.
    Town& town = *Make();

    Town* Make() {
        Register<Town>("Game.Town");
        BindClass<Town>();
        BindClass<House>("House");
        Town& town = SceneObject::Create("town").AddComponent<Town>();
        scripts.Set("town", &town);
        return &town;
    }
    std::string Eval(const std::string& text) {
        scripts.Run("function Test() " + text + " end");
        return scripts.Function("Test").Call<std::string>();
    }
    // Catches the error on the host's side, after it has left `Run`; exceptions that aren't a
    // ScriptError pass through.
    std::string ErrorOf(const std::string& text) {
        try {
            scripts.Run(text);
        } catch (const ScriptError& e) {
            return e.what();
        }
        return "no error";
    }
};

TEST_F(ScriptListsTest, ScriptsReadAndChangeHostLists) {
    // `list` is a global that later scripts reuse. Reading past its end gives nil, hence Bob, 3
    // and nil.
    EXPECT_EQ(Eval("list = town.names return list[2] .. #list .. tostring(list[4])"), "Bob3nil");
    // The script's `list` refers to the vector itself, so this push makes its length 4 and the
    // next script appends at 5.
    town.names.push_back("Dan");
    // Writing one past the end appends; writing nil removes the element and moves the rest up, so
    // Bob goes and Cid becomes the second.
    scripts.Run("list[#list + 1] = 'Eve' list[1] = 'Amy' list[2] = nil");
    EXPECT_THAT(town.names, ElementsAre("Amy", "Cid", "Dan", "Eve"));
    EXPECT_EQ(Eval("local all = '' for i, name in ipairs(list) do all = all .. i .. name end return all"),
              "1Amy2Cid3Dan4Eve");
    // Removal shifts the list under the loop: the first round removes Amy, index 2 is then Dan,
    // and index 3 lies past the remaining two.
    scripts.Run("for i, name in pairs(list) do list[i] = nil end");
    EXPECT_THAT(town.names, ElementsAre("Cid", "Eve")) << "the list may change while a script iterates it";
    scripts.Run("town.names = {'Fay'} town.place[2] = 5");
    EXPECT_THAT(town.names, ElementsAre("Fay"));
    EXPECT_EQ(town.place[1], 5);
    // `list` was taken before the table was assigned and still shows the field, now with 1
    // element. Index 2 would append, but 5 would leave a gap.
    EXPECT_THAT(ErrorOf("list[5] = 'x'"), HasSubstr("a list of 1 elements can't be written at index 5"));
    EXPECT_THAT(ErrorOf("town.place[3] = 1"), HasSubstr("can't grow"));
    // `list` refers to a field of the town, so it has to notice that its owner is gone.
    DestroyImmediate(town);
    EXPECT_THAT(ErrorOf("return list[1]"), HasSubstr("a list of a destroyed object"));
}

TEST_F(ScriptListsTest, ScriptsReadAndChangeHostMaps) {
    // Assigning nil erases a key; for the absent `Nobody` it adds no entry.
    scripts.Run("ages = town.ages ages.Bob = 9 ages.Ann = nil ages.Cid = 3 ages.Nobody = nil");
    EXPECT_THAT(town.ages, ElementsAre(Pair("Bob", 9), Pair("Cid", 3)));
    // A std::map iterates in key order, so the text is predictable.
    EXPECT_EQ(Eval("local all = #ages for name, age in pairs(ages) do all = all .. name .. age end return all"),
              "2Bob9Cid3");
    scripts.Run("town.houses = {} town.ages = {Dan = 1}");
    EXPECT_THAT(town.ages, ElementsAre(Pair("Dan", 1)));
    town.houses[4].rooms = 6;
    EXPECT_EQ(Eval("return town.houses[4].rooms .. tostring(town.houses[5])"), "6nil");
}

TEST_F(ScriptListsTest, HostFunctionsTakeTablesAndHostListsAlike) {
    // The results 3, 7, 1 and 3 are joined as text.
    EXPECT_EQ(
        Eval("return town:Sum({a = 1, b = 2}) .. town:Sum(town.ages) .. town:Count({'x'}) .. town:Count(town.names)"),
        "3713");
}

TEST_F(ScriptListsTest, KeyedTableGivenAsAListIsLoggedOncePerLine) {
    scripts.Run("for _ = 1, 2 do town:Count({Token = 'x'}) end\ntown:Count({}) town:Count({'x', Token = 'x'})");
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr(":1: a list was expected")));
}

TEST_F(ScriptListsTest, ScriptsCallAndStoreHostFunctions) {
    town.onRing = [](int times) { return times * 10; };
    // `Twice` applies the function to its own result: 1, 10, 100.
    EXPECT_EQ(Eval("return town.onRing(4) .. town:Greeter()('Ann') .. town:Twice(town.onRing)"), "40hello Ann100");
    EXPECT_THAT(ErrorOf("town.onRing('x')"), HasSubstr("has to be a number, not string"));
    const Delegate<int(int)> before = town.onRing;
    // The field is emptied in between, so its final value can only come from the script's
    // variable.
    scripts.Run("local ring = town.onRing town.onRing = nil town.onRing = ring");
    EXPECT_TRUE(town.onRing == before) << "a host function that went through a script equals itself";
    scripts.Run("function Own(n) return n + 1 end town.onRing = Own assert(town.onRing == Own)");
    EXPECT_EQ(town.onRing(1), 2);
}

TEST(ScriptStatesTest, SeveralScriptStatesLiveSideBySide) {
    TestWorld world;
    ScriptState game;
    auto tools = std::make_unique<ScriptState>();
    game.Run("name = 'game' function Name(other) return name .. (other and other() or '') end");
    tools->Run("name = 'tools' function Name() return name end");
    // Creating a second state doesn't change which one is current.
    EXPECT_EQ(&ScriptState::current(), &game);
    const ScriptFunction inTools = tools->Function("Name");
    // Each handle runs in the state it came from, whichever is current.
    EXPECT_EQ(game.Function("Name").Call<std::string>() + inTools.Call<std::string>(), "gametools");
    // One state calls the other through the host.
    game.Set("Ask", Delegate<std::string()>([&] { return inTools.Call<std::string>(); }));
    game.Run("answer = Name(Ask)");
    EXPECT_EQ(game.Table("_G").Get<std::string>("answer"), "gametools");
    EXPECT_THROW(game.Function("Name")(inTools), InvalidOperation) << "a function can't be passed to another state";
    {
        // Makes `tools` current until the block ends, so the binding lands there and not in
        // `game`.
        ScriptState::Using here(*tools);
        Register<Town>("Game.Town");
        BindClass<Town>();
    }
    EXPECT_TRUE(tools->Table("Game.Town"));
    EXPECT_FALSE(game.Table("Game.Town"));
    // Ends the state while `inTools` still refers to it; the handle turns empty and `game` goes on
    // working.
    tools = nullptr;
    EXPECT_FALSE(inTools);
    EXPECT_EQ(game.Function("Name").Call<std::string>(), "game");
}

}  // namespace
}  // namespace engine
