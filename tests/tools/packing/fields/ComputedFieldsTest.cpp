// Fields that the packer computes, read back by the engine into the client's components or stand-ins.
#include "tools/packing/fields/ComputedFields.h"

#include "client/actor/bones/DynamicBoneInclusion.h"
#include "client/actor/slots/AttachmentBehavior.h"
#include "client/common/QuadTree.h"
#include "client/common/components/LifetimeComponents.h"
#include "client/render/culling/R4OEffectCullGroupSphereManager.h"
#include "client/render/grass/GrassTrunkData.h"
#include "client/render/terrain/QuadTreeOnceBuilder.h"
#include "client/scene/objects/SESceneCullGroupManager.h"
#include "engine/content/Bundle.h"
#include "engine/content/MeshData.h"
#include "engine/content/Template.h"
#include "engine/content/TextAsset.h"
#include "engine/core/Errors.h"
#include "engine/math/Curve.h"
#include "engine/render/RenderKinds.h"
#include "engine/render/RenderTypes.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "tests/engine/core/TestWorld.h"
#include "tools/packing/KnownClasses.h"
#include "tools/packing/Packer.h"

namespace packing {
namespace {

using namespace engine;
using testing::ElementsAre;

struct StandInReceiver : client::StateMachineBehaviourEventReceiver {
    void OnCreate() override {}
    BOOST_DESCRIBE_CLASS(StandInReceiver, (client::StateMachineBehaviourEventReceiver), (), (), ())
};

struct ComputedFieldsTest : testing::Test {
    TestWorld world;
    ScratchFolder folder;

