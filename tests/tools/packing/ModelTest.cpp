// From a model on disk to pixels: packed, opened, copied and drawn.
#include "engine/animation/AnimationClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/content/Bundle.h"
#include "engine/content/Template.h"
#include "engine/files/Base64.h"
#include "engine/files/BinaryWriter.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/SpriteAtlas.h"
#include "tests/engine/render/Stage.h"
#include "tools/packing/Packer.h"

namespace packing {
namespace {

using namespace engine;

// A red square, 2 by 2, that faces the camera; the lower half of its texture is white. Its files have spaces in their
// names, which modelling programs write as "%20".
const char* square = R"({
  "buffers": [{"uri": "the%20square.bin"}],
  "bufferViews": [{"buffer": 0, "byteLength": 92}],
  "accessors": [{"bufferView": 0, "componentType": 5126, "count": 4, "type": "VEC3"},
                {"bufferView": 0, "byteOffset": 48, "componentType": 5126, "count": 4, "type": "VEC2"},
                {"bufferView": 0, "byteOffset": 80, "componentType": 5123, "count": 6, "type": "SCALAR"}],
  "images": [{"uri": "two%20halves.png"}], "textures": [{"source": 0}],
  "materials": [{"extras": {"shader": "Texture"}, "pbrMetallicRoughness": {"baseColorTexture": {"index": 0}}}],
  "meshes": [{"primitives": [{"attributes": {"POSITION": 0, "TEXCOORD_0": 1}, "indices": 2, "material": 0}]}],
  "nodes": [{"name": "board", "mesh": 0}]})";

TEST(ModelTest, PackedModelIsDrawn) {
    ScratchFolder folder;
    Bytes numbers;
    auto add = [&](auto value) {
        numbers.insert(numbers.end(), reinterpret_cast<uint8_t*>(&value),
                       reinterpret_cast<uint8_t*>(&value) + sizeof(value));
    };
    for (float f :
         {-1.f, -1.f, 0.f, 1.f, -1.f, 0.f, 1.f, 1.f, 0.f, -1.f, 1.f, 0.f, 0.f, 1.f, 1.f, 1.f, 1.f, 0.f, 0.f, 0.f})
        add(f);
    for (int i : {0, 1, 2, 0, 2, 3}) add(uint16_t(i));  // The corners run counter-clockwise, seen from +z.
    Image halves(8, 8, Color::red);
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 8; ++x) halves.Set(x, y, Color::white);
    fs::path models = folder / "source/props.ab";
    WriteAtomically(models / "square.gltf", std::string_view(square));
    WriteAtomically(models / "the square.bin", numbers);
    WriteAtomically(models / "two halves.png", EncodePng(halves));
    Pack({.source = folder / "source", .target = folder / "out", .earlierList = {}});

    Stage stage;
    AddContentKinds();
    Bundle* bundle = Bundle::Open(folder / "out/props.ab");
    Template* model = bundle->Load<Template>();
    ASSERT_TRUE(model);
    // The model's front looks along +z, in its file as in the engine. The camera stands before it and looks back.
    Instantiate(*model, {.position = Vec3{0, 0, 0}});
    stage.eye->transform().SetPosition({0, 0, 3});
    stage.eye->transform().SetEulerAngles({0, 180, 0});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.6f), Color::red));
    EXPECT_TRUE(Near(stage.At(0.5f, 0.4f), Color::white));
    EXPECT_TRUE(Near(stage.At(0.05f, 0.5f), Color::black));
    bundle->Unload(UnloadAssets::Yes);
}

