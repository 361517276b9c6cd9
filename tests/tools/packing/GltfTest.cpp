#include "tools/packing/Gltf.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/animation/Animation.h"
#include "engine/animation/AnimationTypes.h"
#include "engine/animation/Animator.h"
#include "engine/content/MeshData.h"
#include "engine/content/TreeReader.h"
#include "engine/files/BinaryWriter.h"
#include "engine/json/Json.h"
#include "engine/json/Records.h"
#include "tests/engine/core/TestWorld.h"

namespace packing {
namespace {

using namespace engine;

// Builds a .glb with one triangle on a bone that moves.
Bytes Model(const std::function<void(std::string&)>& change = [](std::string&) {}) {
    BinaryWriter numbers;
    for (float f : {0.f, 0.f, 0.f, 1.f, 0.f, 0.f, 0.f, 1.f, 0.f}) numbers.Write<float>(f);  // at byte 0: positions
    // at byte 36: texture coordinates
    for (float f : {0.f, 0.f, 1.f, 0.f, 0.f, 0.25f}) numbers.Write<float>(f);
    // at byte 60: indices and a gap
    for (int i : {0, 1, 2, 0}) numbers.Write<uint16_t>(uint16_t(i));
    for (int i = 0; i < 12; ++i) numbers.Write<uint8_t>(uint8_t(i % 4 == 1 ? 1 : 0));  // at byte 68: joints
    for (int i = 0; i < 12; ++i)
        numbers.Write<uint8_t>(uint8_t(i % 4 == 0 ? 255 : 0));  // at byte 80: weights, as shares of 255
    for (int bone = 0; bone < 2; ++bone)                        // at byte 92: bind poses
        for (int i = 0; i < 16; ++i) numbers.Write<float>(i % 5 == 0 ? 1.f : i == 12 && bone ? -3.f : 0.f);
    // at bytes 220 and 228: times and positions
    for (float f : {0.f, 2.f, 1.f, 0.f, 0.f, 5.f, 0.f, 0.f}) numbers.Write<float>(f);
    for (int i = 0; i < 9; ++i) numbers.Write<float>(i % 3 == 2 ? 1.f : 0.f);  // at byte 252: normals
    for (float f : {1.f, 3.f, 4.f}) numbers.Write<float>(f);                   // at byte 288: later times
    // at byte 300: rotations by 0 and 90 degrees
    for (float f : {0.f, 0.f, 0.f, 1.f, 0.f, 0.f, 0.70710678f, 0.70710678f}) numbers.Write<float>(f);
    std::string text = R"({
        "buffers": [{"byteLength": 332}],
        "bufferViews": [{"buffer": 0, "byteLength": 332}],
        "accessors": [
            {"bufferView": 0, "byteOffset": 0, "componentType": 5126, "count": 3, "type": "VEC3"},
            {"bufferView": 0, "byteOffset": 36, "componentType": 5126, "count": 3, "type": "VEC2"},
            {"bufferView": 0, "byteOffset": 60, "componentType": 5123, "count": 3, "type": "SCALAR"},
            {"bufferView": 0, "byteOffset": 68, "componentType": 5121, "count": 3, "type": "VEC4"},
            {"bufferView": 0, "byteOffset": 80, "componentType": 5121, "count": 3, "type": "VEC4", "normalized": true},
            {"bufferView": 0, "byteOffset": 92, "componentType": 5126, "count": 2, "type": "MAT4"},
            {"bufferView": 0, "byteOffset": 220, "componentType": 5126, "count": 2, "type": "SCALAR"},
            {"bufferView": 0, "byteOffset": 228, "componentType": 5126, "count": 2, "type": "VEC3"},
            {"bufferView": 0, "byteOffset": 252, "componentType": 5126, "count": 3, "type": "VEC3"},
            {"bufferView": 0, "byteOffset": 288, "componentType": 5126, "count": 2, "type": "SCALAR"},
            {"bufferView": 0, "byteOffset": 288, "componentType": 5126, "count": 3, "type": "SCALAR"},
            {"bufferView": 0, "byteOffset": 300, "componentType": 5126, "count": 2, "type": "VEC4"},
            {"bufferView": 0, "byteOffset": 96, "componentType": 5126, "count": 3, "type": "VEC3"}],
        "images": [{"uri": "bark.png"}], "textures": [{"source": 0}],
        "materials": [{"name": "skin", "alphaMode": "MASK", "pbrMetallicRoughness": {"baseColorFactor": [1, 0.5, 0, 1], "baseColorTexture": {"index": 0}}}],
        "meshes": [{"name": "body", "primitives": [{"material": 0, "indices": 2, "attributes":
            {"POSITION": 0, "NORMAL": 8, "TEXCOORD_0": 1, "JOINTS_0": 3, "WEIGHTS_0": 4}}]}],
        "skins": [{"joints": [0, 1], "inverseBindMatrices": 5}],
        "nodes": [{"name": "hips", "children": [1]}, {"name": "arm", "translation": [3, 0, 0], "rotation": [0, 0.6, 0, 0.8]},
                  {"name": "figure", "mesh": 0, "skin": 0}],
        "animations": [{"name": "wave", "samplers": [{"input": 6, "output": 7}], "channels": [{"sampler": 0, "target": {"node": 1, "path": "translation"}}]}]})";
    change(text);
    BinaryWriter file;
    file.WriteBytes(AsBytes("glTF"));
    file.Write<uint32_t>(2);
    file.Write<uint32_t>(0);
    file.Write<uint32_t>(uint32_t(text.size()));
    file.WriteBytes(AsBytes("JSON"));
    file.WriteBytes(AsBytes(text));
    file.Write<uint32_t>(uint32_t(numbers.bytes().size()));
    file.WriteBytes(AsBytes(std::string_view("BIN\0", 4)));
    file.WriteBytes(numbers.bytes());
    return file.Take();
}
// The same model, with one part of its description replaced.
Bytes Model(std::string_view part, std::string_view with) {
    return Model([&](std::string& text) { text.replace(text.find(part), part.size(), with); });
}

