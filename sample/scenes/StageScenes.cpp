// A cut-scene with tracks for animation, sound and visibility.
#include "engine/sequencer/AnimationTrack.h"
#include "engine/sequencer/AudioTrack.h"
#include "engine/sequencer/ControlTrack.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

// Gate, Garland and Approach all count from this point, so the gate, the balls and the camera's
// target move together.
constexpr Vec3 gatePlace{2, 0, 0.6f};
// The length of the recorded walk and of its clip in the cut-scene. The wave starts at 4 s, so the
// two overlap by half a second. A value below 4 would leave a pause between them.
constexpr float walkSeconds = 4.5f;

// Leaves a footprint at each Step event of the animation clip.
class Footprints : public Component {
public:
    // `side` is 1 or -1 and comes from the clip event. The print lies 0.12 to that side and 0.1
    // ahead of the walker, turned the way the walker faces.
    void Step(float side) {
        prints_.push_back(&Put(Mesh::sphere(), Paint("Scene/Lit", {0.3f, 0.24f, 0.16f, 1}),
                               transform().TransformPoint({side * 0.12f, 0, 0.1f}), {0.16f, 0.03f, 0.28f},
                               transform().eulerAngles())
                               .sceneObject());
    }
    // Empties the list before it destroys anything, and skips prints that are already gone.
    void Sweep() {
        for (const Ref<SceneObject>& print : std::exchange(prints_, {}))
            if (print) Destroy(*print);
    }
    // RecordWalk names both methods as strings in its events, so renaming one here means changing
    // the string there.
    BOOST_DESCRIBE_CLASS(Footprints, (Component), (Step, Sweep), (), ())

private:
    std::vector<Ref<SceneObject>> prints_;
};

// Records the walking pose, the path and an event for each footfall.
Strong<AnimationClip> RecordWalk(const Figure& figure, const Vec3& from, const Vec3& to) {
    // Footfalls come at about 0.26 s and then every 0.52 s, which gives nine in 4.5 s, the last at
    // about 4.45 s. Both values have to fit the pace of Figure::Walk, or the prints appear while
    // the foot is in the air.
    constexpr float firstFootfall = kPi / 12, nextFootfall = kPi / 6;
    Strong<AnimationClip> clip = figure.Record(walkSeconds, [&](float time) { figure.Walk(time); });
    // The empty name stands for the hero itself. The recorded pose moves the limbs, and these two
    // keys carry the whole figure from `from` to `to`.
    clip->ChangeBones().push_back({"", {{0, walkSeconds}, {from, to}}, {}, {}});
    // Clears the prints of the last round at the start of the walk, before the first Step event.
    clip->events.push_back({0, "Sweep", {}, {}});
    float side = 1;
    for (float time = firstFootfall; time < walkSeconds; time += nextFootfall, side = -side)
        clip->events.push_back({time, "Step", side, {}});
    return clip;
}

// Parts with a single key hold still, and only the hand swings. Its first and last keys are equal,
// so the loop has no jump, and the 4 s in the cut-scene hold exactly five swings.
Strong<AnimationClip> Wave(const Vec3& place) {
    Strong<AnimationClip> clip = MakeAsset<AnimationClip>();
    clip->length = 0.8f;
    clip->loop = true;
    clip->ChangeBones() = {{"", {{0}, {place}}, {{0}, {Quat::Euler(0, 170, 0)}}, {}},
                           {"Hips/Chest/RightArm", {}, {{0}, {Quat::Euler(0, 0, 150)}}, {}},
                           {"Hips/Chest/RightArm/RightHand",
                            {},
                            {{0, 0.4f, 0.8f}, {Quat::Euler(0, 0, -20), Quat::Euler(0, 0, 40), Quat::Euler(0, 0, -20)}},
                            {}}};
    return clip;
}

