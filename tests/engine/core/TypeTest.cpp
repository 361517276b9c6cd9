#include "engine/core/Type.h"

#include "TestWorld.h"
#include "engine/math/Curve.h"

namespace engine {
namespace {

using testing::ElementsAre;

// Types that Copy() would leave out are refused as public fields when the code is compiled.
template <class... T>
constexpr bool areRefused = (detail::HoldsWhatNobodyReaches<T>() && ...);
template <class... T>
constexpr bool areTaken = (!detail::HoldsWhatNobodyReaches<T>() && ...);
static_assert(areRefused<std::set<int>, std::pair<int, int>, std::vector<bool>, std::vector<std::pair<int, int>>,
                         std::map<int, std::set<int>>, std::set<int>[2], std::optional<std::tuple<int>>>);
static_assert(areTaken<std::vector<int>, std::map<int, std::string>, std::array<bool, 3>, int[2], std::optional<int>>);

enum class Mood { Calm = 1, Wild = 5 };
BOOST_DESCRIBE_ENUM(Mood, Calm, Wild)

struct Part {
    std::string name;
    std::vector<float> sizes;
    std::unique_ptr<Part> inner;
    BOOST_DESCRIBE_CLASS(Part, (), (name, sizes, inner), (), ())
};

struct ICounted {
    virtual ~ICounted() = default;
    int count = 0;
    BOOST_DESCRIBE_CLASS(ICounted, (), (count), (), ())
};

class Robot : public Component, public ICounted {
public:
    float speed = 2;
    Mood mood = Mood::Calm;
    std::vector<Part> parts;
    std::map<int, std::optional<std::string>> notes;
    Ref<Robot> friendOfIt;
    static inline int built = 3;
    int turned = 0;

    int secret() const { return secret_; }
    void Turn(int degrees) { turned += degrees; }
    std::string Turn(const std::string& how, bool fast) const { return how + (fast ? " fast" : " slow"); }
    bool Split(int value, int& half) {
        half = value / 2;
        return value % 2 == 0;
    }
    float Distance(const Robot& other) const { return std::abs(speed - other.speed); }
    std::unique_ptr<Part> TakePart() { return nullptr; }
    static int Twice(int value) { return value * 2; }