const PackedAsset& Find(const std::vector<PackedAsset>& assets, const std::string& kind) {
    auto found = std::find_if(assets.begin(), assets.end(), [&](auto& each) { return each.kind == kind; });
    if (found == assets.end()) throw KeyNotFound(kind);
    return *found;
}

// Loads the model's animation as the client does.
Strong<Asset> WaveOf(const std::vector<PackedAsset>& assets) {
    AssetFile file{.name = "wave", .bytes = Find(assets, "data").clip};
    const AssetKind& kind = *AssetKinds::Find("clip");
    kind.prepare(file);
    return kind.make(file);
}

TEST(GltfTest, ModelsAreConvertedToTheEnginesSpace) {
    RegisterAnimationTypes();
    std::vector<PackedAsset> assets = ReadGltf(Model(), "Figure", nullptr);
    EXPECT_EQ(assets[0].name, "Figure");
    EXPECT_EQ(assets[0].kind, "template");
    MeshData mesh = MeshData::Read(Find(assets, "mesh").bytes);
    EXPECT_EQ(mesh.positions[1], (Vec3{-1, 0, 0}));
    EXPECT_EQ(mesh.indices, (std::vector<int>{0, 2, 1}));
    EXPECT_EQ(mesh.uvs[0][2], (Vec2{0, 0.75f}));
    EXPECT_EQ(mesh.boneNames, (std::vector<std::string>{"hips", "arm"}));
    EXPECT_EQ(mesh.bindPoses[1].position(), (Vec3{3, 0, 0}));
    EXPECT_EQ(mesh.boneWeights[2].x, 1);
    EXPECT_EQ(mesh.boneIndices[0].y, 1);
    EXPECT_EQ(mesh.bounds, Bounds::MinMax({-1, 0, 0}, {0, 1, 0}));

    Strong<Asset> wave = WaveOf(assets);
    auto& clip = dynamic_cast<AnimationClip&>(*wave);
    EXPECT_EQ(clip.length, 2);
    EXPECT_EQ(clip.bones()[0].path, "hips/arm");
    EXPECT_THAT(clip.bones()[0].position.values, testing::ElementsAre(Vec3{-1, 0, 0}, Vec3{-5, 0, 0}));

    std::string tree(AsText(assets[0].bytes));
    for (const char* part : {"\"SkinnedMeshRenderer\"", "\"#node1\"", "-3.0", "-0.6"})
        EXPECT_THAT(tree, testing::HasSubstr(part));
    std::string material(AsText(Find(assets, "material").bytes));
    for (const char* part : {"\"_CUTOUT\"", "\"_MainTex\": \"bark\"", "0.5"})
        EXPECT_THAT(material, testing::HasSubstr(part));
}

