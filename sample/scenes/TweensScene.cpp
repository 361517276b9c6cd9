// Every kind of tween, each on a tile of its own.
#include "engine/render/effects/LineRenderer.h"
#include "engine/render/effects/TrailRenderer.h"
#include "engine/tween/Tween.h"
#include "sample/scenes/Kit.h"

namespace sample {
namespace {

// Lays out a small fair of looping tweens. Fair walks the `booths` table, gives each entry a tile
// and calls its `build`, then lets Race add lanes that differ in their easing. Thing and Comet
// make an object and hand back its transform, which the booths pass on as the target of a tween.
// Nothing here keeps a tween or updates one by hand: each is set up once, with a loop count of -1.
constexpr Color gold{0.95f, 0.72f, 0.3f, 1}, sea{0.3f, 0.62f, 0.9f, 1}, rose{0.9f, 0.36f, 0.42f, 1},
    leaf{0.42f, 0.76f, 0.46f, 1}, violet{0.66f, 0.48f, 0.9f, 1};

// Hands back the transform because that is what the tween calls take. Callers that need the object
// or its renderer go back through sceneObject().
Transform& Thing(Mesh& mesh, const Color& color, const Vec3& place, const Vec3& size = Vec3::one * 0.42f) {
    return Put(mesh, Paint("Scene/Lit", color), place, size).transform();
}

Transform& Comet(const Color& color, const Vec3& place) {
    Transform& ball = Thing(Mesh::sphere(), color, place, Vec3::one * 0.26f);
    ball.sceneObject().AddComponent<TrailRenderer>([&](TrailRenderer& trail) {
        trail.SetSharedMaterial(Paint("Effect/Glow").get());
        trail.time = 0.9f;
        trail.startWidth = 0.16f;
        trail.endWidth = 0;
        // The first list holds the same colour at both ends and the second the opacity, from 0.8
        // down to 0, so the trail fades without a change of hue.
        trail.colors = {{{color, 0}, {color, 1}}, {{0.8f, 0}, {0, 1}}};
    });
    return ball;
}

// `points` are relative to `at` and must not be empty, since the ball starts at way[0].
void AddPath(const Vec3& at, PathType type, const std::vector<Vec3>& points, const Color& color) {
    std::vector<Vec3> way;
    for (const Vec3& point : points) way.push_back(at + point);
    LineRenderer& line = SceneObject::Create("Path").AddComponent<LineRenderer>();
    line.SetSharedMaterial(Paint("Effect/Particle", Color::white.withAlpha(0.5f)).get());
    line.startWidth = line.endWidth = 0.035f;
    // The line is drawn from the same points and path type that move the ball below, so the two
    // agree. Change them together.
    line.SetPositions(TweenPath(type, way).Points(12));
    Tweens::MoveAlong(Comet(color, way[0]), way, 3, type).SetEase(Ease::Linear).SetLoops(-1);
}

// `build` is a plain function pointer, so the lambdas in the table cannot capture anything. A
// booth works from `at` and the constants above.
struct Booth {
    const char* name;
    void (*build)(const Vec3& at);
};

// `build` gets a position half a metre above the middle of its tile.
const Booth booths[] = {
    {"move",
     [](const Vec3& at) {
         Tweens::Move(Thing(Mesh::sphere(), gold, at + Vec3{-0.8f, 0, 0}), at + Vec3{0.8f, 0, 0}, 1.2f)
             .SetEase(Ease::InOutSine)
             .SetLoops(-1, LoopType::Yoyo);
     }},
    {"jump",
     [](const Vec3& at) {
         // The second jump ends where the ball is made, so the sequence starts over without a
         // visible snap.
         Transform& ball = Thing(Mesh::sphere(), rose, at + Vec3{-0.8f, -0.25f, 0});
         ball.sceneObject().SetName("Jumper");
         Tweens::NewSequence()
             .Append(Tweens::Jump(ball, at + Vec3{0.8f, -0.25f, 0}, 0.9f, 3, 1.8f))
             .Append(Tweens::Jump(ball, at + Vec3{-0.8f, -0.25f, 0}, 1.4f, 1, 1))
             .SetLoops(-1);
     }},
    {"path",
     [](const Vec3& at) {
         // The last point repeats the first, which closes the course for the endless loop.
         AddPath(
             at, PathType::CatmullRom,
             {{-0.9f, 0, 0}, {-0.3f, 0.3f, 0.6f}, {0.4f, 0, -0.5f}, {0.9f, 0.4f, 0.2f}, {0, 0.7f, 0.5f}, {-0.9f, 0, 0}},
             sea);
     }},
    {"bezier",
     [](const Vec3& at) {
         // A start point, then two groups of three. Each group comes back to {0, 0.2, 0}, with its
         // other two points on the right in the first group and on the left in the second.
         AddPath(at, PathType::CubicBezier,
                 {{0, 0.2f, 0},
                  {0, 0.2f, 0},
                  {1.8f, 1.2f, 0},
                  {1.8f, -0.9f, 0},
                  {0, 0.2f, 0},
                  {-1.8f, 1.2f, 0},
                  {-1.8f, -0.9f, 0}},
                 violet);
     }},
    {"rotate",
     [](const Vec3& at) {
         // 360 degrees is the same orientation as 0, so the mode has to ask for the whole turn.
         // The cube ends as it began and the loop shows no jump.
         Tweens::Rotate(Thing(Mesh::cube(), leaf, at, Vec3::one * 0.6f), {0, 360, 0}, 2.4f, RotateMode::FastBeyond360)
             .SetEase(Ease::InOutBack)
             .SetLoops(-1);
     }},
    {"scale",
     [](const Vec3& at) {
         Tweens::Scale(Thing(Mesh::sphere(), violet, at, Vec3::one * 0.25f), Vec3::one * 0.85f, 1.4f)
             .SetEase(Ease::OutElastic)
             .SetLoops(-1, LoopType::Yoyo);
     }},
    {"punch",
     [](const Vec3& at) {
         Transform& cube = Thing(Mesh::cube(), gold, at, Vec3::one * 0.55f);
         // Join runs the twist beside the squash instead of after it, so the pause follows both.
         Tweens::NewSequence()
             .Append(Tweens::Punch(cube, Tweens::Channel::LocalScale, {0.35f, -0.3f, 0.35f}, 1, 8))
             .Join(Tweens::Punch(cube, Tweens::Channel::LocalRotation, {0, 30, 0}, 1, 8))
             .AppendInterval(0.5f)
             .SetLoops(-1);
     }},
    {"shake",
     [](const Vec3& at) {
         // The shake sits in a sequence so that a pause can be part of the loop.
         Tweens::NewSequence()
             .Append(Tweens::Shake(Thing(Mesh::cube(), rose, at, Vec3::one * 0.55f), Tweens::Channel::LocalPosition,
                                   Vec3::one * 0.22f, 1.1f, 18))
             .AppendInterval(0.4f)
             .SetLoops(-1);
     }},
    {"colour",
     [](const Vec3& at) {
         MeshRenderer& ball =
             *Thing(Mesh::sphere(), rose, at, Vec3::one * 0.75f).sceneObject().GetComponent<MeshRenderer>();
         // Each step names just its target and reads its start through the getter. The ball is
         // made in rose and rose comes last, so the colour does not jump when the loop restarts.
         // Five steps of 0.8 s make a round of 4 s.
         Tween colours = Tweens::NewSequence();
         for (const Color& next : {gold, leaf, sea, violet, rose})
             colours.Append(
                 Tweens::To([&ball] { return ball.sharedMaterial()->GetColor("_Color").vec4(); },
                            [&ball](const Vec4& v) { ball.sharedMaterial()->SetColor("_Color", {v.x, v.y, v.z, v.w}); },
                            next.vec4(), 0.8f, &ball));
         colours.SetLoops(-1);
     }},
    {"look at",
     [](const Vec3& at) {
         Transform& pointer = Thing(Mesh::cube(), sea, at, {0.16f, 0.16f, 0.9f});
         Tween looks = Tweens::NewSequence();
         // One `side` places the ball and aims the turn, so the pointer ends up facing what is
         // shown.
         for (const Vec3& side : {Vec3{0.9f, 0.5f, 0.5f}, {-0.9f, 0.2f, 0.4f}, {0.2f, -0.2f, -0.9f}}) {
             Thing(Mesh::sphere(), gold, at + side, Vec3::one * 0.18f);
             looks.Append(Tweens::LookAt(pointer, at + side, 0.7f).SetEase(Ease::OutBack)).AppendInterval(0.4f);
         }
         looks.SetLoops(-1);
     }},
    {"blend",
     [](const Vec3& at) {
         // Two tweens move one ball at once, each adding its own offset instead of setting the
         // position. As they take 1.1 s and 0.75 s, the ball weaves between the corners rather
         // than along one line.
         Transform& ball = Comet(leaf, at + Vec3{-0.8f, 0, -0.5f});
         Tweens::BlendMove(ball, {1.6f, 0, 0}, 1.1f, false).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
         Tweens::BlendMove(ball, {0, 0.3f, 1}, 0.75f, false).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
     }},
    {"add up",
     [](const Vec3& at) {
         // Height and centre grow together so that the steps share a floor: the bottom stays at
         // -0.5 and the top is step * 0.2 - 0.4, so -0.4 for the first and 0.4 for the last.
         for (int step = 0; step < 5; ++step)
             Thing(Mesh::cube(), {0.5f, 0.54f, 0.62f, 1},
                   at + Vec3{float(step) * 0.4f - 0.8f, float(step) * 0.1f - 0.45f, 0},
                   {0.38f, float(step) * 0.2f + 0.1f, 0.6f});
         // With a radius of 0.15 the ball rests on the first step: -0.25 - 0.15 = -0.4. Four
         // relative moves of {0.4, 0.2, 0} then take it to the fifth step, at x 0.8 and y 0.55.
         Transform& ball = Thing(Mesh::sphere(), gold, at + Vec3{-0.8f, -0.25f, 0}, Vec3::one * 0.3f);
         Tweens::NewSequence()
             .Append(Tweens::Move(ball, {0.4f, 0.2f, 0}, 0.5f)
                         .SetRelative()
                         .SetEase(Ease::OutBack)
                         .SetLoops(4, LoopType::Incremental))
             .AppendInterval(0.4f)
             .SetLoops(-1);
     }},
};

// Balls that cover the same distance in the same time, each with another easing function.
void Race(const Vec3& from, float length) {
    constexpr std::pair<const char*, Ease> lanes[] = {{"linear", Ease::Linear},    {"sine", Ease::InOutSine},
                                                      {"cubic", Ease::InOutCubic}, {"back", Ease::InOutBack},
                                                      {"bounce", Ease::OutBounce}, {"elastic", Ease::OutElastic}};
    // Read by lane index, so it needs at least as many entries as `lanes`.
    const Color colors[] = {Color::white, sea, leaf, violet, gold, rose};
    for (size_t i = 0; i < std::size(lanes); ++i) {
        const Vec3 start = from + Vec3{0, 0, float(i) * -0.42f};
        // The bar is placed by its middle, hence half the length: with a length of 8 it is centred
        // 4 to the right of the start.
        Thing(Mesh::cube(), {0.3f, 0.33f, 0.42f, 1}, start + Vec3{length / 2, -0.16f, 0}, {length, 0.05f, 0.08f});
        Tweens::Move(Thing(Mesh::sphere(), colors[i], start, Vec3::one * 0.32f), start + Vec3{length, 0, 0}, 2.4f)
            .SetEase(lanes[i].second)
            .SetLoops(-1, LoopType::Yoyo);
        Sign(lanes[i].first, start + Vec3{-1.1f, 0, 0}, 0.3f);
    }
}

void Fair() {
    Eye({0, 9.2f, -11.5f}, {0, 0, -0.75f}, 35);
    Sun({50, -35, 0}, 0.7f);
    Ground({0.2f, 0.23f, 0.31f, 1});
    for (size_t i = 0; i < std::size(booths); ++i) {
        // Four tiles to a row, rows coming nearer to the camera. Booth 5 is in column 1 of row 1,
        // at x -1.45 and z 1. Twelve booths fill three rows; a fourth row, at z -4.2, would run
        // into the race lanes.
        const Vec3 tile{float(i % 4) * 2.9f - 4.35f, 0, 3.6f - float(i / 4) * 2.6f};
        Thing(Mesh::cube(), {0.36f, 0.4f, 0.5f, 1}, tile + Vec3{0, 0.04f, 0}, {2.6f, 0.08f, 2});
        booths[i].build(tile + Vec3{0, 0.6f, 0.1f});
        Sign(booths[i].name, tile + Vec3{0, 0.2f, -0.85f}, 0.32f);
    }
    Race({-3.6f, 0.3f, -3.2f}, 8);
}

}  // namespace

void AddTweensScene() {
    SampleScenes::Add("tweens", "Tweens of every kind side by side, and a race of eases", Fair);
}

}  // namespace sample