// The door goes up, then the lamp above it goes on.
Strong<AnimationClip> Open() {
    Strong<AnimationClip> clip = MakeAsset<AnimationClip>();
    clip->length = 1.5f;
    // "Door" and "Lamp" have to match the names of the parts in Gate. The first key is the height
    // at which Gate places the door.
    clip->ChangeBones() = {{"Door", {{0, 1.5f}, {{0, 0.9f, 0}, {0, 2.6f, 0}}}, {}, {}}};
    // The lamp stays off up to 1.45 s and is on at 1.5 s, when the door has reached the top.
    clip->ChangeFields() = {{"Lamp", "", "active", AnimationCurve({{0, 0}, {1.45f, 0}, {1.5f, 1}})}};
    return clip;
}

// Moves the camera a quarter of the way to a point near the top of the gate, without turning it.
// From {0, 2.2, -9} it ends at {0.25, 2.3, -6.6}. The start is read here, so this has to be called
// before the cut-scene moves the camera.
Strong<AnimationClip> Approach(const Camera& eye) {
    Strong<AnimationClip> clip = MakeAsset<AnimationClip>();
    clip->length = 3;
    const Vec3 from = eye.transform().position();
    clip->ChangeBones() = {{"", {{0, 3}, {from, Lerp(from, gatePlace + Vec3{-1, 2.6f, 0}, 0.25f)}}, {}, {}}};
    return clip;
}

SceneObject& Gate() {
    SceneObject& gate = SceneObject::Create("Gate");
    gate.transform().SetPosition(gatePlace);
    auto add = [&](const char* name, Mesh& mesh, const Color& color, const Vec3& place,
                   const Vec3& size) -> SceneObject& {
        SceneObject& part = Put(mesh, Paint("Scene/Lit", color), {}, size).sceneObject();
        part.SetName(name);
        part.transform().SetParent(&gate.transform(), Placement::Local);
        // Set after the parent, so that the place counts from the gate and not from the world.
        part.transform().SetLocalPosition(place);
        return part;
    };
    const Color stone{0.62f, 0.6f, 0.56f, 1};
    add("Left", Mesh::cube(), stone, {-0.9f, 1.75f, 0}, {0.3f, 3.5f, 0.5f});
    add("Right", Mesh::cube(), stone, {0.9f, 1.75f, 0}, {0.3f, 3.5f, 0.5f});
    // The door is 1.5 wide and just fits between the posts, whose inner sides are at -0.75 and
    // 0.75. With a height of 1.8 and its centre at 0.9, it stands on the ground.
    add("Door", Mesh::cube(), {0.5f, 0.3f, 0.16f, 1}, {0, 0.9f, 0}, {1.5f, 1.8f, 0.12f});
    add("Beam", Mesh::cube(), stone, {0, 3.6f, 0}, {2.4f, 0.25f, 0.6f});
    add("Lamp", Mesh::sphere(), {1, 0.85f, 0.2f, 1}, {0, 3.95f, 0}, Vec3::one * 0.4f);
    return gate;
}

// Coloured balls above the gate.
SceneObject& Garland() {
    // One parent for all the balls lets the control track show and hide them as a single object.
    SceneObject& garland = SceneObject::Create("Garland");
    for (int i = 0; i < 9; ++i) {
        // Runs from -1 to 1. Its square lifts the ends, so the outer balls hang at 3.4 and the
        // middle one at 2.9.
        const float across = float(i - 4) / 4;
        Put(Mesh::sphere(), Paint("Scene/Lit", i % 2 ? Color{0.9f, 0.2f, 0.25f, 1} : Color{0.25f, 0.45f, 0.95f, 1}),
            gatePlace + Vec3{across * 1.6f, 2.9f + across * across * 0.5f, -0.5f}, Vec3::one * 0.22f)
            .transform()
            .SetParent(&garland.transform());
    }
    return garland;
}

