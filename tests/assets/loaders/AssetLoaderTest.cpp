#include "client/assets/loaders/AssetLoader.h"

#include "client/assets/bundles/IPerformanceSetting.h"
#include "client/assets/loaders/AssetRefLoader.h"
#include "client/assets/loaders/PreloadLoader.h"
#include "engine/ui/InterfaceTypes.h"
#include "engine/ui/UIImage.h"
#include "tests/assets/BundleWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct AssetLoaderTest : testing::Test {
    BundleWorld world;
    std::vector<std::string> answers;

    void SetUp() override {
        world.Add(
            "a.ab",
            {{"main", "text", "1"}, {"other", "text", "2"}, {"lamp", "template", "{}"}, {"star", "sprite", "{}"}});
        world.Add("broken.ab", {{"x", "text", "1"}});
        world.StartBundles();
    }
    void TearDown() override {
        world.Frames(30, 0.11f);
        EXPECT_EQ(AssetBundleRef::count(), 0u);
        EXPECT_THAT(Bundle::All(), IsEmpty());
        AssetBundleSystemLocator::performanceSetting = std::make_shared<IPerformanceSetting>();
    }
    AssetLoader::Callback<TextAsset> Note() {
        return [this](TextAsset* asset, const AssetRefPtr& bundle) {
            answers.push_back((asset ? std::string(asset->text()) : "none") + (bundle ? " of " + bundle->name() : ""));
        };
    }
    void WaitFor(size_t count) {
        ASSERT_TRUE(world.RunUntil([&] { return answers.size() >= count; }));
        world.Frames(3);
        EXPECT_EQ(answers.size(), count);
    }
};

TEST_F(AssetLoaderTest, CallbackIsCalledOncePerLoad) {
    WriteAtomically(world.folder / "shipped/broken.ab", std::string_view("x"));
    AssetLoader::LoadAsset<TextAsset>("", "x", Note());
    for (bool sync : {true, false}) {
        answers.clear();
        AssetLoadOptions options{.syncLoad = sync};
        AssetLoader::LoadAsset<TextAsset>("a.ab", "other", Note(), options);
        WaitFor(1);
        AssetLoader::LoadAsset<TextAsset>("a.ab", "", Note(), options);
        WaitFor(2);
        AssetLoader::LoadAsset<TextAsset>("a.ab", "missing", Note(), options);
        AssetLoader::LoadAsset<TextAsset>("a.ab", "lamp", Note(), options);
        WaitFor(4);
        EXPECT_THAT(world.TakeComplaints(), testing::Contains("unable to load asset a.ab missing"));
        AssetLoader::LoadAsset<TextAsset>("broken.ab", "x", Note(), options);
        WaitFor(5);
        EXPECT_THAT(answers, ElementsAre("2 of a.ab", "1 of a.ab", "none", "none", "none"));
        world.TakeComplaints();
    }
    answers.clear();
    for (const char* bundle : {"a.ab", "broken.ab"})
        AssetLoader::LoadAssetList<TextAsset>(bundle, [&](const std::vector<TextAsset*>& all, const AssetRefPtr&) {
            answers.push_back(std::to_string(all.size()));
        });
    WaitFor(2);
    EXPECT_THAT(answers, testing::UnorderedElementsAre("2", "0"));
    world.TakeComplaints();
}

