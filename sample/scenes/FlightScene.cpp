// All flight paths of effects, played by the game's own effect manager: arcs, a volley, homing shots, followers, beams
// and throws.
#include "client/effects/flight/EffectMoveLineRenderer.h"
#include "client/effects/flight/EffectMoves.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/effects/play/HowEffectsEnd.h"
#include "client/frame/base/WeakPtr.h"
#include "sample/scenes/Beings.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

using namespace client;

// Shows flight paths by playing looping effects and attaching a named flight to each. Build sets
// up the view and hands Begin to Beings::WhenReady; Begin then makes the effect templates and
// names the flights before anything is shot. Range::Shoot joins the two: it plays a picture and
// creates the mover that its flight name stands for. Marks wrap scene transforms so that flights
// can aim at them or follow them. Throw and Wave do without the manager and put their components
// straight on scene objects.
enum Picture { Spark = 1, Beam = 2 };

// A minimal game entity that effects can aim at and follow.
struct Mark : IGameEntityPtr, ICachedTransform {
    explicit Mark(Transform& place) : place(&place) {}
    // May be empty, so the methods that need a position check it first.
    Ref<Transform> place;
    Vec3 localHitMassCenter() const override { return {0, 0.9f, 0}; }
    // The offset is added along the world's axes, whatever the rotation: a mark at {2, 0, 3} is
    // hit at {2, 0.9, 3}. Without a transform the result is the default vector.
    Vec3 hitMassCenter() const override { return place ? place->position() + localHitMassCenter() : Vec3(); }
    bool hasEntityCollider3D() const override { return bool(place); }
    // Marks share the id 1, so code that must tell two of them apart needs their pointers.
    int64_t handle() const override { return 1; }
    int64_t entityID() const override { return 1; }
    int effectLODLevel() const override { return 0; }
    bool isEnableCollideEffect() const override { return true; }
    bool IsInHitMassRadius(const Vec3& at) const override { return Distance(at, hitMassCenter()) < 0.3f; }
    bool canPlayHitEffectFromCaster() const override { return true; }
    Transform* cameraFollowTarget() const override { return place.get(); }
    Transform* cachedTransform() const override { return place.get(); }
};
using MarkPtr = std::shared_ptr<Mark>;

// ---- effects and their flight paths

GameEffectMgr& MakeEffects() {
    // The manager is prepared before the templates are added. Each callback below fills an object
    // that is handed to it, and the ids are the values of Picture.
    GameEffectMgr& effects = Beings::PrepareEffects();
    Beings::AddEffect(Spark, "spark", [](SceneObject& made) {
        made.AddComponent<ParticleSystemController>();
        made.AddComponent<TrailRenderer>([](TrailRenderer& trail) {
            trail.SetSharedMaterial(Paint("Effect/Glow").get());
            trail.time = 0.5f;
            trail.startWidth = 0.16f;
            trail.endWidth = 0;
            // The colour goes from pale orange to red while alpha falls from 1 to 0. Together with
            // the end width of 0 this lets the tail run out softly.
            trail.colors = {{{{1, 0.8f, 0.4f, 1}, 0}, {{1, 0.3f, 0.2f, 1}, 1}}, {{1, 0}, {0, 1}}};
        });
        Put(Mesh::sphere(), Paint("Color", {1, 0.9f, 0.6f, 1}), {}, Vec3::one * 0.14f)
            .transform()
            .SetParent(&made.transform(), Placement::Local);
    });
    Beings::AddEffect(Beam, "beam", [](SceneObject& made) {
        made.AddComponent<ParticleSystemController>();
        made.AddComponent<BoltRenderer>([](BoltRenderer& bolt) {
            bolt.SetSharedMaterial(Paint("Effect/Glow", {0.5f, 0.8f, 1, 1}).get());
            bolt.startWidth = bolt.endWidth = 0.07f;
        });
    });
    return effects;
}

