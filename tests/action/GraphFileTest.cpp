// Settings from a graph's source file reach the nodes; damaged files are rejected.
#include "engine/content/TextAsset.h"
#include "engine/files/BinaryWriter.h"
#include "tests/action/GraphWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Packs graphs from JSON text into bytes, reads them back and looks at the nodes that result, or
// at the complaints and exceptions if the input is bad. AllKindsNode, registered as R1, has
// members of many kinds so that one graph can try them all. Mistakes in the source text show up
// while packing, and damaged bytes when they are read or when the nodes are built. The values
// start at 1, so an element left at zero equals neither side.
enum class Side { Left = 1, Right = 2 };
BOOST_DESCRIBE_ENUM(Side, Left, Right)

class AllKindsNode : public Action {
public:
    // A variable either follows a slot of the run or holds a value of its own. The first test ties
    // `time` to a slot, gives `own` a plain number and leaves `text` unset.
    ActionVariable<float> time;
    ActionVariable<int> own;
    ActionVariable<std::string> text;
    // `no` starts as true, so the test notices if a false in the file isn't applied.
    bool yes = false, no = true;
    int number = 0;
    float fraction = 0;
    std::string word;
    Vec3 point;
    Color tint;
    int64_t large = 0;
    // `noCurve` starts with one key, so an empty list in the file has to remove it.
    AnimationCurve curve, noCurve{{{}}};
    std::vector<int> list;
    std::vector<Side> sides;
    std::array<int, 2> pair{};
    // Described last but written first in the test's JSON, which shows that the order in the
    // source text doesn't matter.
    int last = 0;
    // Only the members listed here are visible to Boost.Describe, so a new setting has to be added
    // to the list as well.
    BOOST_DESCRIBE_CLASS(AllKindsNode, (Action),
                         (time, own, text, yes, no, number, fraction, word, point, tint, large, curve, noCurve, list,
                          sides, pair, last),
                         (), ())

private:
    ActionStatus OnUpdate() override { return ActionStatus::Success; }
};

struct GraphFileTest : testing::Test {
    GraphWorld world;
    GraphFileTest() { RegisterAction<AllKindsNode>(ActionType::R1); }
};

TEST_F(GraphFileTest, AllKindsOfSettingsSurvivePackingAndReading) {
    ActionRunner& runner = world.Run(R"({"#WAIT": 2.5, "R1": {"last": 9, "time": "#WAIT", "own": -7, "yes": true,
        "no": false, "number": -3, "fraction": 0.5, "word": "Säbel", "point": [1, 2, 3], "tint": [1, 0.5, 0, 1],
        "large": 9007199254740993, "curve": {"keys": [{"time": 0, "value": 1}, {"time": 2, "value": 3, "weightedMode": 3}],
        "postWrapMode": "Loop"}, "noCurve": {"keys": []}, "list": [4, 5], "sides": ["Right", "Left"], "pair": [6, 7]}})");
    auto& node = dynamic_cast<AllKindsNode&>(*runner.RootAction());
    EXPECT_TRUE(node.yes && !node.no);
    EXPECT_EQ(node.number, -3);
    EXPECT_EQ(node.fraction, 0.5f);
    EXPECT_EQ(node.word, "Säbel");
    EXPECT_EQ(node.point, Vec3(1, 2, 3));
    EXPECT_EQ(node.tint.g, 0.5f);
    // This is 2^53 + 1, which a double can't hold; a detour through one would give ...992.
    EXPECT_EQ(node.large, 9007199254740993);
    EXPECT_EQ(node.curve.keys.size(), 2u);
    // The file gives this mode as the number 3 and the wrap mode as a name, so both spellings of
    // an enum are covered.
    EXPECT_EQ(node.curve.keys[1].weightedMode, WeightedMode::Both);
    EXPECT_EQ(node.curve.postWrapMode, WrapMode::Loop);
    EXPECT_TRUE(node.noCurve.keys.empty());
    EXPECT_THAT(node.list, ElementsAre(4, 5));
    EXPECT_THAT(node.sides, ElementsAre(Side::Right, Side::Left));
    EXPECT_THAT(node.pair, ElementsAre(6, 7));
    EXPECT_EQ(node.last, 9);

    EXPECT_EQ(node.time, 2.5f);
    EXPECT_EQ(node.own, -7);
    EXPECT_EQ(node.text.Get(), "");
    // The node reads the slot at each use, so the change reaches it without a restart.
    runner.SetSharedVariable(F_WAIT, 4.0f);
    EXPECT_EQ(node.time, 4.0f);
    // An int replaces the float in the slot. Reading it as float throws instead of converting.
    runner.SetSharedVariable(F_WAIT, 4);
    EXPECT_THROW(node.time.Get(), WrongType);
}

TEST_F(GraphFileTest, NodeValuesChangedInOneRunDoNotAffectOthers) {
    world.Run(R"({"Parallel": [{"R1": {"own": 1}}, {"R1": {"own": 2}}]})");
    const auto node = [](ActionRunner& runner, size_t index) -> AllKindsNode& {
        std::vector<ActionView> nodes;
        runner.GetActionView(nodes);
        // Row 0 of the view is the Parallel node itself, so child 0 is found in row 1. The view
        // gives const access, hence the cast.
        return dynamic_cast<AllKindsNode&>(const_cast<Action&>(*nodes.at(index + 1).action));
    };
    ActionRunnerPtr second = ActionRunner::Alloc();
    second->SetRootAction("test");
    second->Enable();
    node(*second, 0).own = 5;
    EXPECT_EQ(node(*second, 0).own, 5);
    EXPECT_EQ(node(*second, 1).own, 2);
    EXPECT_EQ(node(*world.runner, 0).own, 1);
    // Ends the run whose node was changed and takes the same graph again. The changed copy may
    // come back from the pool, so its values have to be restored.
    second->SetRootAction("test");
    second->Enable();
    EXPECT_EQ(node(*second, 0).own, 1) << "the next run must start with the original value";
}