    ComputedFieldsTest() {
        AddContentKinds();
        RegisterRenderTypes();
        AddRenderKinds();
        MeshData cube{.positions = {{-1, -1, -1}, {1, 1, 1}, {1, 0, 0}},
                      .indices = {0, 1, 2},
                      .parts = {{0, 3}},
                      .bounds = {{}, {1, 1, 1}}};
        WriteAtomically(folder / "source/parts.ab/cube.mesh", cube.Write());
        Source("parts.ab/Rock.template.json", R"({"components": {"MeshRenderer": {"mesh": "cube"}}})");
    }
    ~ComputedFieldsTest() {
        for (Bundle* bundle : Bundle::All()) bundle->Unload(UnloadAssets::Yes);
    }
    void Source(const std::string& path, std::string_view text) { WriteAtomically(folder / "source" / path, text); }
    Template* PackAndLoad(const std::string& name) {
        Pack({.source = folder / "source", .target = folder / "out", .earlierList = {}});
        Bundle::Open(folder / "out/parts.ab");
        return Bundle::Open(folder / "out/model.ab")->Load<Template>(name);
    }
};

template <class T>
std::vector<std::string> NamesOf(const std::vector<Ref<T>>& components) {
    std::vector<std::string> names;
    for (const Ref<T>& each : components) names.push_back(each ? each->name() : "none");
    return names;
}

TEST_F(ComputedFieldsTest, AttachmentsListTheirRenderersAndBones) {
    Register<StandInReceiver>("StandInReceiver");
    // Two objects share a name, and one of them comes from another bundle. The hat on top is an attachment of its own.
    Source("model.ab/Cape.template.json", R"({
        "components": {"AttachmentSkinBehavior": {}, "ActorAnimControl": {}},
        "children": [
            {"name": "Hips", "children": [{"name": "Chest"}]},
            {"name": "Cloth", "components": {"SkinnedMeshRenderer": {"bones": ["../Hips", "../Hips/Chest"], "rootBone": "../Hips"}}},
            {"name": "Gem", "active": false, "components": {"MeshRenderer": {}, "StandInReceiver": {}}},
            {"name": "Gem", "template": "@parts.ab:Rock"},
            {"name": "Hat", "components": {"AttachmentBehavior": {}, "MeshRenderer": {}}}]})");
    Template* cape = PackAndLoad("Cape");
    auto* attachment = cape->root().GetComponent<client::AttachmentSkinBehavior>();
    EXPECT_THAT(NamesOf(attachment->RendererArray), ElementsAre("Cloth", "Gem", "Gem"));
    EXPECT_NE(attachment->RendererArray[1], attachment->RendererArray[2]);
    EXPECT_THAT(NamesOf(attachment->m_StateMachineBehaviourEventReceiver), ElementsAre("Gem"));
    EXPECT_TRUE(attachment->hasActorAnimControl);
    EXPECT_EQ(attachment->_skinedMeshRender->name(), "Cloth");
    EXPECT_EQ(attachment->m_BoneInfo.renderName, "Cloth");
    EXPECT_EQ(attachment->m_BoneInfo.rootBone, "Hips");
    EXPECT_THAT(attachment->m_BoneInfo.bones, ElementsAre("Hips", "Chest"));
    world.TakeComplaints();  // Discards the warnings about components that this test doesn't register.
}

TEST_F(ComputedFieldsTest, SpringBonesGetTheirChainOfPoints) {
    Register<client::DynamicBone>("DynamicBone");
    Source("parts.ab/Tail.template.json", R"({"rotation": [0, 0, 180], "position": [0, 5, 0], "children": [
        {"name": "Left", "position": [0, 1, 0], "children": [{"name": "Tip", "position": [0, 3, 0]}]}, {"name": "Charm", "position": [1, 0, 0]}]})");
    Source("model.ab/Fox.template.json", R"({
        "components": {"DynamicBone": {"m_Root": "Tail", "m_EndLength": 0.5, "m_Damping": 0.5, "m_Gravity": [0, -1, 0], "m_Exclusions": ["Tail/Charm"],
            "m_DampingDistrib": {"keys": [{"time": 0, "value": 0, "outTangent": 1}, {"time": 1, "value": 1, "inTangent": 1}]}}},
        "children": [{"template": "@parts.ab:Tail"}]})");
    auto* bones = PackAndLoad("Fox")->root().GetComponent<client::DynamicBone>();
    struct Wanted {
        std::string bone;
        int parent;
        float length;
        Vec3 position, end;
    };
    // The tail is turned upside down, so it hangs. Each end of the chain gets an extra point, half a bone's length
    // beyond the last bone.
    const std::vector<Wanted> chain{{"Tail", -1, 0, {0, 5, 0}, {}},
                                    {"Left", 0, 1, {0, 4, 0}, {}},
                                    {"Tip", 1, 4, {0, 1, 0}, {}},
                                    {"", 2, 5.5f, {0, -0.5f, 0}, {0, 1.5f, 0}},
                                    {"", 0, 2.5f, {0, 7.5f, 0}, {0, -2.5f, 0}}};
    ASSERT_EQ(bones->m_Particles.size(), chain.size());
    for (size_t i = 0; i < chain.size(); ++i) {
        const client::SpringPoint& point = bones->m_Particles[i];
        EXPECT_EQ(point.m_Transform ? point.m_Transform->name() : "", chain[i].bone) << i;
        EXPECT_EQ(point.m_ParentIndex, chain[i].parent) << i;
        EXPECT_NEAR(point.m_BoneLength, chain[i].length, 1e-4f) << i;
        EXPECT_NEAR(point.m_Damping, 0.5f * chain[i].length / 5.5f, 1e-4f) << i;
        EXPECT_EQ(point.m_Position, chain[i].position) << i;
        EXPECT_EQ(point.m_EndOffset, chain[i].end) << i;
    }
    EXPECT_EQ(bones->m_BoneTotalLength, 5.5f);
    EXPECT_EQ(bones->m_LocalGravity, Vec3(0, 1, 0));
    EXPECT_EQ(bones->m_Damping, 0.5f);

    const std::vector<client::SpringPoint> packed = bones->m_Particles;
    bones->SetupParticles();  // The client must compute the same chain.
    ASSERT_EQ(bones->m_Particles.size(), packed.size());
    for (size_t i = 0; i < packed.size(); ++i) {
        const client::SpringPoint& point = bones->m_Particles[i];
        EXPECT_EQ(point.m_Transform, packed[i].m_Transform) << i;
        EXPECT_EQ(point.m_ParentIndex, packed[i].m_ParentIndex) << i;
        EXPECT_NEAR(point.m_Damping, packed[i].m_Damping, 1e-4f) << i;
        EXPECT_EQ(point.m_EndOffset, packed[i].m_EndOffset) << i;
        EXPECT_EQ(point.m_InitLocalRotation, packed[i].m_InitLocalRotation) << i;
    }
}

TEST_F(ComputedFieldsTest, SpringBonePathContainsOnlyTheListedBones) {
    Register<client::DynamicBoneInclusion>("DynamicBoneInclusion");
    Source("model.ab/Hair.template.json", R"({
        "components": {"DynamicBoneInclusion": {"m_Root": "Head", "m_Inclusions": [{"root": "Head", "path": ["Head/A/B"]}, {"root": "Head/A"}]}},
        "children": [{"name": "Head", "children": [{"name": "A", "position": [0, 1, 0], "children": [{"name": "B", "position": [0, 1, 0]}]}]}]})");
    auto* bones = PackAndLoad("Hair")->root().GetComponent<client::DynamicBoneInclusion>();
    std::vector<std::pair<std::string, int>> chain;
    for (const client::SpringPoint& point : bones->m_Particles)
        chain.emplace_back(point.m_Transform->name(), point.m_ParentIndex);
    EXPECT_THAT(chain, ElementsAre(std::pair("Head", -1), std::pair("B", 0), std::pair("A", -1), std::pair("B", 2)));
}

