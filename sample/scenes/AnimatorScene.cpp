// A figure with an animator: blended clips, a layer for one arm, and events.
#include "engine/animation/Animator.h"
#include "engine/core/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/text/TextMeshRenderer.h"
#include "sample/scenes/Figure.h"

namespace sample {
namespace {

constexpr float stride = kPi / 3;  // seconds for two steps
constexpr float walkingSpeed = 1.6f, runningSpeed = 3.2f;

// Clears all rotations first, so nothing of an earlier pose gets into the clip. The clip lasts 4 *
// stride = 4π/3 s, in which the chest's sine runs through two full periods and the head's through
// one; both end where they began and the loop shows no jump.
void Stand(const Figure& figure, float time) {
    for (int bone = 0; bone < Figure::Bones; ++bone) figure.bone(Figure::Bone(bone)).SetLocalRotation({});
    figure.bone(Figure::Chest).SetLocalEulerAngles({2 + 2 * std::sin(time * 3), 0, 0});
    figure.bone(Figure::Head).SetLocalEulerAngles({0, 18 * std::sin(time * 1.5f), 0});
}

// One stride of π/3 s is a full period of sin(6t), so the clip closes on itself. The absolute
// cosine has two peaks in that time and lifts the hips from 0.76 to 0.83 once for each step.
void RunFast(const Figure& figure, float time) {
    const float swing = std::sin(time * 6), lift = std::cos(time * 6);
    figure.bone(Figure::Hips).SetLocalPosition({0, 0.76f + 0.07f * std::fabs(lift), 0});
    figure.bone(Figure::Chest).SetLocalEulerAngles({14, swing * 10, 0});
    // The side's sign puts left and right half a period apart, and the arm swings against the leg
    // of its own side. Adding 1 to an arm or leg selects the bone after it in Figure::Bone, so the
    // order of that enum matters here.
    for (auto [arm, leg, side] :
         {std::tuple(Figure::LeftArm, Figure::LeftLeg, 1.0f), {Figure::RightArm, Figure::RightLeg, -1.0f}}) {
        figure.bone(leg).SetLocalEulerAngles({swing * side * -50 - 8, 0, 0});
        figure.bone(Figure::Bone(leg + 1)).SetLocalEulerAngles({42 + 44 * lift * side, 0, 0});
        figure.bone(arm).SetLocalEulerAngles({swing * side * 48, 0, 0});
        figure.bone(Figure::Bone(arm + 1)).SetLocalEulerAngles({-80, 0, 0});
    }
}

// Touches just the two bones of the right arm, as the body belongs to the other layer. The hand
// swings between -20 and 40 degrees, three full periods in the clip's 2 * stride.
void Wave(const Figure& figure, float time) {
    figure.bone(Figure::RightArm).SetLocalEulerAngles({0, 0, 150});
    figure.bone(Figure::RightHand).SetLocalEulerAngles({0, 0, 10 + 30 * std::sin(time * 9)});
}

// Records the poses as clips and builds a controller with two layers: the first blends standing,
// walking and running by speed, the second lays the greeting over the right arm, so the figure can
// do both at once.
Strong<AnimatorController> Steps(const Figure& figure) {
    // Takes a plain function pointer, so the poses passed to it can't capture anything; that is
    // why the lambda for walking gets the figure as a parameter.
    auto record = [&](float seconds, void (*pose)(const Figure&, float)) {
        return figure.Record(seconds, [&](float time) { pose(figure, time); });
    };
    Strong<AnimationClip> stand = record(stride * 4, Stand);
    Strong<AnimationClip> walk = record(stride, [](const Figure& who, float time) { who.Walk(time); });
    Strong<AnimationClip> run = record(stride, RunFast), wave = record(stride * 2, Wave);
    // The wave is left out: it plays once and then gives way to "free".
    for (Strong<AnimationClip>* clip : {&stand, &walk, &run}) (*clip)->loop = true;
    // At a quarter and three quarters of the stride, about 0.26 s and 0.79 s, the swing of RunFast
    // is at its two extremes, 1 and -1. The number goes to Walker::Step as the side. Event names
    // are strings, so renaming Step or Greet means changing them here too.
    walk->events = run->events = {{stride / 4, "Step", 1, {}}, {stride * 3 / 4, "Step", -1, {}}};
    wave->events = {{0.3f, "Greet", "你好! Hello!", {}}};

    Strong<AnimatorController> controller = MakeAsset<AnimatorController>();
    // Walker::Update sets both by these names.
    controller->ChangeParameters() = {{"speed"}, {"greet", ParameterType::Trigger}};
    // Both layers are made before a reference to one is taken below; adding another later could
    // leave that reference dangling.
    controller->ChangeLayers().resize(2);
    // The thresholds are the constants that Walker's schedule uses, so its steady stretches land
    // exactly on the walking and the running clip, and the changes between them are blends.
    controller->ChangeLayers()[0].machine.states.push_back(
        {.name = "move",
         .blendParameter = "speed",
         .blend = {{stand, 0}, {walk, walkingSpeed}, {run, runningSpeed, 1.3f}}});
    AnimatorLayer& arm = controller->ChangeLayers()[1];
    arm.name = "Arm";
    arm.mask = {"Hips/Chest/RightArm"};
    arm.machine.states.push_back(
        {.name = "free", .transitions = {{.to = "wave", .conditions = {{"greet"}}, .duration = 0.25f}}});
    // Goes back by its exit time, without a condition, whereas "free" waits for the trigger.
    arm.machine.states.push_back(
        {.name = "wave",
         .clip = wave,
         .transitions = {{.to = "free", .hasExitTime = true, .exitTime = 0.85f, .duration = 0.3f}}});
    return controller;
}

// Walks in a circle by a fixed schedule: stands, walks, runs, stops and greets. Events in the animation clips call Step
// and Greet.
class Walker : public Component {
public:
    // Must be set before the first Update, which uses it unchecked; Ring does so while adding the
    // component.
    Ref<TextMeshRenderer> sign;
    float speed = 0;  // metres per second, set from the schedule in Update