void Name(const char* name, const EffectBallisticsConfig& config) {
    // The manager gets the saved form of the config. Shoot later refers to it by name, so the
    // names on both sides have to match exactly.
    EffectBallisticsManager::Instance().Add(name, config.Save());
}
void NameFlights() {
    // Makes a path of three points whose ends keep their defaults; just the middle one is
    // displaced, with 0.5 as its second value.
    const auto through = [](const Vec3& middle) {
        return EffectBallisticsPath{.Points = {{}, {middle, 0.5f}, {}}, .PathType = 1};
    };
    Name("arc", {.Paths = {through({0, 1.4f, 0})}});
    // Three paths under one name: Begin shoots this flight three times with the indices 0 to 2.
    Name("volley", {.Paths = {through({-0.9f, 0.4f, 0}), through({0, 0.9f, 0}), through({0.9f, 0.4f, 0})}});
    Name("homing", {.Paths = {through({0, 0.5f, 0})}});
    // follower 0 follows at once, 1 lags and turns slowly, 2 only lags, 3 only turns slowly
    for (int i = 0; i < 4; ++i)
        Name(fmt::format("follower {}", i).c_str(),
             {.Paths = {{.Points = {{{0.5f * float(i) - 0.75f, 1.9f, 0}, 0}}, .EaseFunc = i == 0 ? 0 : 1}},
              .ZMaxLength = i == 1 || i == 2 ? 0.3f : 0,
              .ZMinLength = i == 1 || i == 3 ? 90.0f : 0,
              .PathType = ePathType::Attach});
    // The name carries the numeric value of the path type. LinkPosts asks for "beam 3" to "beam
    // 6", so these four enumerators have to keep the values 3 to 6.
    for (const ePathType kind : {ePathType::Line, ePathType::LinkSrcOnly, ePathType::LinkDstOnly, ePathType::Link})
        Name(fmt::format("beam {}", int(kind)).c_str(), {.Paths = {{}}, .PathType = kind});
}

// ---- targets and shots

struct Range {
    // A copy of Range copies just this reference, so callbacks may capture it by value, but the
    // manager has to outlive them.
    GameEffectMgr& effects;

    void Shoot(Picture picture, const std::string& name, const Vec3& from, const Vec3& to, const MarkPtr& by = nullptr,
               const MarkPtr& at = nullptr, int index = 0) const {
        EffectObject* effect = nullptr;
        // PlayEffect reports failure by its result and hands out the new effect through its first
        // argument, so `effect` is used only after success. The qualified name selects the
        // overload of IEffectManager.
        if (!effects.IEffectManager::PlayEffect(effect, picture, 0, from, 0, LifeTimeType::Loop)) return;
        // Without a flight the effect simply isn't set in motion.
        if (EffectMoveBase* flight = EffectMoveCreator::Create(*effect, name, from, to, by, at, index, 3, 4))
            flight->Run();
    }
};

MarkPtr Post(const Vec3& place) {
    // The mark refers to the ball's transform; the ball itself belongs to the scene.
    return std::make_shared<Mark>(
        Put(Mesh::sphere(), Paint("Scene/Lit", {0.32f, 0.36f, 0.5f, 1}), place, Vec3::one * 0.25f).transform());
}

// Four beams: between fixed points, to a moving target, from a moving source, and between two moving points.
void LinkPosts(const Range& range) {
    for (int i = 0; i < 4; ++i) {
        // The pairs stand in rows 1.2 apart in depth, and each beam spans 1.8 from left to right.
        const Vec3 from{-4.2f, 0.5f, 1.2f * float(i)}, to{-2.4f, 0.5f, 1.2f * float(i)};
        const MarkPtr left = Post(from), right = Post(to);
        range.Shoot(Beam, fmt::format("beam {}", i + 3), from, to, left, right);
        // The callback shares both marks, which keeps them alive after this function returns.
        EachFrame(left->place->sceneObject(), [left, right, from, to, i](float time) {
            // The row number shifts the phase, so the posts don't move in step.
            const Vec3 sway{0, 0.35f * std::sin(time * 2 + float(i)), 0};
            if (i == 2 || i == 3) left->place->SetPosition(from + sway);
            // The right post is a different object from the one this callback hangs on, so it is
            // checked first. In row 3 the ends sway in opposite directions, up to 0.7 apart in
            // height.
            if ((i == 1 || i == 3) && right->place) right->place->SetPosition(to - sway);
        });
    }
}

// A stone that is thrown in an arc, and a bolt that flies straight and accelerates.
void Throw(const Vec3& from, const Vec3& to) {
    SceneObject& stone =
        Put(Mesh::sphere(), Paint("Scene/Lit", {0.6f, 0.55f, 0.5f, 1}), from, Vec3::one * 0.2f).sceneObject();
    auto& arc = stone.AddComponent<ParabolicBase>([&](ParabolicBase& made) {
        made.time = 1.2f;
        // The mark is a temporary that ends with this statement; the component keeps the
        // transform.
        made.pointA = Post(from)->place;
        made.pointB = Post(to)->place;
    });
    SceneObject& bolt = Put(Mesh::cube(), Paint("Color", {0.5f, 1, 0.7f, 1}), from, {0.3f, 0.06f, 0.06f}).sceneObject();
    auto& straight = bolt.AddComponent<EffectMove2PointsDirection>();
    EachFrame(stone, [&arc, &straight, from, to, turn = 0](float time) mutable {
        // Fires at time 0, then at 2.5, 5 and so on. One call fires at most once: if time jumps
        // from 2 to 8, the throws due at 2.5, 5 and 7.5 happen in three successive frames.
        if (time < float(turn) * 2.5f) return;
        ++turn;
        arc.Fire();
        // The bolt starts one step above the stone's start. For the points that Begin passes, the
        // direction is {1, 0, 0} and the distance 5.2. The points must differ, or there is no
        // direction to normalize.
        straight.SetupAction(from + Vec3::up, (to - from).normalized(), Distance(from, to), 0.2f, 6, Ease::InQuad);
        straight.Run();
    });
}