TEST_F(ComputedFieldsTest, CulledSceneryIsGroupedByPlace) {
    // Nine rocks near the origin are more than one leaf of the tree holds. One rock lies far away, one is inactive.
    std::string rocks;
    for (int i = 0; i < 9; ++i)
        rocks += fmt::format(R"({{"template": "@parts.ab:Rock", "name": "Near{}", "position": [{}, 0, 0]}},)", i,
                             i % 2 ? 2 : -2);
    Source(
        "model.ab/Map.template.json",
        fmt::format(
            R"({{"components": {{"SESceneCullGroupManager": {{"target": "All", "cullRenderer": true, "ignore": ["All/Kept"]}}}},
        "children": [{{"name": "All", "children": [{} {{"template": "@parts.ab:Rock", "name": "Far", "position": [300, 0, 0], "scale": [40, 1, 1]}},
            {{"template": "@parts.ab:Rock", "name": "Kept"}}, {{"template": "@parts.ab:Rock", "name": "Off", "active": false}}]}}]}})",
            rocks));
    auto* scenery = PackAndLoad("Map")->root().GetComponent<client::SESceneCullGroupManager>();
    std::map<std::string, Vec4> places;
    for (const client::SESceneCullGroup& group : scenery->m_SESceneCullGroup)
        for (const std::string& name : NamesOf(group.renderers))
            EXPECT_TRUE(places.emplace(name, group.packedBounds).second) << name;
    EXPECT_EQ(places.size(), 10u);
    EXPECT_FALSE(places.contains("Kept") || places.contains("Off"));
    EXPECT_EQ(places["Near0"].x, places["Near2"].x);
    EXPECT_LT(places["Near0"].x, places["Near1"].x);
    EXPECT_LE(std::fabs(places["Far"].x - 300) + 20, places["Far"].w) << "a part of the long rock is outside";
}

TEST_F(ComputedFieldsTest, StreamedSceneryIsStoredInAQuadTree) {
    using namespace client::Hearthkit::Quadtree;
    struct Item {
        int number;
        Rect place;
        Rect Rectangle() const { return place; }
        int id() const { return number; }
    };
    struct Builder : IQuadTreeLoadFromFileBuilder<Item> {
        std::deque<Item> items;
        std::unique_ptr<QuadTreeNode<Item>> CreateQuadTreeNode() override {
            return std::make_unique<QuadTreeNode<Item>>();
        }
        Item* CreateHasRect(int id, float x, float y, float size) override {
            return &items.emplace_back(id, Rect{x, y, size, size});
        }
    };
    Source(
        "model.ab/Map.template.json",
        R"({"components": {"QuadTreeOnceBuilderBehaviour": {"m_TargetRoots": ["Trees", "Rocks"], "m_TreeSize": [64, 120]}}, "children": [
        {"name": "Trees", "children": [{"template": "@parts.ab:Rock", "name": "Oak", "position": [10, 3, 20], "scale": [2, 1, 1]}]},
        {"name": "Rocks", "children": [{"template": "@parts.ab:Rock", "name": "Rock", "position": [50, 0, 50]}, {"template": "@parts.ab:Rock", "position": [130, 0, 0]},
            {"template": "@parts.ab:Rock", "name": "Wall", "position": [20, 0, 100], "scale": [1, 1, 8]}]}]})");
    auto* scenery = PackAndLoad("Map")->root().GetComponent<client::QuadTreeOnceBuilderBehaviour>();
    EXPECT_THAT(NamesOf(scenery->m_TargetRenderers), ElementsAre("Oak", "Rock", "Rock", "Wall"));
    BinaryReader in(scenery->m_QuadTreeData->bytes());
    for (float wanted : {0.0f, 0.0f, 120.0f}) EXPECT_EQ(in.Read<float>(), wanted);
    Builder builder;
    QuadTreeNode<Item> root;
    root.ReadFromFile(in, builder);
    EXPECT_TRUE(in.AtEnd());
    std::vector<Item*> found;
    root.Query({8, 18, 4, 4}, found);
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0]->number, 0);
    EXPECT_EQ(found[0]->place.x, 8);
    EXPECT_EQ(found[0]->place.width, 4);
    EXPECT_EQ(root.Count(), 3);  // One of the four objects lies outside the map.
    found.clear();
    root.Query({19, 106, 2, 1}, found);
    EXPECT_EQ(found.size(), 1u) << "finds the far end of a wall on a map that is deeper than wide";
}