TEST(ModelTest, PackedAnimationsMove) {
    ScratchFolder folder;
    BinaryWriter numbers;
    for (float f : {0.f, 1.f, 0.f, 0.f, 0.f, 0.f, 2.f, 0.f}) numbers.Write<float>(f);  // two times, two positions
    const std::string lift = fmt::format(R"({{
        "buffers": [{{"uri": "data:application/octet-stream;base64,{}"}}], "bufferViews": [{{"buffer": 0, "byteLength": 32}}],
        "accessors": [{{"bufferView": 0, "componentType": 5126, "count": 2, "type": "SCALAR"}},
                      {{"bufferView": 0, "byteOffset": 8, "componentType": 5126, "count": 2, "type": "VEC3"}}],
        "nodes": [{{"name": "cabin"}}],
        "animations": [{{"name": "Rise", "samplers": [{{"input": 0, "output": 1}}],
                         "channels": [{{"sampler": 0, "target": {{"node": 0, "path": "translation"}}}}]}}]}})",
                                         ToBase64(numbers.bytes()));
    WriteAtomically(folder / "source/props.ab/Lift.gltf", lift);
    Pack({.source = folder / "source", .target = folder / "out", .earlierList = {}});
    TestWorld world;
    Bundle* bundle = Bundle::Open(folder / "out/props.ab");
    const AnimationClip* clip = bundle->Load<AnimationClip>("Lift_Rise");
    ASSERT_TRUE(clip && clip->bones().size() == 1);
    EXPECT_EQ(clip->bones()[0].position.Sample(0.5f), (Vec3{0, 1, 0}));
    bundle->Unload(UnloadAssets::Yes);
}

TEST(ModelTest, WindowShowsSpritesOfAPackedAtlas) {
    ScratchFolder folder;
    fs::path source = folder / "source/ui.ab";
    WriteAtomically(source / "icons.atlas/blue.png", EncodePng(Image(16, 16, Color::blue)));
    WriteAtomically(source / "icons.atlas/red.png", EncodePng(Image(8, 8, Color::red)));
    WriteAtomically(source / "Window.template.json", std::string_view(R"({
        "components": {"RectTransform": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]}, "Image": {"sprite": "blue"}},
        "children": [{"name": "Corner", "components": {
            "RectTransform": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "sizeDelta": [20, 20]}, "Image": {"sprite": "red"}}}]})"));
    Pack({.source = folder / "source", .target = folder / "out", .earlierList = {}});
    Stage stage;
    InstallInterface(stage.world);
    AddContentKinds();
    Bundle* bundle = Bundle::Open(folder / "out/ui.ab");
    SceneObject& screen = SceneObject::Create("Screen");
    screen.AddComponent<Canvas>();
    Instantiate(*bundle->Load<Template>("Window"), {.parent = &screen.transform()});
    stage.Frame();
    EXPECT_TRUE(Near(stage.At(0.5f, 0.5f), Color::blue));
    EXPECT_TRUE(Near(stage.picture.At(5, 5), Color::red));
    EXPECT_TRUE(Near(stage.picture.At(25, 25), Color::blue));
    EXPECT_EQ(bundle->Load<Sprite>("red"), bundle->Load<SpriteAtlas>()->GetSprite("red"));
    bundle->Unload(UnloadAssets::Yes);
}

TEST(ModelTest, SoundsAndShadersArePackedToo) {
    ScratchFolder folder;
    BinaryWriter wave;  // A sound file with a tenth of a second of silence.
    wave.WriteBytes(AsBytes("RIFF"));
    wave.Write<uint32_t>(36 + 1600);
    wave.WriteBytes(AsBytes("WAVEfmt "));
    for (uint32_t value : {16u, 0x00010001u, 8000u, 16000u, 0x00100002u}) wave.Write<uint32_t>(value);
    wave.WriteBytes(AsBytes("data"));
    wave.Write<uint32_t>(1600);
    wave.WriteBytes(Bytes(1600));
    WriteAtomically(folder / "source/a.ab/hit.wav", wave.bytes());
    WriteAtomically(
        folder / "source/a.ab/Dots.glsl",
        std::string_view("#pragma shader Test/Dots\n#pragma vertex standard\n#pragma fragment\nvoid main() {}\n"));
    Pack({.source = folder / "source", .target = folder / "out", .earlierList = {}});
    Stage stage;
    AudioMixer::Install(stage.world, AudioMixer::Output::Silence);
    Bundle* bundle = Bundle::Open(folder / "out/a.ab");
    auto loading = bundle->LoadAsync("hit", typeid(AudioClip));
    while (!loading->isDone()) stage.world.Frame(0.01f);
    EXPECT_FLOAT_EQ(dynamic_cast<AudioClip&>(*loading->asset()).length(), 0.1f);
    EXPECT_EQ(bundle->Load<Shader>("Dots"), Shader::Find("Test/Dots"));
    bundle->Unload(UnloadAssets::Yes);
}

}  // namespace
}  // namespace packing
