/*
 * Checks how C++ classes described with Boost.Describe behave in scripts: calls, fields, statics,
 * errors and lifetimes. `Door` is the main specimen, and its overloads leave a trace in `last`.
 * The fixture registers and binds it and gives the scripts one instance as `door`; the tests run
 * short Lua texts through `Eval` or `ErrorOf` and compare the outcome with the C++ object. Static
 * fields of `Door` outlive a test, so tests that write them put the old value back.
 */
#include "engine/lua/ScriptClass.h"

#include "engine/core/Asset.h"
#include "engine/lua/ScriptNames.h"
#include "engine/lua/ScriptState.h"
#include "tests/engine/core/TestWorld.h"

namespace engine {
namespace {

using testing::HasSubstr;

// The gap between the values shows that scripts handle the enum's numbers, not its positions.
enum class eMood { Calm = 1, Wild = 5 };
BOOST_DESCRIBE_ENUM(eMood, Calm, Wild)

struct Lock {
    int code = 0;
    BOOST_DESCRIBE_CLASS(Lock, (), (code), (), ())
};

// A second base that isn't a Component. Scripts reach its members through a Door, so the binding
// has to convert the object to this base first.
struct ILocked {
    virtual ~ILocked() = default;
    int keys = 2;
    int Keys() const { return keys; }
    BOOST_DESCRIBE_CLASS(ILocked, (), (keys, Keys), (), ())
};

class Door : public Component, public ILocked {
public:
    float width = 1;
    eMood mood = eMood::Calm;
    Lock lock;
    Ref<Door> neighbour;
    Delegate<void(int)> onOpen;
    // Shared by all doors and kept between tests; a test that writes it has to restore 3.
    static inline int built = 3;
    static inline bool isLocked = false;
    std::vector<int> numbers;
    int Count(const std::vector<std::vector<int>>& rows, const std::map<std::string, int>& sizes) {
        return int(rows.size() + sizes.size());
    }
    // Tells which overload ran and with what arguments.
    std::string last;

    // Records the call before `onOpen` runs, so `last` is set even if a callback throws.
    void Open(int degrees) {
        last = fmt::format("int {}", degrees);
        onOpen(degrees);
    }
    void Open(const std::string& how) { last = "text " + how; }
    void Open(int64_t id) { last = fmt::format("long {}", id); }
    void Open(const Vec3& place, bool wide) { last = fmt::format("place {} {}", place.z, wide); }
    // Scripts get the non-const references as further results after the return value: `Measure(4)`
    // yields true, 8 and (1, 2, 3).
    bool Measure(int unit, float& height, Vec3& middle) {
        height = 2.0f * float(unit);
        middle = {1, 2, 3};
        return true;
    }
    // Hands back its argument, so that a script can compare the two for identity.
    Door* Next(Door& other) { return &other; }
    std::vector<std::string> Names(const std::vector<int>& numbers) {
        std::vector<std::string> names;
        for (int number : numbers) names.push_back(fmt::format("n{}", number));
        return names;
    }
    // Returns by value, so a script that changes the result leaves `lock` alone until it passes
    // the copy to `Use`.
    Lock Copy() const { return lock; }
    std::shared_ptr<Lock> Shared() { return shared; }
    void Use(const Lock& other) { lock = other; }
    Variant Echo(const Variant& value) { return value; }
    void Fail() { throw InvalidOperation("it is locked"); }
    void Slam(int force, int times) { last = fmt::format("{}x{}", force, times); }
    // Described like the others, but scripts can't call it because of its result type.
    std::unique_ptr<Lock> Take() { return nullptr; }
    static int Twice(int value) { return value * 2; }
    static int Times(int value, int by) { return value * by; }
    // `what` accepts anything, even a Door, so the binding must tell an object before the colon
    // from one given as an argument.
    static std::string Tell(const Variant& what, int times) {
        return (what.isNil() ? "nil" : "some") + std::to_string(times);
    }

    std::shared_ptr<Lock> shared = std::make_shared<Lock>();

