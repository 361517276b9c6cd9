#include "client/frame/base/Singleton.h"

#include "client/common/Containers.h"
#include "engine/json/Records.h"
#include "tests/engine/core/TestWorld.h"

namespace client {
namespace {

struct Table : Singleton<Table> {
    int value = 0;
};

struct TimerKeeper : SingletonBehaviour<TimerKeeper> {
    BOOST_DESCRIBE_CLASS(TimerKeeper, (Component), (), (), ())
};

struct Placed : SharedSingletonBehaviour<Placed> {
    BOOST_DESCRIBE_CLASS(Placed, (Component), (), (), ())
};

struct SingletonTest : testing::Test {
    TestWorld world;
    SingletonTest() {
        Register<TimerKeeper>("Game.TimerKeeper");
        Register<Placed>("Game.Placed");
    }
};

}  // namespace

TEST_F(SingletonTest, PlainSingletonIsCreatedOnFirstUse) {
    EXPECT_EQ(Table::SharedInstance(), nullptr);
    Table::Instance().value = 5;
    EXPECT_EQ(Table::SharedInstance()->value, 5);
    Table::Release();
    EXPECT_EQ(Table::SharedInstance(), nullptr);
    EXPECT_EQ(Table::Instance().value, 0);
    Table::Release();
}

TEST_F(SingletonTest, ComponentSingletonSurvivesSceneChanges) {
    Ref<TimerKeeper> first = &TimerKeeper::Instance();
    EXPECT_EQ(first->name(), "[Runtime]TimerKeeper");
    EXPECT_EQ(first->sceneObject().scene(), &Scenes::persistent());
    DestroyImmediate(first->sceneObject());
    EXPECT_FALSE(TimerKeeper::hasInstance());
    EXPECT_NE(Ref(&TimerKeeper::Instance()), first);
}

TEST_F(SingletonTest, LatestPlacedInstanceIsUsedUntilDestroyed) {
    EXPECT_EQ(Placed::Instance(), nullptr);
    Placed& old = SceneObject::Create("old").AddComponent<Placed>();
    Placed& young = SceneObject::Create("young").AddComponent<Placed>();
    DestroyImmediate(old);
    EXPECT_EQ(Placed::Instance(), &young) << "destroying the older instance must not affect the newer one";
    DestroyImmediate(young);
    EXPECT_FALSE(Placed::hasInstance());
}

TEST_F(SingletonTest, ComponentCacheSearchesOnce) {
    SceneObject& owner = SceneObject::Create("owner");
    TryGetComponentCache<Placed> cache;
    cache.OnCreate(&owner);
    Placed* found;
    EXPECT_FALSE(cache.TryGetComponent(found));
    Placed& late = owner.AddComponent<Placed>();
    EXPECT_FALSE(cache.TryGetComponent(found));
    EXPECT_EQ(cache.GetOrAddComponent(), nullptr);
    cache.OnRecycle();
    cache.OnCreate(&owner);
    EXPECT_TRUE(cache.TryGetComponent(found));
    EXPECT_EQ(found, &late);
}

TEST(ContainersTest, SerializedDictionaryIsRestoredFromItsLists) {
    SerializedDictionary<std::string, int> saved;
    saved["b"] = 1;
    saved["a"] = 2;
    saved.OnBeforeSerialize();
    EXPECT_THAT(saved.keyData, testing::ElementsAre("b", "a"));
    saved.keyData.push_back("b");
    saved.valueData.push_back(3);
    saved.OnAfterDeserialize();
    EXPECT_EQ(saved.size(), 2u);
    EXPECT_EQ(saved.At("b"), 3);
    saved.valueData.pop_back();
    EXPECT_THROW(saved.OnAfterDeserialize(), OutOfRange);
}

struct Fonts : SerializedDictionary<std::string, int> {};
struct Config {
    Fonts fonts;
    BOOST_DESCRIBE_CLASS(Config, (), (fonts), (), ())
};

TEST(ContainersTest, SerializedDictionaryIsReadWrittenAndCopied) {
    const auto config = ReadJson<Config>(R"({"fonts": {"title": 3, "chat": 4}})");
    Config copy;
    TypeOf<Config>().Copy(&copy, &config);
    EXPECT_EQ(WriteJson(copy), R"({"fonts":{"title":3,"chat":4}})");
    EXPECT_EQ(copy.fonts.At("chat"), 4);
}

TEST(ContainersTest, ListsRejectDuplicateIds) {
    struct Named {
        std::string id;
    };
    Named a{"a"}, b{"b"}, again{"a"};
    IDObjectDictionary<Named*> list;
    EXPECT_TRUE(list.AddItem(&a) && list.AddItem(&b) && !list.AddItem(&again));
    EXPECT_EQ(list.GetItem("b"), &b);
    EXPECT_EQ(list.RemoveKey("a"), &a);
    EXPECT_EQ(list.RemoveKey("a"), nullptr);
    EXPECT_EQ(list.size(), 1u);
}

}  // namespace client
