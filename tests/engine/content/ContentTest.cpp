// Bundles and their assets, with real archives.
#include "engine/content/Assets.h"
#include "engine/content/Bundle.h"
#include "engine/content/Manifest.h"
#include "engine/content/SceneFile.h"
#include "engine/content/Template.h"
#include "engine/content/TextAsset.h"
#include "engine/core/MainThread.h"
#include "engine/core/Naming.h"
#include "engine/core/SavedEvent.h"
#include "tests/WaitUntil.h"
#include "tests/engine/content/PackBundle.h"
#include "tests/engine/core/TestWorld.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Sheet : Asset {
    int rows = 1;
    Ref<Sheet> next;
    BOOST_DESCRIBE_CLASS(Sheet, (Asset), (rows, next), (), ())
};

struct Lever : Component {
    float force = 1;
    Ref<Transform> door;
    Ref<Lever> other;
    std::vector<Ref<SceneObject>> things;
    Strong<TextAsset> label;
    Strong<Sheet> sheet;
    Ref<SceneObject> spare;
    SavedEvent pulled;
    int awake = 0;
    std::string heard;
    void Awake() override { ++awake; }
    void Hear(const std::string& what) { heard += what; }
    void Meet(SceneObject& whom) { heard += whom.name() + " "; }
    void Join(Lever* lever) { heard += fmt::format("{} ", lever->force); }
    void Ring() { heard += "ring "; }
    void Ring(bool loudly) { heard += loudly ? "RING " : "hush "; }
    void Pull() { pulled.Invoke(); }
    BOOST_DESCRIBE_CLASS(Lever, (Component),
                         (force, door, other, things, label, sheet, spare, pulled, Hear, Meet, Join, (void())Ring,
                          (void(bool))Ring, Pull),
                         (), ())
};

struct Board : Transform {
    float width = 1;
    BOOST_DESCRIBE_CLASS(Board, (Transform), (width), (), ())
};

const char* lamp = R"({
    "tag": "Player", "layer": 4, "position": [1, 2, 3], "rotation": [0, 90, 0],
    "components": {"Lever": [{"force": 5, "door": "Door", "other": {"object": ".", "index": 1}, "things": [".", "#bulb", "/lamp/Door"],
                              "label": "note", "sheet": {"Test.Sheet": {"rows": 4}}, "spare": "@other.ab:chair"},
                             {"enabled": false}],
                   "Unheard": {"of": 1}},
    "children": [{"name": "Door", "active": false}, {"name": "Bulb", "id": "bulb"}]})";

struct ContentTest : testing::Test {
    TestWorld world;
    ContentTest() {
        Time::SetRealTime(0);  // In these tests loading takes no time, unless one sets another clock.
        AddContentKinds();
        Register<Lever>("Test.Lever");
        Register<Sheet>("Test.Sheet");
        Register<Board>("Test.Board");
    }
    ~ContentTest() {
        for (Bundle* bundle : Bundle::All()) bundle->Unload(UnloadAssets::Yes);
    }
    Bundle* Open(const std::string& name, const std::vector<PackedItem>& items) {
        return Bundle::Open(PackBundle(name, items), name);
    }
};

TEST_F(ContentTest, TemplatesAreReadFromBundlesAndInstantiated) {
    Open("other.ab", {{"chair", "template", "{}", ""}});
    Bundle* bundle = Open("props.ab", {{"lamp", "template", lamp, ""}, {"note", "text", "小", ""}});
    Template* model = bundle->Load<Template>();
    ASSERT_TRUE(model);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("\"Unheard\"")));
    Lever& lever = *model->root().GetComponent<Lever>();
    EXPECT_EQ(lever.force, 5);
    EXPECT_EQ(lever.door->name(), "Door");
    EXPECT_EQ(lever.label->text(), "小");
    EXPECT_EQ(lever.spare->name(), "chair");
    EXPECT_EQ(lever.awake, 0);
    EXPECT_FALSE(SceneObject::FindComponent<Lever>());

    SceneObject& live = Instantiate(*model);
    Lever& copy = *live.GetComponent<Lever>();
    EXPECT_EQ(live.name(), "lamp(Clone)");
    EXPECT_EQ(live.tag(), "Player");
    EXPECT_EQ(live.layer(), 4);
    EXPECT_EQ(live.transform().position(), (Vec3{1, 2, 3}));
    EXPECT_EQ(copy.awake, 1);
    EXPECT_FALSE(copy.other->enabled());
    EXPECT_EQ(copy.other, Ref<Lever>(live.GetComponents<Lever>()[1]));
    EXPECT_THAT(copy.things,
                ElementsAre(&live, &live.transform().Child(1).sceneObject(), &live.transform().Child(0).sceneObject()));
    EXPECT_EQ(copy.sheet->rows, 4);
    // both refer to the same template: templates of other bundles aren't copied along
    EXPECT_EQ(copy.spare, lever.spare);
}

