// How a map's scenery is set up after its scene has loaded.
#include "client/render/quality/IT4MSceneLoadedListener.h"
#include "client/render/quality/R4OMapSettings.h"
#include "client/render/terrain/R4OMapLightmapSettings.h"
#include "client/render/terrain/R4OSystemUtils.h"
#include "tests/render/RenderingWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::vector<std::string> heard;

class Part : public Component, public IT4MSceneLoadedListener {
public:
    int order = 0;
    bool isThere = true, fails = false;
    int loadOrder() const override { return order; }
    bool isOn() const override { return isThere; }
    void OnAfterSceneLoaded(bool) override {
        heard.push_back(fmt::format("{}@{}", name(), Time::frameCount()));
        if (fails) throw FormatError("damaged grass");
    }
    BOOST_DESCRIBE_CLASS(Part, (Component), (order, isThere, fails), (), ())
};

struct MapEnvironmentTest : testing::Test {
    RenderingWorld stage;
    SceneObject& root = SceneObject::Create("ThisMapOnly");

    MapEnvironmentTest() {
        Register<Part>("test.Part");
        heard.clear();
    }
    Part& Add(const char* name, int order) {
        SceneObject& object = SceneObject::Create(name, &root.transform());
        object.SetActive(false);
        return object.AddComponent<Part>([&](Part& part) { part.order = order; });
    }
    void Load(R4OMapSettings& map) {
        SequenceHandle load = RunSequence(map.AfterSceneLoaded(true));
        for (int i = 0; i < 20 && !load.isDone(); ++i) stage.Frame();
        EXPECT_TRUE(load.isDone());
    }
};

TEST_F(MapEnvironmentTest, MapPartsAreSetUpOnePerFrameInOrder) {
    Add("batches", 1000);
    Add("grass", 100).fails = true;
    Add("distances", 2000);
    Add("resting", 5).isThere = false;
    auto& map = root.AddComponent<R4OMapSettings>();
    const int first = Time::frameCount();
    Load(map);
    EXPECT_THAT(heard, ElementsAre(fmt::format("grass@{}", first), fmt::format("batches@{}", first + 1),
                                   fmt::format("distances@{}", first + 2)));
    EXPECT_TRUE(root.transform().Find("grass")->sceneObject().activeSelf());
    EXPECT_EQ(R4OMapSettings::Instance(), &map);
    EXPECT_THAT(stage.world.TakeComplaints(), testing::Contains(HasSubstr("damaged grass")));
    Load(map);
    EXPECT_EQ(heard.size(), 3u) << "each part must be set up only once";
    stage.world.TakeComplaints();
}

TEST_F(MapEnvironmentTest, LightAndFogFollowTheProfileAndTheQualityTier) {
    RenderSettings& air = RenderSettings::active();
    air.fog = true;
    air.fogStartDistance = 20;
    air.fogEndDistance = 200;
    SceneObject& sun = SceneObject::Create("Sun", &root.transform());
    sun.transform().SetEulerAngles({130, 40, 0});
    Light& light = sun.AddComponent<Light>();
    Strong<EnvironmentRenderSettingProfile> profile = MakeAsset<EnvironmentRenderSettingProfile>();
    profile->mainLightintensity = 0.4f;
    profile->sceneEnvironmentRenderSettings.ambientMode = AmbientMode::Flat;
    profile->sceneEnvironmentRenderSettings.ambientLight = Color::red;
    R4OQualitySettings tier{.fogDistanceRate = 0.5f};
    R4OQualityGlobalSettings::SetCurrentSetting(&tier);
    auto& map = root.AddComponent<R4OMapSettings>([&](R4OMapSettings& made) {
        made.dynamicLightRoot = &root.transform();
        made.m_EnvironmentRenderSettingProfile = profile;
    });
    Load(map);
    stage.Frame();
    EXPECT_EQ(air.fogStartDistance, 10);
    EXPECT_EQ(air.fogEndDistance, 100);
    EXPECT_EQ(air.ambientLight, Color::red);
    EXPECT_EQ(light.intensity, 0.4f);
    EXPECT_NEAR(sun.transform().localEulerAngles().x, 50, 0.01f) << "the light must keep its height angle";
    EXPECT_NEAR(Dot(sun.transform().forward().xz().normalized(), stage.eye->transform().forward().xz().normalized()),
                -1, 1e-3f)
        << "the light must shine towards the camera";
    tier.fogDistanceRate = 2;
    map.ResetFogSettings();
    EXPECT_EQ(air.fogEndDistance, 400) << "must be calculated from the scene's value, not from the last one";
    stage.world.TakeComplaints();
}

TEST_F(MapEnvironmentTest, LightmapSetsCanBeChangedAndRestored) {
    auto set = [](const Color& color) {
        Strong<R4OLightmapDataScriptableObject> made = MakeAsset<R4OLightmapDataScriptableObject>();
        made->m_R4OLightmapData = {{Texture::From(Image(1, 1, color)), nullptr, nullptr}};
        made->overrideLightmapMode = true;
        made->m_LightmapsMode = LightmapMode::CombinedDirectional;
        return made;
    };
    const auto day = set(Color::white), night = set(Color::black);
    root.AddComponent<R4OMapLightmapSettings>([&](auto& made) { made.m_LightmapDataScriptableObjects = {day, night}; });
    auto& map = root.AddComponent<R4OMapSettings>();
    map.ApplyLightmapData(0);
    EXPECT_TRUE(Lightmaps::all().empty()) << "the first set came with the scene";
    map.ApplyLightmapData(7);
    EXPECT_EQ(Lightmaps::Color(0), night->m_R4OLightmapData[0].lightmapColor.get());
    EXPECT_EQ(Lightmaps::mode, LightmapMode::NonDirectional) << "the scene has no directional lightmaps";
    map.ApplyLightmapData(0);
    EXPECT_EQ(Lightmaps::Color(0), day->m_R4OLightmapData[0].lightmapColor.get());
}

