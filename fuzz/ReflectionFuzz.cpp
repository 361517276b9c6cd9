// Lines typed into the reflection console. Each must get a reply, and no object may be corrupted.
#include "client/debug/reflection/Debugger.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/core/World.h"
#include "engine/text/Text.h"

using namespace client;

namespace {

// Sample component whose described members range from a narrow integer to containers, nested
// structs, a reference, a static and a method, so that console lines can reach each of these
// kinds.
struct Chest : Component {
    struct Lock {
        int strength = 3;
        BOOST_DESCRIBE_CLASS(Lock, (), (strength), (), ())
    };
    int8_t small = 1;
    double weight = 2.5;
    std::string label = "gold";
    Vec3 place;
    std::vector<int> l{7, 8};
    std::map<std::string, int> prices{{"sword", 30}};
    std::vector<Lock> locks{{1}, {2}};
    Ref<Chest> next;
    static inline int total = 2;
    int Sum(int a, const std::vector<int>& more) {
        // Adds as unsigned because signed overflow is undefined. INT_MAX plus 1 becomes INT_MIN.
        for (int each : more) a = int(uint32_t(a) + uint32_t(each));
        return a;
    }
    BOOST_DESCRIBE_CLASS(Chest, (Component), (small, weight, label, place, l, prices, locks, next, total, Sum), (), ())
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // Never deleted, so no destructor of the world runs at exit.
    static World& world = *new World;
    Log::echo = false;
    Register<Chest>("Test.Chest");
    Chest& chest = SceneObject::Create("chest").AddComponent<Chest>();
    // The chest refers to itself, so a path such as a.next.next can go on without end.
    chest.next = &chest;
    ReflectionDebugger::Debugger debugger;
    debugger.RegisterCommands();
    debugger.SetVariable("a", "a", &chest);
    for (const std::string& line : Split({reinterpret_cast<const char*>(data), size}, '\n')) debugger.Parse(line);
    DestroyImmediate(chest.sceneObject());
    // The variable a was set to the chest that has just been destroyed, so this line reaches for a
    // dead object.
    debugger.Parse("a.l[0]");
    world.Frame(0.01f);
    return 0;
}