TEST_F(ContentTest, SavedEventsCallTheOperationsOfTheCopy) {
    Strong<Template> model = Template::FromJson(R"({"components": {"Lever": {"pulled": {"calls": [
        {"target": "Ear", "operation": "Hear", "argument": "fixed "}, {"target": "Ear", "operation": "Hear"},
        {"target": "Ear", "operation": "Sing"}, {"target": "Ear", "operation": "Hear", "argument": 3}]}}},
        "children": [{"name": "Ear", "components": {"Lever": {}}}]})");
    SceneObject& live = Instantiate(*model);
    live.GetComponent<Lever>()->pulled.Invoke({"passed"});
    EXPECT_EQ(live.transform().Child(0).GetComponent<Lever>()->heard, "fixed passed");
    EXPECT_EQ(model->root().transform().Child(0).GetComponent<Lever>()->heard, "");
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre(HasSubstr("no operation \"Sing\""), HasSubstr("can't be read as a text")));
}

TEST_F(ContentTest, SavedEventsPassObjectsAndPickTheMatchingOverload) {
    Strong<Template> model = Template::FromJson(R"({"components": {"Lever": {"pulled": {"calls": [
        {"target": ".", "operation": "Meet", "argument": {"object": "Bulb"}},
        {"target": ".", "operation": "Join", "argument": {"object": "Bulb"}}, {"target": ".", "operation": "Ring"}]}}},
        "children": [{"name": "Bulb", "components": {"Lever": {"force": 7}}}]})");
    Lever& lever = *Instantiate(*model).GetComponent<Lever>();
    // The child is renamed in the copy only, to distinguish it from the template's own child.
    lever.transform().Child(0).sceneObject().SetName("glow");
    lever.pulled.Invoke({0.5f});
    EXPECT_EQ(lever.heard, "glow 7 ring ");
    lever.pulled.calls.erase(lever.pulled.calls.begin(), lever.pulled.calls.begin() + 2);
    lever.pulled.Invoke({true});
    EXPECT_EQ(lever.heard, "glow 7 ring RING ");
}

TEST_F(ContentTest, NestedTemplateMayGetAnotherKindOfTransform) {
    Bundle* bundle = Open("a.ab", {{"outer", "template", R"({"template": "plain", "position": [0, 3, 0],
                                        "components": {"Board": {"width": 5}}})"},
                                   {"plain", "template", R"({"components": {"Lever": {"door": "."}},
                                        "children": [{"name": "Knob"}]})"}});
    SceneObject& live = Instantiate(*bundle->Load<Template>());
    EXPECT_EQ(live.components().size(), 2u);
    EXPECT_EQ(dynamic_cast<Board&>(live.transform()).width, 5);
    EXPECT_EQ(live.transform().position().y, 3);
    EXPECT_EQ(live.transform().Find("Knob")->parent(), &live.transform());
    EXPECT_EQ(live.GetComponent<Lever>()->door.get(), &live.transform());
}

TEST_F(ContentTest, EventsThatCallEachOtherEndlesslyAreStopped) {
    Strong<Template> model = Template::FromJson(R"({"components": {"Lever": {"pulled": {"calls": [
        {"target": ".", "operation": "Pull"}, {"target": ".", "operation": "Pull"}]}}}})");
    Lever& lever = *Instantiate(*model).GetComponent<Lever>();
    for (int time = 0; time < 2; ++time) {
        lever.Pull();
        EXPECT_THAT(world.TakeComplaints(),
                    ElementsAre("the calls of saved events trigger each other endlessly, so they are stopped"));
    }
}