TEST(GltfTest, TrianglesWithoutNormalsAreFlat) {
    const Bytes models[] = {Model("\"NORMAL\": 8, ", ""),
                            // normals that are all 0, which need no bytes in the file
                            Model(R"({"bufferView": 0, "byteOffset": 252, )", "{")};
    for (const Bytes& model : models) {
        const MeshData mesh = MeshData::Read(Find(ReadGltf(model, "Figure", nullptr), "mesh").bytes);
        EXPECT_THAT(mesh.normals, testing::ElementsAre(Vec3::forward, Vec3::forward, Vec3::forward));
        EXPECT_THAT(mesh.positions, testing::ElementsAre(Vec3{}, Vec3{0, 1, 0}, Vec3{-1, 0, 0}));
        EXPECT_EQ(mesh.uvs[0][1], (Vec2{0, 0.75f}));
        EXPECT_EQ(mesh.indices, (std::vector<int>{0, 1, 2}));
    }
}

TEST(GltfTest, MaterialsChooseTheirTextureCoordinates) {
    const Bytes model = Model([](std::string& text) {
        const std::string texture = R"("baseColorTexture": {)", set = R"("TEXCOORD_0": 1)";
        text.insert(text.find(texture) + texture.size(), R"("texCoord": 1, )");
        // the first set would read the positions
        text.replace(text.find(set), set.size(), R"("TEXCOORD_0": 0, "TEXCOORD_1": 1)");
    });
    const MeshData mesh = MeshData::Read(Find(ReadGltf(model, "Figure", nullptr), "mesh").bytes);
    EXPECT_EQ(mesh.uvs[0][2], (Vec2{0, 0.75f}));
    EXPECT_EQ(mesh.uvs[1][1], (Vec2{1, 1})) << "the third number of each vertex has no meaning";
}

TEST(GltfTest, OnlyTheChosenSceneIsPacked) {
    const std::vector<PackedAsset> assets = ReadGltf(
        Model(R"("images")", R"("scene": 1, "scenes": [{"nodes": [2]}, {"nodes": [0]}], "images")"), "Figure", nullptr);
    EXPECT_THAT(std::string(AsText(assets[0].bytes)),
                testing::AllOf(testing::HasSubstr(R"("hips")"), testing::Not(testing::HasSubstr(R"("figure")"))));
}

TEST(GltfTest, WeightsOfAVertexAddUpToOne) {
    const MeshData mesh =
        MeshData::Read(Find(ReadGltf(Model(R"(, "normalized": true)", ""), "Figure", nullptr), "mesh").bytes);
    EXPECT_EQ(mesh.boneWeights[0], (Vec4{1, 0, 0, 0})) << "the file contains 255";
}