    // The casts pick one overload each, as the bare name `Open` would be ambiguous.
    BOOST_DESCRIBE_CLASS(Door, (Component, ILocked),
                         (width, mood, lock, neighbour, onOpen, built, isLocked, numbers, last, Count, (void(int))Open,
                          (void(const std::string&))Open, (void(int64_t))Open, (void(const Vec3&, bool))Open, Measure,
                          Next, Names, Copy, Shared, Use, Echo, Fail, Slam, Take, Twice, Times, Tell),
                         (), ())
};

// A script number such as 3 fits both integer overloads, so their order in the description decides
// between them.
struct Twins {
    static std::string Set(int) { return "int"; }
    static std::string Set(uint32_t) { return "uint"; }
    static std::string Set(float) { return "float"; }
    BOOST_DESCRIBE_CLASS(Twins, (), ((std::string(int))Set, (std::string(uint32_t))Set, (std::string(float))Set), (),
                         ())
};

// Has more members than the compiler's limit for nested expressions.
struct Many {
// Pastes digits onto a name: `HUNDRED(a)` makes `a0` to `a9`, and `TEN(a0)` makes `a00` to `a09`.
// The four hundreds declare 400 ints, `a00` to `d99`, and the same macros list them for the
// description.
#define TEN(x) x##0, x##1, x##2, x##3, x##4, x##5, x##6, x##7, x##8, x##9
#define HUNDRED(x) \
    TEN(x##0), TEN(x##1), TEN(x##2), TEN(x##3), TEN(x##4), TEN(x##5), TEN(x##6), TEN(x##7), TEN(x##8), TEN(x##9)
    int HUNDRED(a), HUNDRED(b), HUNDRED(c), HUNDRED(d);
    BOOST_DESCRIBE_CLASS(Many, (), (HUNDRED(a), HUNDRED(b), HUNDRED(c), HUNDRED(d)), (), ())
};

struct ScriptClassTest : testing::Test {
    TestWorld world;
    ScriptState scripts;
    // Has to stay the last member: members are initialised in order of declaration, and `Make()`
    // uses `scripts` and creates an object in `world`.
    Door& door = *Make();