TEST_F(ContentTest, AssetsAreFoundByNameAndTypeIgnoringCase) {
    Bundle* bundle = Open("a.ab", {{"First", "text", "1", ""},
                                   {"dotted.name", "text", "2", ""},
                                   {"First", "data", R"({"Test.Sheet": {"rows": 7}})", "Test.Sheet"}});
    EXPECT_EQ(bundle->Load<TextAsset>()->text(), "1");
    EXPECT_EQ(bundle->Load<TextAsset>("DOTTED.NAME")->text(), "2");
    EXPECT_EQ(bundle->Load<Sheet>("first")->rows, 7);
    EXPECT_EQ(bundle->Load<TextAsset>("first"), bundle->Load<TextAsset>("FIRST"));
    EXPECT_EQ(bundle->LoadAll<Asset>().size(), 3u);
    EXPECT_FALSE(bundle->Load<Sheet>("nothing"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("a.ab has no Test.Sheet \"nothing\""));
}

TEST_F(ContentTest, CyclicReferencesLoadAndUnresolvedOnesAreLogged) {
    Bundle* bundle = Open("a.ab", {{"one", "data", R"({"Test.Sheet": {"next": "two"}})", "Test.Sheet"},
                                   {"two", "data", R"({"Test.Sheet": {"next": "one"}})", "Test.Sheet"},
                                   {"lost", "data", R"({"Test.Sheet": {"next": "b.ab:one"}})", "Test.Sheet"},
                                   {"snake", "template", R"({"children": [{"template": "snake"}]})", ""}});
    Sheet* one = bundle->Load<Sheet>("one");
    EXPECT_EQ(one->next->next.get(), one);
    EXPECT_FALSE(bundle->Load<Sheet>("lost")->next);
    EXPECT_THAT(world.TakeComplaints(),
                ElementsAre("lost refers to Test.Sheet \"b.ab:one\", which belongs to a bundle that isn't open"));
    EXPECT_TRUE(bundle->Load<Template>("snake"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("a.ab: snake contains itself", HasSubstr("is missing")));
}

TEST_F(ContentTest, BundleUnloadDestroysAssetsOrLeavesReferencedOnes) {
    Bundle* bundle = Open("a.ab", {{"one", "text", "1", ""},
                                   {"two", "text", "2", ""},
                                   {"lamp", "template", "{\"components\": {\"Lever\": {}}}", ""}});
    Strong<TextAsset> one = bundle->Load<TextAsset>("one");
    Ref<TextAsset> two = bundle->Load<TextAsset>("two");
    Ref<Template> model = bundle->Load<Template>();
    Lever& lever = *Instantiate(*model).GetComponent<Lever>();
    lever.spare = &model->root();  // A live component now references the template.
    bundle->Unload(UnloadAssets::No);
    EXPECT_FALSE(Bundle::Find("a.ab"));
    EXPECT_TRUE(one && two && model);
    EXPECT_EQ(Assets::UnloadUnreferenced().count, 1u);
    EXPECT_TRUE(one && model);
    EXPECT_FALSE(two);
    lever.pulled.calls.push_back({nullptr, "", Variant::List{model.get()}});
    lever.spare = nullptr;
    EXPECT_EQ(Assets::UnloadUnreferenced().count, 0u);
    lever.pulled.calls.clear();
    EXPECT_EQ(Assets::UnloadUnreferenced().count, 1u);
    EXPECT_FALSE(model);

    bundle = Open("b.ab", {{"lamp", "template", "{}", ""}, {"three", "text", "3", ""}});
    Strong<Template> lamp = bundle->Load<Template>();
    Ref<SceneObject> root = &lamp->root();
    Ref<TextAsset> three = bundle->Load<TextAsset>();
    bundle->Unload(*three);
    EXPECT_FALSE(three);
    EXPECT_TRUE(bundle->Load<TextAsset>("three"));
    bundle->Unload(UnloadAssets::Yes);
    EXPECT_FALSE(lamp);
    EXPECT_FALSE(root);
    EXPECT_THROW(Instantiate(*lamp), MissingObject);
}

TEST_F(ContentTest, UnreferencedAssetsAreUnloadedOverSeveralFrames) {
    std::vector<PackedItem> items;
    for (const char* name : {"litter", "passed on", "asked for", "wanted late"})
        items.push_back({name, "text", "", ""});
    Bundle* bundle = Open("a.ab", items);
    std::vector<Ref<TextAsset>> notes;
    for (const PackedItem& item : items) notes.emplace_back(bundle->Load<TextAsset>(item.name));
    std::vector<Lever*> levers;
    for (int i = 0; i < 64; ++i) {
        levers.push_back(&SceneObject::Create("lever").AddComponent<Lever>());
        levers.back()->pulled.calls.resize(1);
    }
    const auto hold = [&](size_t lever, TextAsset* note) { levers[lever]->pulled.calls[0].argument = note; };
    hold(0, notes[1].get());
    // This clock says at every check that the frame's time is used up, so each frame does as little as possible.
    levers[0]->StartSequence(Assets::UnloadInSteps([] { return 0.0; }));
    int frames = 0;
    for (; notes[0] && frames < 100; ++frames) {
        hold(frames % 2 ? 0 : 63, notes[1].get());
        hold(frames % 2 ? 63 : 0, nullptr);
        if (frames == 3) hold(5, bundle->Load<TextAsset>("asked for"));
        if (frames == 5)  // By now the running clean-up has scanned all components.
            SceneObject::Create("new").AddComponent<Lever>().label = bundle->Load<TextAsset>("wanted late");
        world.Frame(0.01f);
    }
    EXPECT_GT(frames, 6) << "the work is spread over several frames";
    EXPECT_LT(frames, 100);
    EXPECT_TRUE(notes[1] && notes[2] && notes[3]);
}

// In whichever frame of a running clean-up a window is opened, the assets that it references stay loaded.
TEST_F(ContentTest, AssetsReferencedByANewWindowSurviveARunningCleanUp) {
    for (int i = 0; i < 64; ++i) SceneObject::Create("passer-by");
    for (int moment = 0; moment < 20; ++moment)
        for (const bool isAsync : {false, true}) {
            SCOPED_TRACE(fmt::format("frame {}, async {}", moment, isAsync));
            Bundle* bundle =
                Open("a.ab", {{"window", "template", R"({"components": {"Lever": {"spare": "@a.ab:cell"}}})", ""},
                              {"cell", "template", "{}", ""},
                              {"litter", "text", "", ""}});
            bundle->Load<Template>("window");
            const Ref<TextAsset> litter = bundle->Load<TextAsset>("litter");
            SceneObject& owner = SceneObject::Create("owner");
            owner.AddComponent<Lever>().StartSequence(Assets::UnloadInSteps([] { return 0.0; }));
            Lever* window = nullptr;
            for (int frame = 0; litter || frame < 40; ++frame) {
                ASSERT_LT(frame, 100);
                if (frame == moment) {
                    Asset* model = isAsync ? bundle->LoadAsync("window", typeid(Template))->asset() : nullptr;
                    window = Instantiate(model ? dynamic_cast<Template&>(*model) : *bundle->Load<Template>("window"))
                                 .GetComponent<Lever>();
                }
                world.Frame(0.01f);
            }
            EXPECT_TRUE(window->spare);
            DestroyImmediate(window->sceneObject());
            DestroyImmediate(owner);
            bundle->Unload(UnloadAssets::Yes);
        }
}

TEST_F(ContentTest, BundlesAndAssetsLoadOnWorkerThreads) {
    AssetKinds::Add<TextAsset>(
        "shout", [](AssetFile& file) { file.prepared = std::string(file.text()) + "!"; },
        [](AssetFile& file) { return MakeAsset<TextAsset>(ToBytes(std::any_cast<std::string>(file.prepared))); });
    ScratchFolder folder;
    Bytes padded = ToBytes("some bytes before"), content = PackBundle("a.ab", {{"hey", "shout", "hey", ""}});
    padded.insert(padded.end(), content.begin(), content.end());
    WriteAtomically(folder / "a.ab", padded);
    auto finish = [&](auto& request) {
        while (!request->isDone()) world.Frame(0.001f);
    };
    auto opening = Bundle::OpenAsync(folder / "a.ab", 17);
    finish(opening);
    auto loading = opening->bundle()->LoadAsync("hey", typeid(TextAsset));
    EXPECT_FALSE(loading->isDone());
    finish(loading);
    EXPECT_EQ(static_cast<TextAsset*>(loading->asset())->text(), "hey!");
    EXPECT_TRUE(opening->bundle()->LoadAsync("hey", typeid(TextAsset))->isDone());
    auto missing = Bundle::OpenAsync(folder / "b.ab");
    finish(missing);
    EXPECT_FALSE(missing->bundle());
    EXPECT_FALSE(Bundle::Open(ToBytes("no archive"), "c.ab"));
    EXPECT_EQ(world.TakeComplaints().size(), 2u);
}

TEST_F(ContentTest, ScriptsNeedNotWaitWhileWorkersReadLargeFilesOfTheBundle) {
    using Clock = std::chrono::steady_clock;
    Bundle* bundle = Open("a.ab", {{"large", "text", std::string(50'000'000, ' ')}, {"small", "text", "ho"}});
    const auto secondsFor = [](auto work) {
        const auto begin = Clock::now();
        work();
        return std::chrono::duration<double>(Clock::now() - begin).count();
    };
    const double whole = secondsFor([&] { bundle->ReadFile("large", "text"); });
    const auto loading = bundle->LoadAsync("large", typeid(TextAsset));
    std::this_thread::sleep_for(std::chrono::milliseconds(5));  // a worker is reading the large file now
    EXPECT_LT(secondsFor([&] { EXPECT_EQ(bundle->Load<TextAsset>("small")->text(), "ho"); }), whole / 2);
    EXPECT_TRUE(WaitUntil([&] { return loading->isDone(); }, [&] { world.Frame(0); }));
    EXPECT_EQ(static_cast<TextAsset*>(loading->asset())->text().size(), 50'000'000u);
}

TEST_F(ContentTest, ReferencedAssetsArePreparedOnWorkerThreads) {
    static std::atomic<int> prepared, onMainThread;
    prepared = onMainThread = 0;
    AssetKinds::Add<TextAsset>(
        "heavy",
        [](AssetFile& file) {
            ++prepared;
            onMainThread += IsMainThread();
            file.prepared = std::move(file.bytes);
        },
        [](AssetFile& file) { return MakeAsset<TextAsset>(std::any_cast<Bytes&&>(std::move(file.prepared))); });
    Open("far.ab", {{"sign", "heavy", "far"}});
    Bundle* bundle = Open("a.ab", {{"near", "heavy", "near"},
                                   {"inner", "template", R"({"components": {"Lever": {"label": "far.ab:sign"}}})"},
                                   {"outer", "template",
                                    R"({"components": {"Lever": {"label": "near"}},
                                        "children": [{"template": "@inner"}]})"}});
    const auto load = [&](const char* name) {
        auto request = bundle->LoadAsync(name, typeid(Template));
        EXPECT_TRUE(WaitUntil([&] { return request->isDone(); }, [&] { world.Frame(0.01f); }));
        return static_cast<Template*>(request->asset());
    };
    Template* outer = load("outer");
    ASSERT_TRUE(outer);
    EXPECT_EQ(outer->root().GetComponent<Lever>()->label->text(), "near");
    EXPECT_EQ(outer->root().transform().children()[0]->GetComponent<Lever>()->label->text(), "far");
    EXPECT_EQ(prepared, 2);
    EXPECT_EQ(onMainThread, 0);
    bundle->Unload(*outer);
    load("outer");
    EXPECT_EQ(prepared, 2) << "assets that are loaded already aren't prepared again";

    Open("town.ab",
         {{"Town", "scene", R"({"objects": [{"name": "Lamp", "components": {"Lever": {"label": "wide"}}}]})"},
          {"wide", "heavy", std::string(2 << 20, 'w')}});
    auto town = Scenes::Load("Town");
    EXPECT_TRUE(WaitUntil([&] { return town->isDone(); }, [&] { world.Frame(0.01f); }));
    EXPECT_EQ(SceneObject::Find("Lamp")->GetComponent<Lever>()->label->text().size(), 2u << 20);
    EXPECT_EQ(prepared, 3);
    EXPECT_EQ(onMainThread, 0) << "a map's large files must not hold up the main thread";
}

TEST_F(ContentTest, ScenesAreFoundInOpenBundles) {
    Layers::Declare({{7, "WALL"}});
    Open("scenes.ab",
         {{"Town", "scene", R"({"objects": [
        {"name": "Wall", "layer": "WALL", "components": {"Lever": {"door": "/House/Door"}}},
        {"name": "House", "children": [{"name": "Door"}]},
        {"template": "post", "name": "Post", "position": [5, 0, 0], "components": {"Lever": {"force": 9}}}]})",
           ""},
          {"post", "template", R"({"scale": [2, 2, 2], "components": {"Lever": {"force": 3, "door": "."}}})", ""}});
    Scenes::Load("Town");
    world.Frame(0.01f);
    SceneObject* wall = SceneObject::Find("Wall");
    ASSERT_TRUE(wall);
    EXPECT_EQ(wall->layer(), 7);
    EXPECT_EQ(wall->GetComponent<Lever>()->door->name(), "Door");
    EXPECT_EQ(wall->GetComponent<Lever>()->awake, 1);
    SceneObject* post = SceneObject::Find("Post");
    EXPECT_EQ(post->transform().lossyScale(), (Vec3{2, 2, 2}));
    EXPECT_EQ(post->GetComponents<Lever>().size(), 1u);
    EXPECT_EQ(post->GetComponent<Lever>()->force, 9);
    EXPECT_EQ(post->GetComponent<Lever>()->door, Ref<Transform>(&post->transform()));
}