TEST_F(AssetLoaderTest, SpritesAreFoundByNameAlone) {
    AssetKinds::Add<Sprite>("sprite", [](AssetFile& file) { return Sprite::Make(&Texture::white()); });
    AssetLoader::lookupSprite = [](const std::string& sprite) { return sprite == "star" ? "a.ab" : ""; };
    auto note = [&](Sprite* sprite, const AssetRefPtr&) { answers.push_back(sprite ? sprite->name() : "none"); };
    AssetLoader::LoadAssetSpriteFromAtlas<Sprite>("star", note);
    AssetLoader::LoadAssetSpriteFromAtlas<Sprite>("unknown", note);
    WaitFor(2);
    EXPECT_THAT(answers, ElementsAre("none", "star"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("unable to load icon unknown"));
    AssetLoader::lookupSprite = nullptr;
}

TEST_F(AssetLoaderTest, SpriteIsReleasedIfItsImageIsGone) {
    RegisterInterfaceTypes();
    AssetKinds::Add<Sprite>("sprite", [](AssetFile& file) { return Sprite::Make(&Texture::white()); });
    AssetMultiSpriteRefLoader sprites;
    SceneObject& icon = SceneObject::Create("icon");
    sprites.LoadSpriteAsset(icon.AddComponent<UIImage>(), "a.ab", "star");
    DestroyImmediate(icon);
    ASSERT_TRUE(world.RunUntil([] { return Bundle::Find("a.ab"); }));
    EXPECT_TRUE(world.RunUntil([] { return !Bundle::Find("a.ab"); }, 5));
}

TEST_F(AssetLoaderTest, TemplateCallbacksAreLimitedPerFrame) {
    struct Patient : IPerformanceSetting {
        // slow machines would exceed the default limit
        int gameObjectInstantiateMaxTime() const override { return 20'000; }
    };
    AssetBundleSystemLocator::performanceSetting = std::make_shared<Patient>();
    int calls = 0;
    auto use = [&](Template* lamp, const AssetRefPtr& bundle) {
        ASSERT_TRUE(lamp && bundle);
        if (++calls == 3) throw Failure("the third one throws");
        Instantiate(*lamp);
    };
    for (int i = 0; i < 20; ++i) AssetLoader::LoadAssetAsGameObject("a.ab", "lamp", use, {.syncLoad = true});
    std::vector<int> perFrame;
    ASSERT_TRUE(world.RunUntil([&, seen = 0]() mutable {
        if (calls > seen) perFrame.push_back(calls - seen);
        seen = calls;
        return calls == 20;
    }));
    EXPECT_THAT(perFrame, ElementsAre(8, 8, 4));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(HasSubstr("the third one throws")));

    struct Direct : IPerformanceSetting {
        int gameObjectInstantiateMaxCount() const override { return -1; }
    };
    AssetBundleSystemLocator::performanceSetting = std::make_shared<Direct>();
    AssetLoader::LoadAssetAsGameObject("a.ab", "lamp", use, {.syncLoad = true});
    EXPECT_EQ(calls, 21) << "must be called at once, since the bundle is loaded";
}

TEST_F(AssetLoaderTest, PreloadedObjectsAreActivatedTogetherUnderTheirParents) {
    SceneObject& root = SceneObject::Create("Root");
    SceneObject::Create("first", &root.transform());
    using enum AssetbundleProp::eType;
    SequenceHandle load = RunSequence(
        PreloadLoader::Load({{.abname = "a.ab", .assetName = "lamp", .bootRoot = "Root", .type = GameObject},
                             {.abname = "a.ab", .assetName = "gone", .type = GameObject},
                             {.abname = "a.ab", .type = ObjectArray},
                             {.abname = "", .assetName = "nowhere"},
                             {.abname = "a.ab"}}));
    ASSERT_TRUE(world.RunUntil([&] {
        EXPECT_TRUE(load.isDone() || !SceneObject::Find("[Preload]lamp"));
        return load.isDone();
    }));
    ASSERT_TRUE(SceneObject::Find("[Preload]lamp"));
    EXPECT_EQ(SceneObject::Find("[Preload]lamp")->transform().siblingIndex(), 0);
    EXPECT_EQ(world.TakeComplaints().size(), 2u) << "expected warnings about the missing asset";
    world.Frames(30, 0.11f);
    EXPECT_TRUE(Bundle::Find("a.ab")) << "the preloaded object needs its bundle";
    Destroy(root);
}

TEST_F(AssetLoaderTest, ObjectsAreClonedAtOnceFromLoadedBundles) {
    AddressableAssetBundlePackage package;
    package.assetbundleName = "a.ab";
    EXPECT_THROW(AssetLoader::CloneGameObjectFromAssetbundle(package, "lamp"), FileNotFound);
    AssetBundleRefPtr held = world.Load("a.ab")->MainAssetBundle();
    SceneObject& copy = AssetLoader::CloneGameObjectFromAssetbundle(package, "lamp");
    EXPECT_EQ(copy.name(), "lamp(Clone)");
    EXPECT_THROW(AssetLoader::CloneGameObjectFromAssetbundle(package, "x"), FileNotFound);
    DestroyImmediate(copy);  // This also releases the bundle, which the copy has kept open.
    world.TakeComplaints();
}

}  // namespace
}  // namespace client