    BOOST_DESCRIBE_CLASS(Robot, (Component, ICounted),
                         (speed, mood, parts, notes, friendOfIt, built, (void(int))Turn,
                          (std::string(const std::string&, bool) const)Turn, Split, Distance, TakePart, Twice),
                         (), (secret_, hidden_))

private:
    int secret_ = 7, hidden_ = 8;
};

struct Wide {
    int a0, a1, a2, a3, a4, a5, a6, a7, a8, a9, b0, b1, b2, b3, b4, b5, b6, b7, b8, b9, c0, c1, c2, c3, c4, c5, c6, c7,
        c8, c9, d0, d1, d2, d3, d4, d5, d6, d7, d8, d9, e0, e1, e2, e3, e4, e5, e6, e7, e8, e9, f0, f1, f2, f3, f4, f5,
        f6, f7, f8, f9;
};
BOOST_DESCRIBE_STRUCT(Wide, (),
                      (a0, a1, a2, a3, a4, a5, a6, a7, a8, a9, b0, b1, b2, b3, b4, b5, b6, b7, b8, b9, c0, c1, c2, c3,
                       c4, c5, c6, c7, c8, c9, d0, d1, d2, d3, d4, d5, d6, d7, d8, d9, e0, e1, e2, e3, e4, e5, e6, e7,
                       e8, e9, f0, f1, f2, f3, f4, f5, f6, f7, f8, f9))

struct TypeTest : testing::Test {
    TestWorld world;
    TypeTest() {
        Register<Robot>("Test.Robot")
            .Saved("secret_")
            .Defaults("Twice", 21)
            .Defaults("Turn", true)
            .Property<&Robot::secret>("secret");
    }
    Robot& robot = (void(Register<Robot>("Test.Robot")), SceneObject::Create("R").AddComponent<Robot>());
};

TEST_F(TypeTest, FieldsAreReadAndWrittenByName) {
    EXPECT_TRUE(SetMember(robot, "speed", 3));  // Scripts send any kind of number, here an integer for a float.
    EXPECT_EQ(robot.speed, 3);
    EXPECT_TRUE(SetMember(robot, "count", 4.9));
    EXPECT_EQ(robot.count, 4);
    EXPECT_TRUE(SetMember(robot, "mood", Mood::Wild));
    EXPECT_EQ(robot.mood, Mood::Wild);
    EXPECT_EQ(GetMember(robot, "secret_")->As<int>(), 7);
    EXPECT_FALSE(SetMember(robot, "secret", 1));
    EXPECT_FALSE(GetMember(robot, "nonsense"));
    EXPECT_TRUE(SetMember(robot.transform(), "localPosition", Vec3{1, 2, 3}));
    EXPECT_EQ(robot.transform().localPosition(), (Vec3{1, 2, 3}));
    EXPECT_TRUE(SetStaticMember(robot.type(), "built", 9));
    EXPECT_EQ(Robot::built, 9);
    EXPECT_FALSE(SetStaticMember(robot.type(), "speed", 9));
    EXPECT_THROW(SetMember(robot, "speed", "fast"), WrongType);
}

TEST_F(TypeTest, OperationsAreCalledByNameAndArguments) {
    EXPECT_TRUE(Call(robot, "Turn", {90.0}));
    EXPECT_EQ(robot.turned, 90);
    EXPECT_EQ(Call(robot, "Turn", {"left", true})->As<std::string>(), "left fast");
    EXPECT_EQ(Call(robot, "Twice")->As<int>(), 42);
    EXPECT_EQ(Call(robot, "Distance", {&robot})->As<float>(), 0);
    EXPECT_THROW(Call(robot, "Distance", {nullptr}), MissingObject);
    EXPECT_THROW(Call(robot, "TakePart"), NotImplemented);
    EXPECT_FALSE(Call(robot, "Turn", {1, 2, 3}));
    std::array<const Type*, 2> types{&TypeOf<std::string>(), &TypeOf<bool>()};
    EXPECT_EQ(robot.type().FindOperation("Turn", types)->parameters.size(), 2u);
    types[1] = &TypeOf<int>();
    EXPECT_FALSE(robot.type().FindOperation("Turn", types));
    EXPECT_EQ(robot.sceneObject().GetComponent(*Type::Find("Component")), &robot.transform());
    EXPECT_EQ(robot.sceneObject().GetComponent(*Type::Find("Robot")), &robot);
    Variant::List arguments{9, nullptr};
    const Operation* split = robot.type().FindOperation("Split");
    EXPECT_FALSE(split->Call(&robot, arguments).As<bool>());
    EXPECT_EQ(arguments[1].As<int>(), 4);
}

TEST_F(TypeTest, LookupFlagsSelectMembers) {
    const Type& type = robot.type();
    EXPECT_TRUE(type.FindField("secret_", Lookup::NonPublic | Lookup::Instance));
    EXPECT_FALSE(type.FindField("secret_", Lookup::Public | Lookup::Instance));
    EXPECT_FALSE(type.FindField("built", Lookup::Public | Lookup::Instance));
    EXPECT_TRUE(type.FindField("SPEED", Lookup::Public | Lookup::Instance | Lookup::IgnoreCase));
    EXPECT_TRUE(type.FindField("count", Lookup::Public | Lookup::Instance));
    EXPECT_FALSE(type.FindField("count", Lookup::Public | Lookup::Instance | Lookup::DeclaredOnly));
}

TEST_F(TypeTest, TypesAreFoundByNameAndKnowTheirBases) {
    EXPECT_EQ(Type::Find("Robot"), &robot.type());
    EXPECT_EQ(Type::Find("Test.Robot"), &robot.type());
    EXPECT_EQ(Type::Find("Nobody"), nullptr);
    EXPECT_EQ(Type::Find("int"), &TypeOf<int>());
    EXPECT_TRUE(robot.type().Is(TypeOf<ICounted>()));
    EXPECT_EQ(robot.type().Upcast(&robot, TypeOf<ICounted>()), static_cast<ICounted*>(&robot));
    EXPECT_EQ(TypeOf<Mood>().EnumName(5), "Wild");
    EXPECT_EQ(TypeOf<Mood>().EnumValue("Calm"), 1);
    EXPECT_EQ(TypeOf<Mood>().EnumValue("Sad"), std::nullopt);
    EXPECT_EQ(TypeOf<Wide>().fields.size(), 60u);
    EXPECT_EQ(robot.type().savedFields().back().name, "secret");
    EXPECT_THROW(Register<Robot>("Test.Robot").Saved("sped"), KeyNotFound);
}

TEST_F(TypeTest, CopyIsDeepAndTakesOnlySavedFields) {
    Robot& other = SceneObject::Create("S").AddComponent<Robot>();
    robot.parts.resize(2);
    robot.parts[1].name = "arm";
    robot.parts[1].sizes = {1, 2};
    robot.parts[1].inner = std::make_unique<Part>();
    robot.parts[1].inner->name = "hand";
    robot.notes = {{3, "three"}, {4, std::nullopt}};
    robot.count = 12;
    robot.turned = 5;
    SetMember(robot, "secret_", 70);
    SetMember(robot, "hidden_", 80);
    robot.type().Copy(&other, &robot);
    ASSERT_EQ(other.parts.size(), 2u);
    EXPECT_EQ(other.parts[1].inner->name, "hand");
    EXPECT_NE(other.parts[1].inner, robot.parts[1].inner);
    EXPECT_THAT(other.parts[1].sizes, ElementsAre(1, 2));
    EXPECT_EQ(other.notes, robot.notes);
    EXPECT_EQ(other.count, 12);
    EXPECT_EQ(other.turned, 0);
    EXPECT_EQ(other.secret(), 70);
    EXPECT_EQ(GetMember(other, "hidden_")->As<int>(), 8);
}

TEST_F(TypeTest, ListsAndRecordsPassThroughVariants) {
    Variant arm = std::make_shared<Part>();
    arm.As<Part*>()->name = "arm";
    EXPECT_TRUE(SetMember(robot, "parts", Variant::List{arm}));
    ASSERT_EQ(robot.parts.size(), 1u);
    EXPECT_EQ(robot.parts[0].name, "arm");
    EXPECT_EQ(GetMember(robot, "parts")->list()[0].As<Part*>()->name, "arm");
}

}  // namespace
}  // namespace engine