// Rigs for animators have hundreds of bones, of which most only control others.
TEST(GltfTest, OnlyBonesThatMoveTheMeshCountIfThereAreMany) {
    const Bytes model = Model([](std::string& text) {
        std::string joints, nodes;
        for (int i = 3; i < 400; ++i) {
            joints += fmt::format(", {}", i);
            nodes += R"({"name": "control"}, )";
        }
        const std::string list = R"("joints": [0, 1)", last = R"({"name": "figure")";
        text.insert(text.find(list) + list.size(), joints);
        text.replace(text.find(last), last.size(),
                     R"({"name": "figure", "mesh": 0, "skin": 0}, )" + nodes + R"({"name": "end")");
        // reads the joints one byte later, so that all vertices depend on the second one
        text.replace(text.find(R"("byteOffset": 68)"), 16, R"("byteOffset": 69)");
    });
    const std::vector<PackedAsset> assets = ReadGltf(model, "Figure", nullptr);
    const MeshData mesh = MeshData::Read(Find(assets, "mesh").bytes);
    EXPECT_EQ(mesh.boneNames, (std::vector<std::string>{"hips", "arm"}));
    EXPECT_EQ(mesh.bindPoses[1].position(), (Vec3{3, 0, 0}));
    EXPECT_EQ(mesh.boneIndices[0], (Vec4{1, 0, 0, 0}));
    EXPECT_THAT(WriteJson(ParseJson(AsText(assets[0].bytes))), testing::HasSubstr(R"("bones":["#node0","#node1"])"));
}

TEST(GltfTest, MaterialsAreConverted) {
    const std::string
        usual = R"("pbrMetallicRoughness": {"baseColorFactor": [1, 0.5, 0, 1], "baseColorTexture": {"index": 0}})",
        older = R"("extensions": {"KHR_materials_pbrSpecularGlossiness": {)";
    const struct {
        std::string part, with, expected;
    } cases[] = {
        {"", "", R"("_Color":[1.0,0.735)"},  // half the light is three quarters of the brightness
        {"", "", R"("shader":"Custom/Character/CH_Body")"},
        {R"(, "skin": 0)", "", R"("shader":"Scene/Lit")"},
        // A helmet without a skeleton of its own is a child of a bone.
        {R"("name": "arm",)", R"("name": "arm", "mesh": 0,)", R"("shader":"Custom/Character/CH_Body")"},
        {R"("MASK")", R"("BLEND")", R"("shader":"Scene/Glass")"},
        {R"("material": 0, )", "", R"("shader":"Custom/Character/CH_Body")"},
        {R"("baseColorTexture": {)",
         R"("baseColorTexture": {"extensions": {"KHR_texture_transform": {"offset": [0.25, -1], "scale": [3, 2]}}, )",
         R"("_MainTex_ST":[3.0,2.0,0.25,0.0])"},
        {R"("bark.png")", R"("D:\\oak\\bark.png")", R"("_MainTex":"bark")"},
        // an older extension, which many downloaded models have instead of the usual values or beside them
        {usual, older + R"("diffuseFactor": [0, 1, 0, 0.5]}})", R"("_Color":[0.0,1.0,0.0,0.5])"},
        {usual,
         older + R"("diffuseTexture": {"index": 0}}}, "pbrMetallicRoughness": {"baseColorFactor": [1, 0, 0, 1]})",
         R"("_MainTex":"bark")"},
        {usual, older + R"("diffuseFactor": [0, 0, 0, 1]}}, "pbrMetallicRoughness": {"baseColorFactor": [1, 0, 0, 1]})",
         R"("_Color":[1.0,0.0,0.0,1.0])"},
    };
    for (const auto& each : cases) {
        const std::vector<PackedAsset> assets = ReadGltf(Model(each.part, each.with), "Figure", nullptr);
        EXPECT_THAT(WriteJson(ParseJson(AsText(Find(assets, "material").bytes))),
                    testing::HasSubstr(std::string(each.expected)))
            << each.with;
    }
}

TEST(GltfTest, OnlyDrawnImagesArePacked) {
    const Bytes model = Model([](std::string& text) {
        const size_t images = text.find("\"images\"");
        text.replace(images, text.find("\"meshes\"") - images, R"(
            "images": [{"name": "grain", "bufferView": 0}, {"name": "colours", "bufferView": 0}],
            "textures": [{"source": 0}, {"source": 1}],
            "materials": [{"normalTexture": {"index": 0}, "pbrMetallicRoughness": {"baseColorTexture": {"index": 1}}}],)");
    });
    std::vector<std::string> textures;
    for (const PackedAsset& each : ReadGltf(model, "Figure", nullptr))
        if (each.kind == "texture") textures.push_back(each.name);
    EXPECT_THAT(textures, testing::ElementsAre("Figure_colours"));
}

TEST(GltfTest, ClipsBeginAtOnceAndRepeatUnlessTheyEndInAnotherPose) {
    RegisterAnimationTypes();
    const std::string move = R"("input": 6, "output": 7)", stay = R"("input": 10, "output": 8)",
                      turn = R"("input": 9, "output": 11)",
                      // part of a bind pose: (0, 0, 0), (0, 1, 0) and (0, 0, 0)
        thereAndBack = R"("input": 10, "output": 12)";
    const struct {
        std::string sampler, path, extras;
        bool loop;
        float length;
        size_t keys;
    } cases[] = {
        {move, "translation", "", false, 2, 2},  // a door that slides
        {thereAndBack, "translation", "", true, 3, 3},
        // a slime that hops forward
        {move + "}, {" + thereAndBack, R"(translation"}}, {"sampler": 1, "target": {"node": 0, "path": "scale)", "",
         true, 4, 2},
        {stay, "translation", "", true, 3, 1},  // a bone that never moves needs a single key
        {turn, "rotation", "", false, 2, 4},    // gets further keys, see below
        {move, "scale", "", false, 2, 2},       // a slime that melts
        {stay, "scale", "", true, 3, 1},
        {turn, "rotation", R"("extras": {"loop": true}, )", true, 2, 4},
        {thereAndBack, "translation", R"("extras": {"loop": 0}, )", false, 3, 3},  // as Blender writes it
    };
    for (const auto& each : cases) {
        const Bytes model = Model([&](std::string& text) {
            text.replace(text.find(move), move.size(), each.sampler);
            text.replace(text.rfind("translation"), 11, each.path);
            text.insert(text.find(R"("name": "wave")"), each.extras);
        });
        const std::vector<PackedAsset> assets = ReadGltf(model, "Figure", nullptr);
        const Strong<Asset> asset = WaveOf(assets);
        const auto& clip = dynamic_cast<AnimationClip&>(*asset);
        const std::vector<float>& times = *clip.bones()[0].Times(each.path == "rotation" ? 1
                                                                 : each.path == "scale"  ? 2
                                                                                         : 0);
        EXPECT_EQ(clip.loop, each.loop) << each.sampler << each.extras;
        EXPECT_EQ(clip.length, each.length) << each.sampler;
        EXPECT_EQ(times.size(), each.keys) << each.sampler;
        EXPECT_EQ(times[0], 0) << each.sampler;
    }
}

TEST(GltfTest, BonesTurnEvenlyBetweenTwoKeys) {
    TestWorld world;
    Animator::Install(world);
    const Bytes model = Model([](std::string& text) {
        const std::string_view sampler = R"("input": 6, "output": 7)", path = "translation";
        text.replace(text.find(sampler), sampler.size(), R"("input": 9, "output": 11)");
        text.replace(text.rfind(path), path.size(), "rotation");
    });
    const Strong<Asset> turn = WaveOf(ReadGltf(model, "Mill", nullptr));
    SceneObject& mill = SceneObject::Create("mill");
    const Transform& arm =
        SceneObject::Create("arm", &SceneObject::Create("hips", &mill.transform()).transform()).transform();
    mill.AddComponent<Animation>([&](Animation& made) { made.clip = dynamic_cast<AnimationClip*>(turn.get()); });
    for (int i = 1; i <= 8; ++i) {
        world.Frame(0.25f);
        EXPECT_NEAR(Angle(Quat::identity, arm.localRotation()), 11.25f * float(i), 0.1f);
    }
}

TEST(GltfTest, LooksThatTheGameCantShowAreReported) {
    TestWorld world;
    const struct {
        std::string_view part, with;
        std::string expected;
    } cases[] = {
        {R"("indices": 2,)", R"("indices": 2, "targets": [{}],)", "shape keys of \"body\""},
        {R"("alphaMode")", R"("emissiveFactor": [1, 0, 0], "alphaMode")", "\"skin\" gives light of its own"},
        {R"("images")", R"("extensionsRequired": ["EXT_mesh_gpu_instancing", "KHR_texture_transform"], "images")",
         "exported with EXT_mesh_gpu_instancing"},
        {R"("images")", R"("extensionsUsed": ["EXT_mesh_gpu_instancing", "KHR_materials_ior"], "images")",
         "exported with EXT_mesh_gpu_instancing"},
        {R"("textures": [{)", R"("samplers": [{"magFilter": 9728}], "textures": [{"sampler": 0, )",
         "\"skin\" has a texture with sharp pixels"},
        {R"("name": "hips", "children": [1]}, {"name": "arm")",
         R"("name": "hips", "scale": [0.01, 0.01, 0.01], "children": [1]}, {"name": "HP_RH")",
         "attaches to \"HP_RH\" has only 0.01 times its size"},
    };
    for (const auto& each : cases) {
        ReadGltf(Model(each.part, each.with), "Figure", nullptr);
        EXPECT_THAT(world.TakeComplaints(), testing::ElementsAre(testing::HasSubstr(each.expected)));
    }
}

TEST(GltfTest, OnlyTexturesThatAreRepeatedWronglyAreReported) {
    TestWorld world;
    const struct {
        std::string_view sampler, scale;
        size_t warnings;
    } cases[] = {
        {R"("wrapS": 33071, "wrapT": 33071)", "[1, 1]", 0},
        {R"("wrapS": 33071, "wrapT": 33071)", "[2, 1]", 1},
        {R"("wrapS": 33071)", "[1, 8]", 0},
        {R"("wrapS": 33648)", "[2, 1]", 1},  // mirrored
        {R"("wrapS": 10497)", "[2, 2]", 0},
    };
    for (const auto& each : cases) {
        const auto insert = [](std::string& text, std::string_view before, const std::string& part) {
            text.insert(text.find(before) + before.size(), part);
        };
        const Bytes model = Model([&](std::string& text) {
            insert(text, R"("textures": [{)", R"("sampler": 0, )");
            insert(text, R"("baseColorTexture": {)",
                   fmt::format(R"("extensions": {{"KHR_texture_transform": {{"scale": {}}}}}, )", each.scale));
            insert(text, "{", fmt::format(R"("samplers": [{{{}}}], )", each.sampler));
        });
        ReadGltf(model, "Figure", nullptr);
        EXPECT_EQ(world.TakeComplaints().size(), each.warnings) << each.sampler << each.scale;
    }
}

// The mesh's bounds follow the root bone.
TEST(GltfTest, TheRootBoneIsABone) {
    for (const auto& [skin, expected] : {std::pair(R"("joints": [0, 1])", "#node0"),
                                         {R"("skeleton": 1, "joints": [0, 1])", "#node1"},
                                         {R"("skeleton": 2, "joints": [0, 1])", "#node0"},
                                         {R"("joints": [2, 1, 0])", "#node0"}}) {
        const std::vector<PackedAsset> assets = ReadGltf(Model(R"("joints": [0, 1])", skin), "Figure", nullptr);
        EXPECT_THAT(WriteJson(ParseJson(AsText(assets[0].bytes))),
                    testing::HasSubstr(fmt::format(R"("rootBone":"{}")", expected)));
    }
}

TEST(GltfTest, TheRootIsTheFirstBoneOfAMesh) {
    const std::vector<PackedAsset> assets =
        ReadGltf(Model(R"("joints": [0, 1])", R"("joints": [1, 0])"), "Figure", nullptr);
    const MeshData mesh = MeshData::Read(Find(assets, "mesh").bytes);
    EXPECT_THAT(mesh.boneNames, testing::ElementsAre("hips", "arm"));
    EXPECT_EQ(mesh.boneIndices[0].x, 1) << "its vertices still follow the arm";
}

TEST(GltfTest, MeshAndMaterialMayHaveTheSameName) {
    const std::vector<PackedAsset> assets = ReadGltf(
        Model([](std::string& text) { text.replace(text.find("\"skin\""), 6, "\"body\""); }), "Figure", nullptr);
    EXPECT_EQ(Find(assets, "material").name, "Figure_body");
    EXPECT_EQ(Find(assets, "mesh").name, "Figure_body");
}

TEST(GltfTest, NamesOfAssetsDifferByMoreThanCase) {
    const std::vector<PackedAsset> assets =
        ReadGltf(Model(R"("materials": [)", "\"materials\": [{\"name\": \"Skin\"}, {\"name\": \"K\xF6rper\"}, "),
                 "Figure", nullptr);
    std::vector<std::string> names;
    for (const PackedAsset& each : assets)
        if (each.kind == "material") names.push_back(each.name);
    EXPECT_THAT(names, testing::UnorderedElementsAre("Figure_Skin", "Figure_skin_", "Figure_K_rper"));
}

TEST(GltfTest, InconsistentFilesAreRefused) {
    auto refused = [](const std::string& part, const std::string& with) {
        Bytes bytes = Model([&](std::string& text) { text.replace(text.find(part), part.size(), with); });
        EXPECT_THROW(ReadGltf(bytes, "Figure", nullptr), Failure) << with;
    };
    refused("\"byteOffset\": 228", "\"byteOffset\": 330");
    refused("\"count\": 3, \"type\": \"VEC3\"", "\"count\": 4000000000000, \"type\": \"VEC3\"");
    refused("\"joints\": [0, 1]", "\"joints\": [0, 9]");
    refused("\"joints\": [0, 1]", "\"joints\": [0]");  // A vertex depends on the second joint.
    refused("\"children\": [1]", "\"children\": [0]");
    refused("\"material\": 0", "\"material\": 1");
    refused("\"indices\": 2", "\"indices\": 0");
}

}  // namespace
}  // namespace packing
