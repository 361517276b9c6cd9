// A component that is reused from a pool must be like new. This test adds each registered component to a small model,
// uses it in every way that it offers, returns it to the pool and takes it out again. From then on it must behave like
// a copy that was never used. TWO_LIVES=Class tests a single class. Overhead displays have their own pools; tests/hud
// tests those.
#include "client/Client.h"
#include "client/assets/pools/PoolManager.h"
#include "client/assets/pools/PooledAsset.h"
#include "engine/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/core/TreeBuilder.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/math/Random.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/text/Text.h"
#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"
#include "tests/SeenTree.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

// Sets the field to a value other than its current one.
void Change(const Field& field, void* owner) {
    using Kind = Type::Kind;
    const Kind kind = field.type->kind;
    if (field.isStatic || !field.isWritable || !field.isPublic) return;
    if (kind == Kind::Bool)
        field.Set(owner, !field.Get(owner).As<bool>());
    else if (kind == Kind::Text)
        field.Set(owner, "changed");
    else if (kind >= Kind::Int8 && kind <= Kind::Double)
        field.Set(owner, field.Get(owner).As<int>() == 1 ? 2 : 1);
}

// Returns the simplest arguments for the operation, or nullopt if this test can't create one of them.
std::optional<Variant::List> ArgumentsFor(const Operation& operation, SceneObject& part) {
    Variant::List arguments;
    for (const std::type_info* each : operation.parameters) {
        const Type* known = Type::Find(*each);
        if (*each == typeid(std::string))
            arguments.emplace_back("x");
        else if (*each == typeid(Vec3))
            arguments.emplace_back(Vec3::one);
        else if (*each == typeid(Transform))
            arguments.emplace_back(&part.transform());
        else if (*each == typeid(SceneObject))
            arguments.emplace_back(&part);
        else if (known && known->kind >= Type::Kind::Bool && known->kind <= Type::Kind::Enum)
            arguments.emplace_back(1);
        else
            return std::nullopt;
    }
    return arguments;
}

void UseInEveryWay(Component& component, SceneObject& part) {
    const auto attempt = [](auto step) {
        try {
            step();
        } catch (const std::exception&) {  // Some components need more than this test provides.
        }
    };
    const Ref<Component> self = &component;
    const Ref<SceneObject> other = &part;
    void* const whole = dynamic_cast<void*>(&component);
    for (const Field& field : component.type().fields) attempt([&] { Change(field, whole); });
    for (const Operation& operation : component.type().operations) {
        if (!self || !other) return;
        if (operation.isStatic || !operation.isPublic || !operation.call) continue;
        if (auto arguments = ArgumentsFor(operation, part)) attempt([&] { operation.Call(whole, *arguments); });
    }
}

struct TwoLivesTest : testing::Test {
    ScratchFolder folder;  // Some components write files.
    const fs::path before = fs::current_path();
    std::unique_ptr<Device> device = Device::OffScreen(8, 8);
    TestWorld world;

    TwoLivesTest() {
        fs::current_path(folder.path());
        InstallEngine(world, *device, AudioMixer::Output::Silence);
        InstallClient();
    }
    ~TwoLivesTest() {
        CleanUp();
        fs::current_path(before);
    }

    void CleanUp() {
        for (const std::unique_ptr<Scene>& scene : Scenes::all())
            while (!scene->roots().empty()) DestroyImmediate(*scene->roots().back());
        while (!Scenes::persistent().roots().empty()) DestroyImmediate(*Scenes::persistent().roots().back());
        Tweens::Clear();
        Time::SetScale(1);
        world.TakeComplaints();
    }

    static Strong<Template> Figure(const Type& type) {
        TreeBuilder builder(nullptr, nullptr);
        SceneObject& figure = builder.AddObject("figure", nullptr, TypeOf<RectTransform>());
        SceneObject& part = builder.AddObject("part", &figure.transform());
        for (SceneObject* each : {&figure, &part}) {
            Component& drawn = TreeBuilder::AddComponent(*each, TypeOf<MeshRenderer>());
            dynamic_cast<Renderer&>(drawn).SetSharedMaterials({MakeAsset<Material>(nullptr)});
            TreeBuilder::AddComponent(*each, TypeOf<ParticleSystem>());
        }
        for (const Type* each : {&TypeOf<Animator>(), &TypeOf<PooledAssetOwnerBriskBehaviour>(), &type})
            TreeBuilder::AddComponent(figure, *each);
        builder.Finish();
        return MakeAsset<Template>(figure);
    }

    // Uses the component `lives` times from the pool and returns what could be observed the last time.
    std::string Live(const Type& type, int lives) {
        const Strong<Template> figure = Figure(type);
        SpawnPool& pool = PoolManager::Create("[Pool]TwoLives");
        auto copies = std::make_unique<PrefabPool>(figure->root().transform());
        copies->prefabPoolName = "figure";
        copies->preloadAmount = 0;
        pool.CreatePrefabPool(std::move(copies));
        std::string seen;
        while (lives-- > 0) {
            seen.clear();
            Random::Shared() = Random(1);
            SceneObject& taken = pool.Spawn(figure->root().transform())->sceneObject();
            const Ref<SceneObject> copy = &taken;
            const PooledAssetPtr wrapper = PooledAsset::Create<PooledAsset>(pool, taken);
            const auto look = [&](std::string_view when) {
                seen += fmt::format("\n--- {}: {}", when, copy ? SeenOf(*copy) : "gone");
            };
            look("as it comes");
            world.Frame(0.05f);
            look("a frame later");
            if (Component* component = copy ? copy->GetComponent(type) : nullptr)
                UseInEveryWay(*component, copy->transform().Child(0).sceneObject());
            look("used");
            world.Frame(0.05f);
            look("a frame later");
            wrapper->Despawn();
        }
        CleanUp();
        return seen;
    }

    // Returns the first difference between a reused and a new component, or an empty text. Differences that also exist
    // between two new components are ignored: they come from chance or the clock.
    std::string Remembered(const Type& type) {
        const std::string used = Live(type, 2), fresh = Live(type, 1);
        if (used == fresh) return "";
        const std::vector<std::string> ours = Split(used, ' '), theirs = Split(fresh, ' '),
                                       others = Split(Live(type, 1), ' ');
        for (size_t i = 0; i < ours.size(); ++i)
            if (i >= theirs.size() || (ours[i] != theirs[i] && i < others.size() && theirs[i] == others[i]))
                return fmt::format("{} {} {}, not {}", ours[i > 2 ? i - 2 : 0], ours[i > 1 ? i - 1 : 0], ours[i],
                                   i < theirs.size() ? theirs[i] : "");
        return ours.size() < theirs.size() ? "it lacks something" : "";
    }
};

TEST_F(TwoLivesTest, ReusedComponentsBehaveLikeNewOnes) {
    const char* const only = std::getenv("TWO_LIVES");
    for (const Type& type : Type::All()) {
        if (!type.isRegistered || !type.make || !type.Is(TypeOf<Component>()) || type.Is(TypeOf<Transform>())) continue;
        // The component LoadScene would open another map.
        if (type.shortName == "LoadScene" || (only && type.shortName != only)) continue;
        EXPECT_EQ(Remembered(type), "") << type.fullName;
    }
}

}  // namespace
}  // namespace client