// Creates a track with one asset for each clip. `fill` sets up the asset for clip `i` and is
// called only during this call, so it may refer to the caller's local variables. The scene keeps
// the track, so the returned reference stays valid as long as the scene holds it.
template <class Track, class Clip>
Track& AddTrack(CutScene& scene, const char* name, std::vector<CutSceneClip> clips,
                const std::function<void(Clip&, size_t)>& fill) {
    Strong<Track> track = MakeAsset<Track>();
    track->SetName(name);
    for (size_t i = 0; i < clips.size(); ++i) {
        Strong<Clip> asset = MakeAsset<Clip>();
        fill(*asset, i);
        clips[i].asset = asset;
    }
    track->clips = std::move(clips);
    scene.tracks.push_back(track);
    return *track;
}

// Builds the stage, then a cut-scene of 8 s that repeats: the hero walks until 4.5 s, the gate
// opens from 2 to 3.5 s, bells ring at 3.4 and 3.8 s, the hero waves and the camera comes closer
// from 4 s, and the garland shows from 5 s to the end.
void Arrival() {
    Register<Footprints>("sample.Footprints");
    Camera& eye = Eye({0, 2.2f, -9}, {0, 1.4f, 0}, 40);
    Sun();
    Ground();
    SceneObject &gate = Gate(), &garland = Garland();
    Figure hero = Figure::Make({-3.5f, 0, 0});
    hero.object->AddComponent<Footprints>();
    hero.object->transform().SetEulerAngles({0, 90, 0});

    // The walk ends and the wave stands at this same point, so the hero doesn't jump between the
    // two.
    const Vec3 goal{0.4f, 0, 0};
    const std::vector<Strong<AnimationClip>> acts{RecordWalk(hero, {-3.5f, 0, 0}, goal), Wave(goal)};
    Strong<CutScene> scene = MakeAsset<CutScene>();
    scene->duration = 8;
    Director& director = SceneObject::Create("Stage").AddComponent<Director>();
    director.endMode = DirectorEnd::Loop;
    // Adds an animation track and binds it to `who`. Clip `i` plays `played[i]`, so `played` needs
    // at least as many entries as `clips`.
    auto animate = [&](const char* name, SceneObject& who, std::vector<CutSceneClip> clips,
                       const std::vector<Strong<AnimationClip>>& played) {
        director.SetBinding(AddTrack<AnimationTrack, AnimationTrackClip>(
                                *scene, name, std::move(clips), [&](auto& clip, size_t i) { clip.clip = played[i]; }),
                            &who);
    };
    director.SetAsset(scene);
    animate("Hero", *hero.object, {{.start = 0, .duration = walkSeconds}, {.start = 4, .duration = 4}}, acts);
    // The clip covers only 1.5 s. Holding its ends keeps the door shut and the lamp off before it,
    // and the door open and the lamp on after it.
    animate("Gate", gate, {{.start = 2, .duration = 1.5, .holdBefore = true, .holdAfter = true}}, {Open()});
    animate("Eye", eye.sceneObject(), {{.start = 4, .duration = 3, .holdBefore = true, .holdAfter = true}},
            {Approach(eye)});
    AddTrack<AudioTrack, AudioTrackClip>(*scene, "Bells",
                                         {{.start = 3.4, .duration = 1.5}, {.start = 3.8, .duration = 1.5}},
                                         [](AudioTrackClip& clip, size_t i) { clip.clip = Bell(i == 0 ? 440 : 660); });
    // "garland" is a key, not the name of the object "Garland". It has to equal the key given to
    // SetReferenceValue below.
    AddTrack<ControlTrack, ControlClip>(*scene, "Feast", {{.start = 5, .duration = 3}},
                                        [](ControlClip& clip, size_t) { clip.sourceGameObject.name = "garland"; });
    director.SetReferenceValue("garland", &garland);
    // Playing starts last, when all tracks, bindings and references are in place.
    director.Play();
}

}  // namespace

void AddStageScenes() {
    SampleScenes::Add("cutscene", "A cut-scene with all its tracks: a hero arrives, the gate opens, bells ring",
                      Arrival);
}

}  // namespace sample