TEST_F(ComputedFieldsTest, MapEffectsAreGroupedIntoSpheres) {
    Source("model.ab/Map.template.json",
           R"({"components": {"R4OEffectCullGroupSphereManager": {"m_Roots": ["Effects"]}}, "children": [
        {"name": "Effects", "position": [10, 0, 0], "children": [
            {"name": "Fire", "position": [1, 2, 3], "components": {"ParticleSystem": {"shape": "Box", "boxSize": [3, 1, 1]}}, "children": [
                {"name": "Smoke", "components": {"ParticleSystem": {}}}]},
            {"name": "Off", "active": false, "components": {"ParticleSystem": {}}},
            {"name": "Yard", "children": [{"name": "Well", "components": {"ParticleSystem": {}}}]}]}]})");
    const auto& spheres =
        PackAndLoad("Map")->root().GetComponent<client::R4OEffectCullGroupSphereManager>()->m_R4OCullGroupSphereData;
    ASSERT_EQ(spheres.size(), 2u);
    EXPECT_EQ(spheres[0].m_Position, Vec3(11, 2, 3));
    EXPECT_EQ(spheres[0].m_Radius, 3);
    EXPECT_THAT(NamesOf(spheres[0].particleSystems), ElementsAre("Fire", "Smoke"));
    EXPECT_EQ(spheres[1].m_Radius, 2);
    EXPECT_THAT(NamesOf(spheres[1].particleSystems), ElementsAre("Well"));
}

TEST_F(ComputedFieldsTest, GrassIsMovedIntoAFile) {
    Source("model.ab/Green.data.json",
           R"({"R4OGrassInstancingProfile": {"boundingSphereData": "Meadow", "vegetationLODSettings": [
        {"lodSettings": []}, {"lodSettings": [{"instanceMesh": "@parts.ab:cube"}]}]}})");
    Source(
        "model.ab/Map.template.json",
        R"({"components": {"R4OGenerateGrassInstancingSystem": {"profile": "Green", "m_GrassRoots": ["Grass"]}}, "children": [
        {"name": "Grass", "position": [0, 1, 0], "children": [
            {"template": "@parts.ab:Rock", "position": [3, 0, 1], "rotation": [0, -30, 0]}, {"template": "@parts.ab:Rock", "position": [12, 0, 1]},
            {"template": "@parts.ab:Rock", "position": [7, 0, 1], "scale": [1, 3, 1]}]}, {"name": "House"}]})");
    Template* map = PackAndLoad("Map");
    EXPECT_EQ(map->root().transform().childCount(), 1);
    EXPECT_EQ(map->root().transform().Child(0).name(), "House");
    const Bytes file = Bundle::Open(folder / "out/model.ab")->Load<TextAsset>("Meadow")->bytes();
    std::vector<client::GrassTrunkData> clumps = client::GrassTrunkData::Read(file);
    ASSERT_EQ(clumps.size(), 2u);
    const client::GrassTrunkData& clump = clumps[0];
    ASSERT_EQ(clump.childCount, 2);
    EXPECT_EQ(clump.centerPos, Vec3(5 - 0.183013f, 1, 1));
    EXPECT_NEAR(clump.radius(), 3.183013f, 1e-5f);
    EXPECT_THAT(clump.m_GrassType, ElementsAre(1, 1));
    EXPECT_EQ(clump.m_GrassMatrix[0].Vector(Vec3::forward), Quat::Euler(0, -30, 0) * Vec3::forward);
    EXPECT_EQ(clump.m_GrassMatrix[1].Point({0, 1, 0}), Vec3(7, 4, 1));
    EXPECT_TRUE(client::GrassTrunkData::Read(Bytes{0, 0}).empty());
    EXPECT_THROW(client::GrassTrunkData::Read(ByteView(file).first(file.size() - 1)), PastTheEnd);
    world.TakeComplaints();  // Discards the warning about the component that this test doesn't register.
}

TEST_F(ComputedFieldsTest, FieldsWrittenByAuthorsStay) {
    const std::string text =
        R"({"components":{"AttachmentBehavior":{"cacheRendererInRuntime":true,"m_StateMachineBehaviourEventReceiver":[],"hasActorAnimControl":true}}})";
    std::vector<BundleSource> bundles{
        {.name = "model.ab", .assets = {{"Plain", "template", "Plain.template.json", ToBytes(text), {}}}}};
    KnowClasses();
    ComputeFields(bundles);
    EXPECT_EQ(AsText(bundles[0].assets[0].bytes), text);
}

}  // namespace
}  // namespace packing