// A line that waves between two nodes.
void Wave(const Vec3& from, const Vec3& to) {
    SceneObject& object = SceneObject::Create("Wave");
    LineRenderer& line = object.AddComponent<LineRenderer>();
    line.SetSharedMaterial(Paint("Effect/Glow", {1, 0.5f, 0.8f, 1}).get());
    line.startWidth = line.endWidth = 0.06f;
    // Sets the number of points in advance: a line of two points would have nothing between its
    // ends to bend.
    line.SetPositions(std::vector<Vec3>(24));
    object.AddComponent<EffectLineRender>([&](EffectLineRender& made) {
        made.m_LineRenderer = &line;
        made.m_srcTransform = Post(from)->place;
        made.m_dstTransform = Post(to)->place;
        made.m_WaveType = EffectLineRender::WaveType::Sin;
        made.m_WaveAmplitude = {0, 0.25f, 0};
        made.m_WaveScale = Vec3::one * 2;
        made.m_TimeSpeed = 3;
    });
}

void Begin() {
    // Templates and names have to exist before the first Shoot, which looks up both.
    const Range range{MakeEffects()};
    NameFlights();

    const Figure hero = Figure::Make({});
    hero.KeepWalking();
    const MarkPtr goal = std::make_shared<Mark>(hero.object->transform());
    // Walks a circle of radius 1 around {2.6, 0, 2.4}. Adding 90 degrees to the angle makes the
    // figure face along its path: at time 0 it stands at z 3.4 and looks along +x. The reference
    // is to the scene object, not to the local `hero`.
    EachFrame(*hero.object, [&walker = *hero.object](float time) {
        walker.transform().SetPosition({2.6f + std::sin(time * 0.7f), 0, 2.4f + std::cos(time * 0.7f)});
        walker.transform().SetEulerAngles({0, 90 + time * 0.7f * kRadToDeg, 0});
    });
    // These are shot once and get no useful start or end, since their place comes from `goal`.
    for (int i = 0; i < 4; ++i) range.Shoot(Spark, fmt::format("follower {}", i), {}, {}, nullptr, goal);
    for (const auto& [name, place] : {std::pair("beams between what moves", Vec3{-3.3f, 0.1f, -0.9f}),
                                      {"followers", Vec3{2.6f, 2.3f, 3.4f}},
                                      {"an arc, a volley, a homing shot", Vec3{0.9f, 0.1f, 0.4f}},
                                      {"a throw and a straight shot", Vec3{1, 0.1f, -2}},
                                      {"a wave", Vec3{-0.2f, 1.2f, 4.4f}}})
        Sign(name, place, 0.2f);
    LinkPosts(range);
    Throw({-1.6f, 0.3f, -1.4f}, {3.6f, 0.3f, -1.4f});
    Wave({-1.6f, 0.6f, 4.4f}, {1.2f, 0.6f, 4.4f});
    // Captures `goal` as a shared pointer, so the mark survives the end of Begin.
    EachFrame(range.effects.sceneObject(), [range, goal, turn = 0](float time) mutable {
        if (time < float(turn) * 1.6f) return;
        ++turn;
        range.Shoot(Spark, "arc", {-1.6f, 0.4f, 0}, {3.6f, 0.4f, 0});
        for (int i = 0; i < 3; ++i)
            range.Shoot(Spark, "volley", {-1.6f, 0.5f, 1.6f}, {1, 0.5f, 3.2f}, nullptr, nullptr, i);
        // The end point is where the walker is at this moment; the mark goes along so that the
        // flight can track it from there.
        range.Shoot(Spark, "homing", {-1.6f, 0.5f, 3}, goal->hitMassCenter(), nullptr, goal);
    });
}

void Build() {
    Eye({0, 4.4f, -7.5f}, {0, 0.9f, 1.2f}, 46);
    Sun({50, -35, 0}, 0.35f);
    Ground({0.22f, 0.26f, 0.32f, 1});
    // Begin is passed on, not called, because it needs the effects to be ready.
    Beings::WhenReady(Begin);
}

}  // namespace

void AddFlightScene() {
    SampleScenes::Add("flights",
                      "How effects fly: arcs, a volley, shots that home, followers, beams, a throw and a wave", Build);
}

}  // namespace sample
