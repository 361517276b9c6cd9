// Tools for authors of content: a turntable, effects that can be played to any moment, a map's walkable cells.
#include "client/debug/demo/ArtPreviewEntry.h"
#include "client/debug/demo/EffectSimulation.h"
#include "client/debug/demo/MaterialDemos.h"
#include "client/debug/preview/MMapViewer.h"
#include "client/debug/preview/PreviewManager.h"
#include "engine/core/Time.h"
#include "engine/files/BinaryWriter.h"
#include "engine/files/Gzip.h"
#include "sample/scenes/Figure.h"
#include "sample/scenes/Skin.h"

namespace sample {
namespace {

using namespace client;

// ---- a turntable

void AddCard(Transform& screen) {
    ScratchCard& card = SceneObject::Create("Card", &screen).AddComponent<ScratchCard>([](ScratchCard& made) {
        made.SetTexture(&Noise());
        made.brushSize = 18;
    });
    Lay(card, {700, 440, 220, 120});
    // Needs the card's address, so the card is made first.
    auto& hand = card.sceneObject().AddComponent<ScratchCardMyTest>([&](ScratchCardMyTest& made) {
        made.scratchCard = &card;
        made.curve.keys = {{.value = 0.3f}, {.time = 0.5f, .value = 0.8f}, {.time = 1, .value = 0.3f}};
    });
    // Called only after the setup above has filled in the card and the curve.
    hand.测试2();
}

void BuildTurntable() {
    Eye({0, 1.4f, -4}, {0, 0.9f, 0}, 42);
    Ground({0.3f, 0.32f, 0.38f, 1});
    Transform& shelf = SceneObject::Create("Shelf").transform();
    const Figure figure = Figure::Make({}, Paint("Debug/NodeLight", {0.9f, 0.85f, 0.8f, 1}));
    figure.object->transform().SetParent(&shelf);
    // The ball and the box stand at the same place and start inactive, so at first only the figure
    // is to be seen. As children of the shelf, all three turn with it.
    for (const auto& [mesh, name] : {std::pair{&Mesh::sphere(), "Ball"}, {&Mesh::cube(), "Box"}}) {
        SceneObject& thing = Put(*mesh, Paint("Debug/NodeLight"), {1.3f, 0.5f, 0}).sceneObject();
        thing.SetName(name);
        thing.transform().SetParent(&shelf);
        thing.SetActive(false);
    }
    shelf.sceneObject().AddComponent<PreviewManager>();
    // Turns the shelf rather than a single model, so whichever child is active is turned.
    SceneObject::Create("Table").AddComponent<CH_STD_MAT::Demo::CH_STD_MATRotation>([&](auto& table) {
        table.trans = &shelf;
        table.speed = 3;
        table.buttonOffsetX = 240;
    });
    SceneObject& lamp =
        Put(Mesh::sphere(), Paint("Unlit/Color", {1, 0.9f, 0.6f, 1}), {}, Vec3::one * 0.1f).sceneObject();
    lamp.AddComponent<CH_STD_PointLightNode>([](CH_STD_PointLightNode& node) {
        node.m_LiveUpdate = true;
        node.m_Radius = 4;
    });
    // The lamp circles at a radius of 1.6 and a height of 1.4. At time 0 it is at z -1.6, on the
    // camera's side, and a round takes about 6.3 seconds. This replaces the position it was
    // created with.
    EachFrame(lamp, [&lamp](float time) {
        lamp.transform().SetPosition({1.6f * std::sin(time), 1.4f, -1.6f * std::cos(time)});
    });
    AddCard(Screen());
}

// ---- playback in both directions

// Records two seconds of a figure and its sparks, and plays them forwards and backwards.
void BuildRewind() {
    Eye({0, 1.5f, -4.4f}, {0, 0.9f, 0}, 42);
    Sun();
    Ground();
    const Figure figure = Figure::Make({-0.6f, 0, 0});
    figure.object->transform().SetEulerAngles({0, 140, 0});
    Strong<AnimatorController> controller = MakeAsset<AnimatorController>();
    // The layer has to exist before it is indexed in the next statement.
    controller->ChangeLayers().resize(1);
    controller->ChangeLayers()[0].machine.states.push_back(
        {.name = "walk", .clip = figure.Record(2, [&](float time) { figure.Walk(time); })});
    // Both simulations are shared pointers because the frame callback below copies them: that copy
    // keeps the recordings alive after this function returns.
    auto hero = std::make_shared<EffectDebugUtils::AnimatorSimulation>();
    hero->animator = &figure.object->AddComponent<Animator>();
    hero->animator->SetController(controller);
    auto sparks = std::make_shared<EffectDebugUtils::ParticleSystemSimulation>();
    SceneObject& fountain = SceneObject::Create("Sparks");
    fountain.transform().SetPosition({0.9f, 0.1f, 0});
    // Tips the forward direction upwards, so the sparks rise like a fountain.
    fountain.transform().SetEulerAngles({-90, 0, 0});
    sparks->particleSystem = &fountain.AddComponent<ParticleSystem>([](ParticleSystem& system) {
        system.startSize = {0.04f, 0.1f};
        system.startSpeed = 2.4f;
        system.gravity = 0.5f;
        system.rateOverTime = 60;
        system.startLifetime = 1;
        system.radius = 0.1f;
        system.startColor = system.startColorTo = {1, 0.7f, 0.3f, 1};
        system.SetSharedMaterial(Paint("Effect/Glow", Color::white, &SoftDot()).get());
    });
    constexpr float step = 1.0f / EffectDebugUtils::AnimatorSimulation::frameRate;
    // The whole recording is made here, while the scene is being built, not in real time. Figure
    // and sparks take one step per pass, so their recordings stay in step with each other.
    for (float time = 0; time < 2; time += step) {
        hero->Recording(0, 0, step);
        sparks->Recording(0);
    }
    // Recording has to be closed before the callback below begins to play it back.
    hero->StopRecording();
    Text& shown = Words(Screen(), {380, 540, 200, 30}, "", 18, Skin::paper, TextAnchor::MiddleCenter);
    EachFrame(fountain, [=, &shown](float time) {
        // Swings between 0 and 2, the recorded length: 0 at the start, 2 after about 3.9 seconds,
        // 0 again after about 7.9. While the value falls, the recording runs backwards, and it
        // slows down at both ends.
        const float at = 1 - std::cos(time * 0.8f);
        hero->Playback(at);
        sparks->Playback(at);
        shown.SetText(fmt::format("{:.2f} s", at));
    });
}

// ---- walkable cells

// A village green with a pond, in the format of the game's map files.
Bytes Green() {
    constexpr int width = 24, height = 16;
    BinaryWriter cells;
    for (int i = 0; i < width * height; ++i) {
        // The cell's place relative to the pond's centre at column 15, row 8. Cells are written
        // row by row, so the remainder is the column and the quotient the row.
        const Vec2 place{float(i % width) - 15, float(i / width) - 8};
        const bool isPath = i / width == 4 || i % width == 6;
        cells.Write<int32_t>(0);
        // Cells less than 4 from the centre are pond and get 0; row 4 and column 6 are path and
        // get 2; of the rest, each third one along a row gets 1. So column 15, row 8 gives 0,
        // column 10, row 4 gives 2, and column 3, row 0 gives 1. The explicit type fixes the field
        // at two bytes, whatever the expression's type.
        cells.Write<int16_t>(place.length() < 4 ? 0 : isPath ? 2 : (i % width + i / width) % 3 == 0);
        cells.Write<int64_t>(0);
    }
    // Packed before the header is written, because the header states the packed size.
    const Bytes packed = PackZlib(cells.bytes());
    BinaryWriter file;
    // Five 32-bit numbers and then four 64-bit ones, 52 bytes in all, come before the packed
    // cells. Order and widths are part of the format and must not change on their own.
    for (int each : {0, width, height, 0, int(packed.size())}) file.Write<int32_t>(each);
    for (int i = 0; i < 4; ++i) file.Write<int64_t>(0);
    file.WriteBytes(packed);
    return file.Take();
}

void BuildCells() {
    Eye({12, 17, -9}, {12, 0, 7}, 45);
    Sun();
    Ground();
    SceneObject::Create("Viewer").AddComponent<MMapViewer>().Read(Green());
}

// ---- the game's start for artists

// Starts as the game does for artists: first a waiting screen, then the scene that they work on.
void BuildArtPreview() {
    // The static variable makes its initializer run only once, so building this scene again
    // doesn't register a second source. For other names the source returns null.
    static const int source = Scenes::AddSource([](const std::string& name) -> Scenes::Builder {
        if (name == "Gallery")
            return [] {
                Eye({0, 1.5f, -5}, {0, 0.9f, 0}, 42);
                Sun();
                Ground();
                Figure::Make({-0.5f, 0, 0}).KeepWalking();
                EachFrame(SceneObject::Create("LoginSceneRoot_1(Clone)"), [](float time) {
                    // Nothing is sent during the first two seconds, which leaves the waiting
                    // screen on show for that long at least.
                    if (time > 2) MsgDispatcher::SendMessage(GlobalEventType::EVT_ACTIVE_SCENE_LOADED_DONE, {"192"});
                });
            };
        return nullptr;
    });
    (void)source;
    Eye({0, 1, -5}, {0, 1, 0});
    Transform& screen = Screen("Waiting");
    Words(screen, {280, 270, 400, 60}, "The preview is being prepared…", 24, Skin::gold, TextAnchor::MiddleCenter);
    SceneObject::Create("Entry").AddComponent<ArtPreviewEntry>([&](ArtPreviewEntry& entry) {
        // Must be the same name that the source above answers to.
        entry.entryScene = "Gallery";
        // The root object is handed over, so the waiting screen is handled as a whole and not just
        // its text.
        entry.waitPreviewReadyRoot = &screen.root().sceneObject();
    });
}

}  // namespace

void AddPreviewScenes() {
    SampleScenes::Add("turntable",
                      "A model to turn, a lamp around it, a list of what else there is, a card that is rubbed",
                      BuildTurntable);
    SampleScenes::Add("rewind", "A recorded figure and its sparks, shown forwards and backwards", BuildRewind);
    SampleScenes::Add("cells", "The walkable ground, shown as boxes", BuildCells);
    SampleScenes::Add("artpreview", "The start for artists: a waiting screen, then the scene they work on",
                      BuildArtPreview);
}

}  // namespace sample