TEST_F(ContentTest, SceneLoadIsSpreadOverFramesWhileTheOldSceneStays) {
    AssetKinds::Add<TextAsset>("slow", [](AssetFile& file) {
        Time::SetRealTime(Time::realTime() + 0.003);
        return MakeAsset<TextAsset>(std::move(file.bytes));
    });
    std::string objects;
    std::vector<PackedItem> items;
    for (int i = 0; i < 8; ++i) {
        objects += fmt::format(R"({}{{"name": "Lamp {}", "components": {{"Lever": {{"label": "s{}"}}}}}})",
                               i ? "," : "", i, i);
        items.push_back({fmt::format("s{}", i), "slow", "light", ""});
    }
    items.push_back({"Town", "scene", fmt::format(R"({{"objects": [{}]}})", objects), ""});
    Bundle* bundle = Open("scenes.ab", items);
    SceneObject::Create("Old lamp").AddComponent<Lever>();
    static int prepared = 0;
    SceneFile::AddPreparation<Lever>([](Lever&) -> JobHandle {
        ++prepared;
        return nullptr;
    });

    auto load = Scenes::Load("Town");
    std::vector<float> seen{0};
    for (; !load->isDone() && seen.size() < 20; seen.push_back(load->progress())) {
        EXPECT_TRUE(SceneObject::Find("Old lamp"));
        EXPECT_FALSE(SceneObject::Find("Lamp 0"));
        Assets::UnloadUnreferenced();  // Assets that the half-loaded scene already references must stay.
        world.Frame(0.01f);
        EXPECT_GT(load->progress(), seen.back());
    }
    EXPECT_EQ(seen.size(), 6u) << "two of the eight objects per frame, then the preparation jobs";
    EXPECT_EQ(prepared, 8);
    EXPECT_FALSE(SceneObject::Find("Old lamp"));
    EXPECT_EQ(SceneObject::Find("Lamp 7")->GetComponent<Lever>()->label->text(), "light");
    EXPECT_EQ(SceneObject::Find("Lamp 0")->GetComponent<Lever>()->label->text(), "light");

    auto broken = Scenes::Load("Town", LoadMode::Added);
    auto next = Scenes::Load("Town", LoadMode::Added);
    bundle->Unload(UnloadAssets::Yes);
    bundle = Open("scenes.ab", items);
    world.Frame(0.01f);
    bundle->Unload(UnloadAssets::Yes);
    for (int i = 0; i < 3; ++i) world.Frame(0.01f);
    EXPECT_TRUE(broken->failed());
    EXPECT_TRUE(next->failed()) << "the load that waited for the failed one fails, too";
    EXPECT_EQ(Scenes::all().size(), 1u);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("its bundle was closed"), HasSubstr("no such scene")));
}

TEST(ManifestTest, AllDependenciesIncludeIndirectOnes) {
    Manifest manifest;
    manifest.bundles = {{"a", {"b", "c"}}, {"b", {"d"}}, {"c", {"b", "a"}}, {"d", {}}};
    EXPECT_THAT(manifest.AllDependencies("a"), ElementsAre("b", "c", "d"));
    EXPECT_THAT(manifest.AllDependencies("x"), ElementsAre());
    EXPECT_THAT(manifest.AllBundles(), ElementsAre("a", "b", "c", "d"));
}

TEST_F(ContentTest, WorkersReleaseFinishedAssetRequests) {
    Bundle* bundle = Open("a.ab", {{"note", "text", "1"}});
    for (int i = 0; i < 200; ++i) {
        std::shared_ptr<AssetRequest> request = bundle->LoadAsync("note", typeid(TextAsset));
        ASSERT_TRUE(WaitUntil([&] { return request->isDone(); }, [&] { world.Frame(0.01f); }));
        ASSERT_TRUE(request->asset());
        ASSERT_EQ(request.use_count(), 1) << "only the test still holds the request, not a worker";
        bundle->Unload(*request->asset());
    }
}

}  // namespace
}  // namespace engine