TEST_F(MapEnvironmentTest, LightmapsOfAnAddedSceneSurviveTheMapsChange) {
    const Lightmap day{&Texture::white(), nullptr, nullptr}, cave{&Texture::gray(), nullptr, nullptr};
    Lightmaps::Append({day, day}, root.scene());
    Lightmaps::Append({cave}, &Scenes::persistent());
    Strong<R4OLightmapDataScriptableObject> night = MakeAsset<R4OLightmapDataScriptableObject>();
    night->m_R4OLightmapData = {{&Texture::black(), nullptr, nullptr}};
    root.AddComponent<R4OMapLightmapSettings>(
        [&](auto& made) { made.m_LightmapDataScriptableObjects = {nullptr, night}; });
    root.AddComponent<R4OMapSettings>().ApplyLightmapData(1);
    EXPECT_EQ(Lightmaps::Color(0), &Texture::black());
    EXPECT_EQ(Lightmaps::Color(1), nullptr) << "the new set is smaller";
    EXPECT_EQ(Lightmaps::Color(2), &Texture::gray());
    EXPECT_EQ(Lightmaps::Append({cave}, &Scenes::persistent()), 3) << "lightmaps of the next scene must be appended";
}

TEST_F(MapEnvironmentTest, LightmapsOfAnAddedSceneComeFromItsSettings) {
    Scenes::AddSource([](const std::string& name) {
        return name != "cave" ? Scenes::Builder() : Scenes::Builder([] {
            SceneObject::Create("wall").AddComponent<MeshRenderer>().SetLightmap(0, {1, 1, 0, 0});
        });
    });
    Lightmaps::Append({{&Texture::white(), nullptr, nullptr}}, root.scene());
    Scenes::Load("cave", LoadMode::Added);
    stage.Frame();
    const Renderer& wall = *SceneObject::Find("wall")->GetComponent<Renderer>();
    for (Texture* light : {&Texture::gray(), &Texture::black()}) {
        Lightmaps::Set({{light, nullptr, nullptr}}, *Scenes::Find("cave"));
        EXPECT_EQ(Lightmaps::Color(wall.lightmapIndex()), light) << "must not use the map's lightmap";
    }
    EXPECT_EQ(Lightmaps::Color(0), &Texture::white());
}

TEST_F(MapEnvironmentTest, FogOfAnAddedSceneEndsWithIt) {
    Scenes::AddSource(
        [](const std::string& name) { return name == "cave" ? Scenes::Builder([] {}) : Scenes::Builder(); });
    Scenes::Load("cave", LoadMode::Added);
    stage.Frame();
    RenderSettings &outside = RenderSettings::Of(*root.scene()), &inside = RenderSettings::Of(*Scenes::Find("cave"));
    outside.fogEndDistance = 200;
    inside.fogEndDistance = 20;
    Scenes::SetActive(*Scenes::Find("cave"));
    R4OQualitySettings tier{.fogDistanceRate = 0.5f};
    R4OQualityGlobalSettings::SetCurrentSetting(&tier);
    auto& map = root.AddComponent<R4OMapSettings>();
    Load(map);
    EXPECT_EQ(inside.fogEndDistance, 10);
    Scenes::Unload("cave");
    stage.Frame();
    map.ResetFogSettings();  // The client calls this whenever the quality changes.
    EXPECT_EQ(outside.fogEndDistance, 100);
    stage.world.TakeComplaints();
}

TEST_F(MapEnvironmentTest, RenderersThatShareAMaterialAreSortedTogether) {
    auto material = [](const char* kind) {
        Strong<Material> made = MakeAsset<Material>(Shader::Find("Color"));
        made->SetTag("RenderType", kind);
        return made;
    };
    const auto wall = material("Opaque"), roof = material("Opaque"), leaf = material("TransparentCutout"),
               glass = material("Transparent"), stone = material("Opaque");
    stone->instancing = true;
    std::vector<Renderer*> all;
    for (const auto& each : {wall, roof, wall, leaf, glass, stone, stone, stone})
        all.push_back(&stage.Show(Mesh::cube(), each, {}));
    all[4]->SetSortingOrder(5);
    all[6]->transform().SetLocalScale({-1, 1, 1});
    EXPECT_EQ(R4OSystemUtils::SetRendererSortingOrder(all, R4OSystemUtils::SortMode::None, false, 0), 4);
    std::vector<int> orders;
    for (Renderer* each : all)
        orders.push_back(each->sortingOrder() - (each->sortingOrder() ? each->lightmapIndex() : 0));
    EXPECT_THAT(orders, ElementsAre(10, 20, 10, 10, 0, 30, 40, 30)) << "a mirrored copy can't be in the same batch";
    stage.world.TakeComplaints();
}

}  // namespace
}  // namespace client