TEST_F(GraphFileTest, PackingReportsMistakesWithTheFileName) {
    // PauseAnimator is a kind of node that no class implements, so packing rejects it just like
    // the misspelt "Waat". The slot N1 holds an int while waitTime is a float, which gives the
    // complaint about the type.
    struct {
        const char *text, *complaint;
    } cases[] = {{R"({"Waat": {}})", "\"Waat\" is not a known node"},
                 {R"({"PauseAnimator": {}})", "is not a known node"},
                 {R"({"Wait": {"seconds": 1}})", "\"seconds\" is not a member of Wait nodes"},
                 {R"({"Wait": {"waitTime": "#WAIT0"}})", "action graph runs have no slot \"#WAIT0\""},
                 {R"({"Wait": {"waitTime": "#N1"}})", "another type of value"},
                 {R"({"Wait": {}, "Idle": {}})", "a second root node"},
                 {R"({"#WAIT": 1})", "the graph has no node"}};
    for (const auto& each : cases) {
        try {
            packing::WriteActionGraph(each.text, "slash.action.json");
            ADD_FAILURE() << each.text;
        } catch (const FormatError& e) {
            EXPECT_THAT(e.what(), AllOf(HasSubstr(each.complaint), HasSubstr("slash.action.json")));
        }
    }
}

TEST_F(GraphFileTest, DamagedGraphFilesAreRejectedWithTheirName) {
    // Contains a default value, nested nodes, a text and a list, so the cuts below also fall
    // inside each of these.
    const Bytes whole = packing::WriteActionGraph(
        R"({"#WAIT": 1, "Sequence": [{"Wait": {"waitTime": "#WAIT"}}, {"R1": {"word": "x", "list": [1]}}]})", "");
    // Tries each length from 0 up to one byte less than the whole, so there is no place where a
    // cut goes unnoticed.
    for (size_t length = 0; length < whole.size(); ++length)
        EXPECT_THROW(ActionDataSource::Read(ByteView(whole).first(length), "cut"), Failure) << length;

    Bytes odd = whole;
    odd[5] = 7;  // Gives the default value a type that isn't supported.
    try {
        ActionDataSource::Read(odd, "odd");
        ADD_FAILURE();
    } catch (const FormatError& e) {
        EXPECT_STREQ(e.what(), "action graph \"odd\": unknow data type eTypeVector4");
    }

    BinaryWriter deep;
    deep.Write<uint8_t>(0);
    // Nests 100,000 sequences with one child each. Reading must end with an exception before such
    // depth uses up the stack.
    for (int i = 0; i < 100'000; ++i) deep.WriteBytes(Bytes{3, 0, 0, 0, 0, 1});
    EXPECT_THROW(ActionDataSource::Read(deep.bytes(), "deep"), FormatError);
}

// A game has thousands of graphs, and reading all of them would delay its start.
TEST_F(GraphFileTest, GraphIsReadWhenItIsFirstNeeded) {
    const Strong<TextAsset> whole = MakeAsset<TextAsset>(packing::WriteActionGraph(R"({"Idle": {}})", "")),
                            cut = MakeAsset<TextAsset>(Bytes{0, 3});
    whole->SetName("whole");
    cut->SetName("cut");
    ActionGroupPool& graphs = ActionGroupPool::Instance();
    // Only registers the assets. The damaged one causes no complaint until Get asks for it, and
    // then the caller receives a null pointer, not an exception.
    graphs.CreateActionDataSources({whole.get(), cut.get()});
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty());
    EXPECT_TRUE(graphs.Get("whole"));
    EXPECT_FALSE(graphs.Get("cut"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("an action graph is left out"), HasSubstr("cut")));
}

// Three of the four nodes are invalid: no class implements kind 25, a leaf node has a child, and another node lacks its
// settings.
TEST_F(GraphFileTest, InvalidNodesBecomeIdleAndTheirNeighboursStillLoad) {
    const Bytes bytes{0,   3, 0, 0, 0, 0, 4,                 // a sequence of four nodes
                      150, 0, 0, 0, 0, 0,                    // IsTrue
                      25,  0, 0, 0, 0, 0,                    // PauseAnimator
                      150, 0, 0, 0, 0, 1, 3, 0, 0, 0, 0, 0,  // IsTrue with a child
                      14,  0, 0, 0, 0, 0,                    // Wait without its settings
                      0,   0, 0, 0, 0, 0, 0, 0, 0};
    ActionGroupPool::Instance().SetActionDataSource(ActionDataSource::Read(bytes, "odd"));
    world.runner->SetRootAction("odd");
    // Each invalid node leaves two entries, the graph's name and then the reason, so three nodes
    // make six.
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("CreateAction odd", HasSubstr("kind 25"), "CreateAction odd",
                                                    HasSubstr("IsTrue nodes take no children"), "CreateAction odd",
                                                    HasSubstr("too few settings for the Wait node")));
    std::vector<ActionView> view;
    world.runner->GetActionView(view);
    std::vector<ActionType> types;
    for (const ActionView& row : view) types.push_back(row.action->type());
    // The sequence comes first, then its four children in their old positions. The child of the
    // second IsTrue node is read past but not kept, so the Wait node after it is still found.
    EXPECT_THAT(types, ElementsAre(ActionType::Sequence, ActionType::IsTrue, ActionType::Idle, ActionType::Idle,
                                   ActionType::Idle));
}

}  // namespace
}  // namespace client