    Door* Make() {
        // A default fills the last argument: `Slam(3)` runs as `Slam(3, 7)`. The name given here
        // is the one that scripts see, as the binding below is given none.
        Register<Door>("Game.Door").Defaults("Slam", 7).Defaults("Times", 3).Defaults("Tell", 1);
        BindClass<Door>();
        Door& made = SceneObject::Create("Front").AddComponent<Door>();
        scripts.Set("door", &made);
        return &made;
    }
    // Wraps the text in a global function and calls it, so the text consists of statements and
    // needs its own `return`. Its locals end with the call, while globals stay for later calls.
    template <class T = std::string>
    T Eval(const std::string& text) {
        scripts.Run("function Eval() " + text + " end");
        return scripts.Function("Eval").Call<T>();
    }
    // The `pcall` inside the script hands the error back as a result. It catches only what fails
    // while the text runs; a syntax error would leave `Run` as an exception.
    std::string ErrorOf(const std::string& text) {
        return Eval("local ok, e = pcall(function() " + text + " end) return ok and 'no error' or e");
    }
};

TEST_F(ScriptClassTest, OverloadsAreChosenByTheirArguments) {
    auto last = [&](const std::string& call) { return Eval(call + " return door.last"); };
    // No overload takes a single float, so the fraction is cut off and 90.7 becomes 90.
    EXPECT_EQ(last("door:Open(90.7)"), "int 90");
    EXPECT_EQ(last("door:Open('slowly')"), "text slowly");
    EXPECT_EQ(last("door:Open(Int64(5))"), "long 5");
    EXPECT_EQ(last("door:Open(Vector3(1, 2, 3), true)"), "place 3 true");
    EXPECT_EQ(last("door:Slam(3)"), "3x7");
    EXPECT_EQ(last("door:Slam(3, 4)"), "3x4");
    EXPECT_EQ(ErrorOf("door:Open(true)"), "no overload of Game.Door.Open takes (boolean)");
    EXPECT_EQ(ErrorOf("door:Slam()"), "Game.Door.Slam takes 2 arguments, 0 were given");
    // With a colon the object isn't counted, so the string is argument 2. In the next line the
    // object is written as the first argument, which makes the string argument 3.
    EXPECT_EQ(ErrorOf("door:Slam(1, '2')"), "Game.Door.Slam: argument 2 has to be a number, not string");
    EXPECT_EQ(ErrorOf("door.Slam(door, 1, '2')"), "Game.Door.Slam: argument 3 has to be a number, not string");
    const char* withoutObject = "Game.Door.Slam was called without its object; write object:Slam(...), with a colon";
    // Neither nothing nor a number can be the object, so these three calls get the hint about the
    // colon, not a complaint about the number of arguments.
    EXPECT_EQ(ErrorOf("door.Slam()"), withoutObject);
    EXPECT_EQ(ErrorOf("door.Slam(1, 2)"), withoutObject);
    EXPECT_EQ(ErrorOf("door.Slam(1)"), withoutObject);
    EXPECT_EQ(ErrorOf("door:Take()"), "Game.Door.Take can't be called from scripts");
}

TEST_F(ScriptClassTest, FirstOfIndistinguishableOverloadsWins) {
    Register<Twins>("Game.Twins");
    BindClass<Twins>();
    // 3 goes to the first integer overload, while 0.5 has a fraction and goes to the float one.
    EXPECT_EQ(Eval("return Game.Twins.Set(3) .. Game.Twins.Set(0.5)"), "intfloat");
}

TEST_F(ScriptClassTest, AClassMayHaveHundredsOfMembers) {
    Register<Many>("Game.Many");
    BindClass<Many>();
    Many many{};
    many.d99 = 7;
    scripts.Set("many", many);
    // Uses the first and the last member of the list: 3 + 7 = 10.
    EXPECT_EQ(Eval<int>("many.a00 = 3 return many.a00 + many.d99"), 10);
}

TEST_F(ScriptClassTest, CallsReturnTheResultThenOutputArguments) {
    EXPECT_EQ(Eval("local ok, height, middle = door:Measure(4) return tostring(ok) .. height .. tostring(middle)"),
              "true8(1, 2, 3)");
    // Nil may stand in for the output arguments. `select(2, ...)` skips the returned true, which
    // leaves 2 * 4 = 8 in front.
    EXPECT_EQ(Eval<float>("return select(2, door:Measure(4, nil, nil))"), 8);
    EXPECT_EQ(Eval("return table.concat(door:Names({1, 2}), ' ')"), "n1 n2");
    EXPECT_EQ(Eval<int>("return Game.Door.Twice(4)"), 8);
    EXPECT_EQ(Eval<int>("door.keys = 4 return door:Keys()"), 4);
    EXPECT_EQ(ErrorOf("door:Fail()"), "it is locked");
}

TEST_F(ScriptClassTest, ErrorsNameTheWrongListElement) {
    EXPECT_EQ(ErrorOf("door:Names({1, 2, 'x'})"),
              "Game.Door.Names: element 3 of argument 1 has to be a number, not string");
    // Positions are named from the inside out: the offending table is the second element of the
    // second row in argument 1. For a map, as in the next check, the key is quoted instead.
    EXPECT_EQ(ErrorOf("door:Count({{1}, {2, {}}}, {})"),
              "Game.Door.Count: element 2 of element 2 of argument 1 has to be a number, not table");
    EXPECT_EQ(ErrorOf("door:Count({{1}}, {left = 1, right = 'x'})"),
              "Game.Door.Count: element \"right\" of argument 2 has to be a number, not string");
    EXPECT_EQ(ErrorOf("door.numbers = {1, true}"), "element 2 of Game.Door.numbers has to be a number, not boolean");
}

TEST_F(ScriptClassTest, StaticOperationsMayBeCalledThroughAnObject) {
    // A static operation ignores the object before a colon and also works with a dot: 8 + 2 + 2 =
    // 12.
    EXPECT_EQ(Eval<int>("return door:Twice(4) + Game.Door.Twice(1) + door.Twice(1)"), 12);
    // With the default 3 for `by` this is 4 * 3 + 4 * 2 + 1 * 3 = 23.
    EXPECT_EQ(Eval<int>("return door:Times(4) + door:Times(4, 2) + Game.Door.Times(1)"), 23);
    // In the second call `door` is the argument `what` itself and mustn't be dropped as the
    // object.
    EXPECT_EQ(Eval("return door:Tell('x') .. Game.Door.Tell(door) .. door:Tell('x', 2)"), "some1some1some2");
    EXPECT_EQ(ErrorOf("door:Times('x')"), "Game.Door.Times: argument 1 has to be a number, not string");
    EXPECT_EQ(ErrorOf("door:Twice('x')"), "Game.Door.Twice: argument 1 has to be a number, not string");
}

// Has a property `Keys` where its base has an operation of that name.
class Gate : public Door {
public:
    // Hides `ILocked::Keys` and gives 2 + 100 = 102. It isn't in the description below; the
    // registration makes it a property.
    int Keys() const { return keys + 100; }
    bool isOpen() const { return open_; }
    void SetIsOpen(bool value) { open_ = value; }
    BOOST_DESCRIBE_CLASS(Gate, (Door), (isOpen), (), ())

private:
    bool open_ = false;
};

TEST_F(ScriptClassTest, PropertyHidesTheBaseOperationOfItsName) {
    // A getter with a setter gives a property that can be written, a getter alone a read-only one.
    Register<Gate>("Game.Gate").Property<&Gate::isOpen, &Gate::SetIsOpen>("isOpen").Property<&Gate::Keys>("Keys");
    BindClass<Gate>();
    scripts.Set("gate", &SceneObject::Create("Back").AddComponent<Gate>());
    EXPECT_TRUE(Eval<bool>("gate.isOpen = true return gate.isOpen and gate.Keys == 102 and door:Keys() == 2"));
    const Type& gate = TypeOf<Gate>();
    EXPECT_EQ(script::KindOfMember(gate, "isOpen"), "property rw");
    EXPECT_EQ(script::KindOfMember(gate, "Keys"), "property r");
    EXPECT_EQ(script::KindOfMember(gate, "Slam"), "operation");
    EXPECT_EQ(script::KindOfMember(gate, "built"), "static property rw");
    EXPECT_EQ(script::KindOfMember(gate, "onClose"), "");
    // One argument is enough because the default registered for Door also holds for Gate; three
    // exceed the two parameters.
    EXPECT_TRUE(script::OperationTakes(gate, "Slam", 1));
    EXPECT_FALSE(script::OperationTakes(gate, "Slam", 3));
    Eval("Game.Gate.built = 20");
    // The write through the derived class reached the one `Door::built`. `std::exchange` restores
    // 3 whatever the comparison says.
    EXPECT_EQ(std::exchange(Door::built, 3), 20);
}

TEST_F(ScriptClassTest, MissingMemberIsLoggedOnce) {
    // Both reads give nil in all three rounds, yet each missing name is logged a single time.
    EXPECT_TRUE(Eval<bool>("for i = 1, 3 do if door.wide or Game.Door.Make then return false end end return true"));
    EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(HasSubstr("Game.Door has no member \"wide\""),
                                                             HasSubstr("Game.Door has no member \"Make\"")));
    EXPECT_FALSE(Eval<bool>("return Game.Door.isLocked or door.isLocked"));
    EXPECT_THAT(world.TakeComplaints(), testing::IsEmpty()) << "a member whose value is false isn't missing";
}

TEST_F(ScriptClassTest, BindingAClassAgainWithAdditionsThrows) {
    // A class that is already bound refuses additions, while binding it again without them, as
    // below, is allowed.
    EXPECT_THROW(BindClass<Door>({}, [](script::ClassBinding&) {}), InvalidOperation);
    BindClass<Door>();
}

TEST_F(ScriptClassTest, ScriptsWriteTheFieldsOfHostObjects) {
    // `door.lock.code` has to write into the door's own Lock, not into a copy. The enum field
    // takes the number 5 although `BindEnum` hasn't run yet.
    Eval(
        "door.width = 2.5; door.mood = 5; door.lock.code = 9; Game.Door.built = 12; door.enabled = false; "
        "door.neighbour = door");
    EXPECT_EQ(door.width, 2.5f);
    EXPECT_EQ(door.mood, eMood::Wild);
    EXPECT_EQ(door.lock.code, 9);
    EXPECT_EQ(Door::built, 12);
    EXPECT_FALSE(door.enabled());
    EXPECT_EQ(door.neighbour.get(), &door);
    EXPECT_EQ(Eval("return door.name .. door.lock.code .. Game.Door.built"), "Front912");
    EXPECT_EQ(ErrorOf("door.width = 'x'"), "Game.Door.width has to be a number, not string");
    EXPECT_THAT(ErrorOf("door.wide = 1"), HasSubstr("Game.Door has no field \"wide\" that can be written"));
    EXPECT_THAT(ErrorOf("Game.Door.build = 1"), HasSubstr("no static field \"build\""));
    BindEnum<eMood>("Game.eMood");
    EXPECT_EQ(Eval<int>("return Game.eMood.Wild"), 5);
    Door::built = 3;
}

TEST_F(ScriptClassTest, ObjectKeepsItsIdentityUntilItIsDestroyed) {
    EXPECT_TRUE(Eval<bool>("return door:Next(door) == door and door:Shared() == door:Shared()"));
    EXPECT_EQ(Eval("return tostring(door)"), "Door \"Front\"");
    EXPECT_EQ(Eval<Door*>("return door"), &door);
    EXPECT_EQ(Eval<Component*>("return door"), &door);
    // A Door sits on a scene object but isn't one, so this conversion throws, unlike the one to
    // its base Component.
    EXPECT_THROW(Eval<SceneObject*>("return door"), BadArgument);
    EXPECT_EQ(Eval<int>("local copy = door:Copy() copy.code = 4 door:Use(copy) return door.lock.code"), 4);
    EXPECT_EQ(ErrorOf("door:Next(nil)"), "Game.Door.Next: argument 1 has to be a Game.Door, not nil");
    // `kept` shares ownership of the Lock, which therefore outlives the door. The weak pointer
    // below watches it without becoming an owner.
    Eval("kept = door:Shared() kept.code = 8");
    std::weak_ptr<Lock> shared = door.shared;
    DestroyImmediate(door.sceneObject());
    world.Frames(1);
    EXPECT_FALSE(shared.expired());
    EXPECT_EQ(Eval<int>("return kept.code"), 8);
    Eval("kept = nil");
    // Clearing the global only drops a reference; the Lock is freed when the collector finalises
    // the script's value.
    scripts.Collect();
    EXPECT_TRUE(shared.expired());
    EXPECT_EQ(ErrorOf("door:Open(1)"), "a destroyed Game.Door was used");
    EXPECT_EQ(ErrorOf("return door.width"), "a destroyed Game.Door was used");
    // Unlike calls and field reads, `tostring` still answers for a destroyed object.
    EXPECT_EQ(Eval("return tostring(door)"), "destroyed Door");
}

TEST_F(ScriptClassTest, ScriptFunctionsBecomeHostCallbacks) {
    Eval("sum = 0; door.onOpen = function(degrees) sum = sum + degrees end; door:Open(30)");
    EXPECT_EQ(Eval<int>("return sum"), 30);
    // `Callback` binds `counter` as `self`; the delegate passes only the degrees.
    Eval(
        "counter = {n = 0} function counter:Add(d) self.n = self.n + d end door.onOpen = Callback(counter.Add, "
        "counter) door:Open(5)");
    EXPECT_EQ(Eval<int>("return counter.n"), 5);
    // Called once through the host's delegate and once directly: 5 + 2 + 3 = 10.
    Eval("door.onOpen(2) Callback(counter.Add, counter)(3)");
    EXPECT_EQ(Eval<int>("return counter.n"), 10);
    Eval("door.onOpen = nil");
    EXPECT_FALSE(door.onOpen);
    // The error travels from the callback through the C++ `Open` back to the script's `pcall`.
    EXPECT_THAT(ErrorOf("door.onOpen = function() error('in callback') end door:Open(5)"), HasSubstr("in callback"));
}

TEST_F(ScriptClassTest, ValuesPassThroughTheHostUnchanged) {
    // `ipairs` stops at the first nil, so nil is checked apart from the list.
    EXPECT_TRUE(Eval<bool>(R"(
        local values = {1.5, 'text', true, door, Vector3(1, 2, 3), Vector2(1, 2), Int64(3), {}, print, door:Shared()}
        for i, value in ipairs(values) do if door:Echo(value) ~= value then return false end end
        return door:Echo(nil) == nil)"));
}

TEST_F(ScriptClassTest, DestroyedObjectsReachTheHostAndScriptsAsNil) {
    // `door.lock` lives inside the door, so destroying the door ends that value too.
    Eval("kept, lock, list = door, door.lock, {1, door, door.lock}");
    DestroyImmediate(door.sceneObject());
    world.Frames(1);
    EXPECT_TRUE(scripts.Table("_G").Get<Variant>("kept").As<Component*>() == nullptr);
    EXPECT_TRUE(scripts.Table("_G").Get<Variant>("lock").As<Component*>() == nullptr);
    // Reads the table into a host list and pushes that list back, so destroyed entries return as
    // nil while the 1 keeps its place.
    scripts.SetFunction("Echo", [](lua_State* state) {
        script::Push(state, script::GetNestedList(state, 1));
        return 1;
    });
    EXPECT_EQ(Eval("local back = Echo(list) return back[1] .. type(back[2]) .. type(back[3])"), "1nilnil");
}

struct Plate : Asset {
    BOOST_DESCRIBE_CLASS(Plate, (Asset), (), (), ())
};

TEST_F(ScriptClassTest, AssetLivesAsLongAsAScriptHoldsIt) {
    Register<Plate>("Game.Plate");
    BindClass<Plate>();
    Ref<Plate> plate;
    {
        // Owns the asset just within this block. `plate` only observes, so afterwards the script's
        // global alone keeps the asset alive, until it is cleared and collected.
        Strong<Plate> made = MakeAsset<Plate>();
        plate = made.get();
        scripts.Set("plate", made.get());
    }
    EXPECT_TRUE(plate);
    scripts.Run("plate = nil collectgarbage() collectgarbage()");
    EXPECT_FALSE(plate);
}

}  // namespace
}  // namespace engine
