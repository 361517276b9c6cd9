// A frame of 500 animated characters with 40 bones each, compared with a plain loop that samples the same keys and
// writes the same transforms. The case with two clips also computes the bone matrices, as skinned meshes need them.
#include <benchmark/benchmark.h>

#include "engine/animation/Animator.h"
#include "engine/core/World.h"

namespace engine {
namespace {

// Builds 500 figures as chains of transforms and times world frames in which a generated clip
// moves them. The clip and the skeletons are tied together in two ways: the Animator benchmarks
// need bone names and nesting that agree with PathOf, while PlainLoop pairs the clip's bones with
// the transforms by index. Crowd prepares both, so the benchmarks differ only in who samples the
// keys and what is read afterwards.
constexpr int figures = 500, bones = 40, keys = 31;
constexpr float frame = 1 / 30.0f;

// Returns the path of a bone. Each character has eight limbs of five bones.
std::string PathOf(int bone) {
    // Bones 0, 5, 10 and so on start a limb and end the recursion. Bone 7 gives
    // "bone5/bone6/bone7", which is relative to the figure and doesn't contain the figure's name.
    return (bone % 5 ? PathOf(bone - 1) + "/" : "") + fmt::format("bone{}", bone);
}

// Rotates and moves every bone, with 30 keys per second.
Strong<AnimationClip> Dance() {
    Strong<AnimationClip> clip = MakeAsset<AnimationClip>();
    clip->length = 1;
    clip->loop = true;
    for (int bone = 0; bone < bones; ++bone) {
        BoneMotion motion{.path = PathOf(bone), .position = {}, .rotation = {}, .scale = {}};
        for (int key = 0; key < keys; ++key) {
            // Both ends get a key: key 0 is at 0, key 15 at 0.5 and key 30 at 1, the clip's
            // length.
            const float time = float(key) / (keys - 1);
            motion.position.times.push_back(time);
            motion.rotation.times.push_back(time);
            motion.position.values.push_back({0, std::sin(time * 2 * kPi) * 0.1f, 0});
            // The bone's number shifts the phase, so the bones turn differently. The sine covers
            // one full period, so the last key equals the first up to rounding and the loop has no
            // jump.
            motion.rotation.values.push_back(Quat::Euler(std::sin(time * 2 * kPi + float(bone)) * 40, 0, 0));
        }
        clip->ChangeBones().push_back(std::move(motion));
    }
    return clip;
}

struct Crowd {
    // Members are built in this order, so the world exists before the constructor creates objects
    // and is destroyed last.
    World world;
    Strong<AnimationClip> clip = Dance();
    std::vector<std::vector<Transform*>> skeletons;

    Crowd() {
        Animator::Install(world);
        for (int i = 0; i < figures; ++i) {
            SceneObject& figure = SceneObject::Create("figure");
            std::vector<Transform*>& skeleton = skeletons.emplace_back();
            for (int bone = 0; bone < bones; ++bone) {
                // Bone 5 hangs on the figure and bone 6 on bone 5. Bone 0 takes the figure too, so
                // back() is never called on an empty skeleton.
                Transform* parent = bone % 5 ? skeleton.back() : &figure.transform();
                skeleton.push_back(&SceneObject::Create(fmt::format("bone{}", bone), parent).transform());
            }
        }
    }
};

void Animators(benchmark::State& state) {
    Crowd crowd;
    // All 500 animators share this one controller.
    Strong<AnimatorController> controller = MakeAsset<AnimatorController>();
    controller->ChangeLayers().emplace_back().machine.states.push_back({.name = "dance", .clip = crowd.clip});
    for (const auto& skeleton : crowd.skeletons)
        skeleton[0]->parent()->sceneObject().AddComponent<Animator>().SetController(controller);
    for (auto _ : state) crowd.world.Frame(frame);
    // A bone that no animator has written would still have the identity rotation.
    if (crowd.skeletons[0][1]->localRotation() == Quat::identity) state.SkipWithError("nobody moves");
}
// Wall-clock time also covers work that a frame hands to other threads, which the main thread's
// CPU time would miss.
BENCHMARK(Animators)->Name("500 figures of 40 bones/ours")->Unit(benchmark::kMillisecond)->UseRealTime();

void PlainLoop(benchmark::State& state) {
    Crowd crowd;
    float time = 0;
    for (auto _ : state) {
        // The frame runs here too, without any Animator component, so its basic cost is part of
        // both results.
        crowd.world.Frame(frame);
        // Wraps at the clip's length of 1, because Sample gets the time within the clip.
        time = Repeat(time + frame, 1);
        for (const auto& skeleton : crowd.skeletons)
            for (size_t bone = 0; bone < skeleton.size(); ++bone) {
                const BoneMotion& motion = crowd.clip->bones()[bone];
                skeleton[bone]->SetLocalPosition(motion.position.Sample(time));
                skeleton[bone]->SetLocalRotation(motion.rotation.Sample(time));
            }
    }
}
BENCHMARK(PlainLoop)->Name("500 figures of 40 bones/plain loop")->Unit(benchmark::kMillisecond)->UseRealTime();

void BlendedWithMatrices(benchmark::State& state) {
    Crowd crowd;
    Strong<AnimatorController> controller = MakeAsset<AnimatorController>();
    controller->ChangeParameters() = {{"mix", ParameterType::Float, 0.3f}};
    AnimatorState& dance = controller->ChangeLayers().emplace_back().machine.states.emplace_back();
    dance.name = "dance";
    dance.blendParameter = "mix";
    // The parameter's 0.3 lies between the positions 0 and 1, so both clips contribute. The second
    // clip is built separately but has equal keys.
    dance.blend = {{crowd.clip, 0}, {Dance(), 1}};
    for (const auto& skeleton : crowd.skeletons)
        skeleton[0]->parent()->sceneObject().AddComponent<Animator>().SetController(controller);
    float sum = 0;
    for (auto _ : state) {
        crowd.world.Frame(frame);
        // Asks for the matrix of every bone in each frame; the sum is checked after the loop, so
        // the work can't be dropped.
        for (const auto& skeleton : crowd.skeletons)
            for (const Transform* bone : skeleton) sum += bone->localToWorld()(1, 3);
    }
    if (sum == 0) state.SkipWithError("nobody moves");
}
BENCHMARK(BlendedWithMatrices)
    ->Name("500 figures that blend two clips, with matrices")
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}  // namespace
}  // namespace engine