    void Step(float side) {
        // Turned into world coordinates at once, because the light stays where the foot came down
        // while the figure moves on. The small height keeps it just above the ground.
        const Vec3 place = transform().TransformPoint({side * 0.12f, 0.02f, 0.1f});
        Strong<Material> glow =
            Paint("Effect/Glow", side > 0 ? Color{0.95f, 0.72f, 0.3f, 1} : Color{0.3f, 0.62f, 0.9f, 1}, &SoftDot());
        MeshRenderer& light = Put(Mesh::plane(), glow, place, {0.04f, 1, 0.04f});
        light.sceneObject().SetName("Footfall");
        Tweens::Scale(light.transform(), {0.1f, 1, 0.1f}, 2).SetEase(Ease::OutCubic);
        // Both functions hold the material by a Strong, so it lives as long as the tween uses it.
        // Growing, fading and the delay of Destroy all take 2 seconds; change them together, or
        // the light vanishes early or lingers.
        Tweens::To([glow] { return glow->GetColor("_TintColor").vec4(); },
                   [glow](const Vec4& v) { glow->SetColor("_TintColor", {v.x, v.y, v.z, v.w}); }, {0, 0, 0, 0}, 2,
                   &light)
            .SetEase(Ease::InQuad);
        Destroy(light.sceneObject(), 2);
    }
    void Greet(const std::string& words) {
        greeting_ = words;
        Tweens::Punch(sign->transform(), Tweens::Channel::LocalScale, sign->transform().localScale() * 0.5f, 0.8f, 6);
    }
    void Update() override {
        constexpr float round = 15;
        // Pairs of time and speed. It begins and ends at 0, so the jump from 15 s back to 0
        // doesn't change the speed.
        static const AnimationCurve rhythm({{0, 0},
                                            {1, 0},
                                            {2, walkingSpeed},
                                            {5, walkingSpeed},
                                            {6, runningSpeed},
                                            {9, runningSpeed},
                                            {11, 0},
                                            {round, 0}});
        const float before = time_;
        time_ = Repeat(time_ + Time::delta(), round);
        speed = rhythm.Evaluate(time_);
        auto* animator = GetComponent<Animator>();
        animator->SetFloat("speed", speed);
        // A frame rarely falls exactly on 11.3 s, so the crossing is what counts: from 11.29 to
        // 11.31 it triggers, and not again in that round. By then the schedule has the figure
        // standing.
        if (before < 11.3f && time_ >= 11.3f) animator->SetTrigger("greet");
        // The time is smaller than before just when the round has started anew, for example 14.99
        // to 0.01; the greeting stays on the sign until then.
        if (time_ < before) greeting_.clear();
        // Distance divided by radius gives the angle: 1.6 m/s for 0.02 s is 0.032 m, or about
        // 0.014 radians.
        angle_ += speed * Time::delta() / radius;
        transform().SetPosition(Place(angle_));
        // Turns the figure in the direction in which it walks, or towards the camera while it stands.
        const Camera* eye = Camera::main();
        // While walking, this is the derivative of Place without its common factor radius, so it
        // must change along with Place. Towards the camera the height is multiplied by 0, which
        // keeps the figure upright.
        const Vec3 ahead = speed > 0.1f || !eye
                               ? Vec3{std::cos(angle_), 0, std::sin(angle_) * depth}
                               : (eye->transform().position() - transform().position()) * Vec3{1, 0, 1};
        // Turns by a share of the remaining angle, 12 % in a frame of 0.02 s. The clamp keeps a
        // frame longer than 1/6 s from turning too far.
        transform().SetRotation(Slerp(transform().rotation(), Quat::LookRotation(ahead), Clamp01(6 * Time::delta())));
        sign->transform().SetPosition(transform().position() + Vec3{0, 2.05f, 0});
        sign->SetText(!greeting_.empty() ? greeting_
                      : speed < 0.1f     ? "stands"
                                     : fmt::format("{} {:.1f} m/s", speed <= walkingSpeed ? "walks" : "runs", speed));
    }
    // A flattened circle around z = 0.6. Angle 0 gives z = 0.6 - 2.3 * 0.7 = -1.01, the point
    // nearest to the camera of Ring. With wider, Ring lays its stones on both sides of the same
    // path.
    static Vec3 Place(float angle, float wider = 0) {
        return {std::sin(angle) * (radius + wider), 0, 0.6f - std::cos(angle) * (radius * depth + wider)};
    }
    BOOST_DESCRIBE_CLASS(Walker, (Component), (speed, Step, Greet), (), ())

private:
    static constexpr float radius = 2.3f, depth = 0.7f;
    float time_ = 0, angle_ = -0.4f;
    std::string greeting_;
};

void Ring() {
    Register<Walker>("sample.Walker");
    Eye({0, 2.5f, -6.4f}, {0, 0.85f, 0}, 40);
    Sun({35, -35, 0}, 0.5f);
    Ground({0.27f, 0.36f, 0.33f, 1});
    // 28 places with a stone 0.45 inside and one 0.45 outside the path. The sine varies their size
    // between 0.7 and 1.3 times without random numbers, so the scene looks the same on each run.
    for (int i = 0; i < 28; ++i) {
        const float angle = float(i) / 28 * 2 * kPi;
        for (float beside : {-0.45f, 0.45f})
            Put(Mesh::sphere(),
                Paint("Scene/Lit", i % 2 ? Color{0.66f, 0.64f, 0.6f, 1} : Color{0.52f, 0.52f, 0.55f, 1}),
                Walker::Place(angle, beside), Vec3{0.2f, 0.13f, 0.16f} * (1 + 0.3f * std::sin(float(i) * 2.3f)));
    }
    Figure hero = Figure::Make({});
    hero.object->AddComponent<Animator>().SetController(Steps(hero));
    hero.object->AddComponent<Walker>([](Walker& walker) { walker.sign = &Sign("", {}, 0.3f); });
}

}  // namespace

void AddAnimatorScene() {
    SampleScenes::Add("animator", "A figure that stands, walks, runs and greets; its clips light every footfall", Ring);
}

}  // namespace sample
