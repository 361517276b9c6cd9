// Animals and monsters, each built of a few rigid parts with distinct shapes, so that players recognise them at a
// glance.
#include "engine/text/Text.h"
#include "sample/models/Models.h"
#include "sample/models/Motion.h"
#include "sample/models/Palette.h"
#include "sample/models/Shape.h"
#include "sample/models/Simpler.h"

namespace sample {
namespace {

constexpr Color jelly{0.42f, 0.78f, 0.56f, 1}, bristle{0.45f, 0.33f, 0.27f, 1}, tusk{0.96f, 0.93f, 0.82f, 1},
    dark{0.12f, 0.1f, 0.14f, 1}, moss{0.36f, 0.5f, 0.3f, 1}, ember{1.3f, 0.55f, 0.2f, 1};

// The eyes stand twice the distance apart from each other, one on each side of the middle. The
// pupil sits 0.4 of the size further forward, or the white would cover it.
void Eyes(Shape& shape, const Vec3& place, float apart, float size) {
    for (float side : {-apart, apart}) {
        shape.Blob(place + Vec3{side, 0, 0}, {size, size * 1.2f, size * 0.6f}, Color::white, 0);
        shape.Blob(place + Vec3{side, 0, size * 0.4f}, {size * 0.55f, size * 0.7f, size * 0.4f}, dark, 0);
    }
}

// ---- slime: a single hopping drop

MeshData Slime() {
    Shape drop;
    drop.Blob({0, 0.36f, 0}, {0.5f, 0.38f, 0.5f}, jelly, 0.03f);
    drop.Blob({0, 0.7f, -0.02f}, {0.2f, 0.2f, 0.2f}, jelly * 1.08f, 0.02f);
    drop.Blob({0.02f, 0.92f, -0.05f}, {0.07f, 0.09f, 0.07f}, jelly * 1.14f, 0);
    Eyes(drop, {0, 0.45f, 0.42f}, 0.16f, 0.075f);
    return drop.Finish();
}

// A slime's egg in a nest of jelly.
MeshData SlimeEgg() {
    const Color shell{0.93f, 0.88f, 0.72f, 1};
    Shape egg;
    egg.Lathe(
        {{0.04f, 0.2f}, {0.2f, 0.32f}, {0.38f, 0.36f}, {0.56f, 0.32f}, {0.72f, 0.22f}, {0.8f, 0.12f}, {0.83f, 0.01f}},
        shell, 12);
    egg.Lathe({{0, 0.46f}, {0.08f, 0.52f}, {0.17f, 0.46f}, {0.15f, 0.3f}}, jelly, 12);
    return egg.Finish();
}

// Returns a pose that presses the body to this height. The lower it is, the wider it gets, so that the volume stays
// about the same.
Pose Squash(float height, const Vec3& place = {}, const Vec3& turn = {}) {
    // Height times width squared stays 1: a height of 0.25 gives a width of 2, and 0.25 * 2 * 2 =
    // 1. The floor of 0.05 prevents a division by zero and limits the width to about 4.5.
    const float wide = 1 / std::sqrt(std::max(height, 0.05f));
    return {place, turn, {wide, height, wide}};
}

// A single smooth bump: 0 up to share 0, 1 at 0.5 and 0 again from 1 on. Clips use it as Hill((t -
// start) / length), so Hill((t - 0.3) / 0.5) acts from 0.3 to 0.8 and peaks at 0.55. Without the
// clamp the sine would turn negative outside that span.
float Hill(float share) {
    return std::sin(Clamp01(share) * kPi);
}

// Turns the body about a point at the height `middle` instead of about its feet.
Pose Tumble(float middle, const Vec3& turn) {
    const Vec3 center{0, middle, 0};
    // The place makes up for the turn, so that the center lands on itself. With a middle of 0.4,
    // half a turn about x takes the center to -0.4, the place becomes 0.8, and the sum is 0.4
    // again.
    return {center - Quat::Euler(turn) * center, turn};
}

// Takes the mesh by value because the simpler body is added to it, while WriteBeast hands over
// const meshes. That has to happen before Write turns the mesh into the file's content.
void WritePart(const fs::path& folder, const std::string& name, MeshData part) {
    AddSimplerBody(part);
    WriteGenerated(folder / (name + ".mesh"), part.Write());
}

// The slime is one rigid part, so its clips only press, move and turn Body. The poses expect t to
// run from 0 to 1, whatever the clip's length in seconds.
void WriteSlime(const fs::path& folder) {
    WritePart(folder, "Slime", Slime());
    auto write = [&](const char* name, float seconds, bool loop, std::function<Pose(float)> pose) {
        WriteClip(folder / fmt::format("{}.data.json", name), *Move(seconds, loop, {{"Body", std::move(pose)}}));
    };
    write("Stand", 1.6f, true, [](float t) { return Squash(1 + 0.05f * std::sin(t * 2 * kPi)); });
    write("Walk", 0.7f, true, [](float t) {
        const float air = Hill((t - 0.2f) / 0.7f);
        return Squash(1 + 0.25f * air - 0.25f * Hill(t / 0.25f) - 0.15f * Hill((t - 0.85f) / 0.3f),
                      {0, 0.38f * air, 0});
    });
    write("Strike", 0.8f, false, [](float t) {
        // The crouch is deepest at t = 0.2, with a height of 0.65, before the jump starts at 0.3.
        // At 0.55 the slime is 1.3 high, 0.45 up, 0.3 ahead and tipped 30 degrees forward.
        const float jump = Hill((t - 0.3f) / 0.5f);
        return Squash(1 - 0.35f * Hill(t / 0.4f) + 0.3f * jump, {0, 0.45f * jump, 0.3f * jump}, {30 * jump, 0, 0});
    });
    write("Hit", 0.35f, false,
          [](float t) { return Squash(1 - 0.4f * Hill(t), {0, 0, -0.15f * Hill(t)}, {-14 * Hill(t), 0, 0}); });
    write("Flight", 0.8f, false, [](float t) { return Tumble(0.4f, {-360 * t, 0, 0}); });
    write("Landing", 0.4f, false,
          [](float t) { return Squash(1 - 0.45f * Hill(t / 0.6f) + 0.15f * Hill((t - 0.6f) / 0.4f)); });
    // It swells briefly, then the square takes over: at the end the height is 1 - 0.72 = 0.28 and
    // the width about 1.9.
    write("Die", 0.9f, false, [](float t) { return Squash(1 + 0.3f * Hill(t / 0.4f) - 0.72f * t * t); });
}

// ---- boar: lowers its head and charges

MeshData BoarBody() {
    Shape body;
    body.Blob({0, 0.62f, -0.05f}, {0.34f, 0.34f, 0.62f}, bristle, 0.05f);
    body.Blob({0, 0.78f, 0.22f}, {0.27f, 0.28f, 0.34f}, bristle * 0.85f, 0.08f);
    for (int i = 0; i < 6; ++i)  // bristles along the back
        body.Lathe({{0, 0.05f}, {0.16f, 0.002f}}, dark * 1.6f, 4,
                   {0, 0.98f - 0.02f * float(i), 0.34f - 0.15f * float(i)});
    body.Lathe({{0, 0.025f}, {0.25f, 0.01f}}, bristle * 0.7f, 5, {0, 0.66f, -0.66f});
    return body.Finish();
}

// Modelled around the point where it joins the body, since WriteBeast adds the neck to each head
// pose and the head nods about this origin.
MeshData BoarHead() {
    Shape head;
    head.Blob({0, 0, 0.14f}, {0.22f, 0.22f, 0.3f}, bristle * 0.92f, 0.04f);
    head.Blob({0, -0.05f, 0.42f}, {0.12f, 0.11f, 0.12f}, Color{0.8f, 0.55f, 0.5f, 1}, 0.02f);
    for (float side : {-1.0f, 1.0f}) {
        head.offset = {0.11f * side, -0.1f, 0.36f};
        head.turn = Quat::Euler(-35, 0, -24 * side);
        head.Lathe({{0, 0.035f}, {0.12f, 0.03f}, {0.24f, 0.002f}}, tusk, 6);
        head.offset = {0.15f * side, 0.16f, 0};
        head.turn = Quat::Euler(0, 0, -28 * side);
        head.Lathe({{0, 0.06f}, {0.18f, 0.004f}}, bristle * 0.8f, 5);
        // Offset and turn stay in force for whatever is added next, so they are cleared before the
        // eyes are placed.
        head.offset = {};
        head.turn = {};
    }
    Eyes(head, {0, 0.07f, 0.34f}, 0.13f, 0.032f);
    return head.Finish();
}

// The origin is the hip, about which the leg swings. The lowest point, -0.44, matches the leg
// height of 0.44 given in WriteBeasts, so the hoof just reaches the ground; change both together.
MeshData BoarLeg() {
    Shape leg;
    leg.Lathe({{-0.42f, 0.06f}, {-0.34f, 0.055f}, {-0.05f, 0.09f}, {0.05f, 0.02f}}, bristle * 0.75f, 7);
    leg.Lathe({{-0.44f, 0.068f}, {-0.37f, 0.06f}}, dark, 7);
    return leg.Finish();
}

// ---- movements shared by all four-legged animals

struct Beast {
    const char* name;
    MeshData body, head, leg;
    Vec3 neck;
    // legsApart is measured from the middle to one side, legHeight from the ground to the hip;
    // front and back are the z of the two pairs of legs.
    float legsApart, legHeight, front, back;
    float round;  // duration of one walk cycle in seconds, at the animal's usual speed

    // Odd indices are on the right and the first two in front, in the order of legNames, on which
    // the gaits rely too. For the boar, leg 3 is at {0.19, 0.44, -0.38}. The parameter hides the
    // mesh of the same name.
    Vec3 PlaceOf(int leg) const { return {leg % 2 ? legsApart : -legsApart, legHeight, leg < 2 ? front : back}; }
};
constexpr std::array legNames{"Body/LegFL", "Body/LegFR", "Body/LegBL", "Body/LegBR"};

void WriteBeast(const fs::path& target, const Beast& beast) {
    const fs::path folder = target / fmt::format("actor/{}.ab", ToLower(beast.name));
    WritePart(folder, beast.name + std::string("Body"), beast.body);
    WritePart(folder, beast.name + std::string("Head"), beast.head);
    WritePart(folder, beast.name + std::string("Leg"), beast.leg);
    struct Gait {
        std::function<Pose(float)> body, head;  // the head's pose is relative to the neck
        std::function<float(float, int)> leg;   // rotation of a leg in degrees, by the time and the leg's index
    };
    auto write = [&](const char* name, float seconds, bool loop, const Gait& gait) {
        Parts parts{{"Body", gait.body}, {"Body/Head", [&](float t) {
                                              Pose pose = gait.head(t);
                                              // Gaits leave out the neck so that the same
                                              // movements fit each beast; without this the head
                                              // would sit at the body's origin.
                                              pose.place += beast.neck;
                                              return pose;
                                          }}};
        // Each function copies i, since the loop goes on changing it, but only refers to beast and
        // gait. The gait is a temporary of the calling statement, so the functions must not be
        // used after that.
        for (int i = 0; i < 4; ++i)
            parts[legNames[size_t(i)]] = [&beast, &gait, i](float t) {
                return Pose{beast.PlaceOf(i), {gait.leg(t, i), 0, 0}};
            };
        WriteClip(folder / fmt::format("{}.data.json", name), *Move(seconds, loop, parts));
    };
    const auto still = [](float, int) { return 0.0f; };
    write(
        "Stand", 3, true,
        {[](float t) { return Pose{{0, 0.008f * std::sin(t * 4 * kPi), 0}}; },
         [](float t) { return Pose{{}, {12 * std::max(0.0f, std::sin(t * 2 * kPi)), 10 * std::sin(t * 2 * kPi), 0}}; },
         still});
    // Legs 0 and 3 swing together, and 1 and 2 half a cycle later: at t = 0.25 they stand at 34
    // and -34 degrees. The absolute sine lifts the body twice per cycle, once for each diagonal
    // pair. Whole periods make the end meet the start.
    write("Walk", beast.round, true,
          {[](float t) {
               return Pose{{0, 0.04f * std::fabs(std::sin(t * 2 * kPi)), 0}, {3 * std::sin(t * 2 * kPi), 0, 0}};
           },
           [](float t) { return Pose{{}, {8 + 4 * std::cos(t * 2 * kPi), 0, 0}}; },
           [](float t, int leg) { return 34 * std::sin(t * 2 * kPi + (leg == 0 || leg == 3 ? 0 : kPi)); }});
    write("Strike", 0.8f, false,
          {[](float t) {
               // The beast draws back 0.2 by t = 0.225, then rushes, is 0.5 ahead at 0.6 and
               // returns by 0.85. A positive x turn lowers the nose, so the head first dips and
               // then tosses up.
               const float back = Hill(t / 0.45f), rush = Hill((t - 0.35f) / 0.5f);
               return Pose{{0, 0, 0.5f * rush - 0.2f * back}, {6 * back - 10 * rush, 0, 0}};
           },
           [](float t) { return Pose{{}, {38 * Hill(t / 0.6f) - 40 * Hill((t - 0.45f) / 0.45f), 0, 0}}; },
           [](float t, int leg) { return (leg < 2 ? -24 : 24) * Hill((t - 0.3f) / 0.6f); }});
    write("Hit", 0.4f, false,
          {[](float t) { return Pose{{0, 0, -0.14f * Hill(t)}, {0, 8 * Hill(t), 6 * Hill(t)}}; },
           [](float t) { return Pose{{}, {-20 * Hill(t), 0, 0}}; }, still});
    // The offset of 1.7 radians per leg keeps the legs kicking out of step, and Hill brings them
    // to rest at both ends.
    write("Flight", 0.8f, false,
          {[](float t) { return Tumble(0.6f, {-20 * Hill(t), 0, 150 * Hill(t)}); },
           [](float t) { return Pose{{}, {-25 * Hill(t), 0, 0}}; },
           [](float t, int leg) { return 40 * std::sin(t * 6 * kPi + float(leg) * 1.7f) * Hill(t); }});
    write(
        "Landing", 0.4f, false,
        {[](float t) { return Pose{{0, -0.12f * Hill(t), 0}}; }, [](float t) { return Pose{{}, {24 * Hill(t), 0, 0}}; },
         [](float t, int leg) { return (leg < 2 ? -22 : 22) * Hill(t); }});
    write("Die", 1, false,
          {[&](float t) {  // falls on its side
               // Squaring makes the fall speed up until it ends at t = 0.7. Rolling about a point
               // on the ground would press the flank into the earth, so the body rises too, by 1.6
               // * 0.19 = 0.304 for the boar.
               const float fall = Clamp01(t / 0.7f) * Clamp01(t / 0.7f);
               return Pose{{0.1f * fall, 1.6f * beast.legsApart * fall, 0}, {0, 0, 86 * fall}};
           },
           [](float t) { return Pose{{}, {16 * t, 0, 0}}; },
           [](float t, int leg) { return (leg < 2 ? -18 : 18) * Clamp01(t); }});
}

// ---- stag: the hero's mount

constexpr Color coat{0.7f, 0.5f, 0.33f, 1}, cream{0.93f, 0.87f, 0.75f, 1}, saddle{0.62f, 0.2f, 0.2f, 1};

MeshData StagBody() {
    Shape body;
    body.Blob({0, 1.0f, -0.05f}, {0.27f, 0.29f, 0.62f}, coat, 0.03f);
    body.Blob({0, 1.12f, 0.42f}, {0.22f, 0.3f, 0.26f}, coat * 1.05f, 0.03f);
    body.Blob({0, 0.86f, -0.05f}, {0.2f, 0.18f, 0.5f}, cream, 0.03f);
    body.Blob({0, 1.1f, -0.66f}, {0.08f, 0.1f, 0.08f}, cream, 0);
    body.Blob({0, 1.2f, -0.08f}, {0.26f, 0.13f, 0.28f}, saddle, 0);
    body.Box({0, 1.02f, -0.08f}, {0.58f, 0.3f, 0.3f}, saddle * 0.85f);
    return body.Finish();
}
MeshData StagHead() {
    Shape head;
    head.turn = Quat::Euler(28, 0, 0);
    head.Lathe({{-0.1f, 0.17f}, {0.2f, 0.13f}, {0.5f, 0.1f}}, coat, 9);
    head.turn = {};
    head.Blob({0, 0.52f, 0.32f}, {0.12f, 0.13f, 0.17f}, coat * 1.05f, 0.02f);
    head.Blob({0, 0.46f, 0.5f}, {0.075f, 0.07f, 0.12f}, cream, 0);
    head.Blob({0, 0.48f, 0.62f}, {0.035f, 0.03f, 0.025f}, dark, 0);
    for (float side : {-1.0f, 1.0f}) {
        head.offset = {0.07f * side, 0.62f, 0.26f};
        head.turn = Quat::Euler(-18, 0, -30 * side);
        head.Lathe({{0, 0.028f}, {0.3f, 0.022f}, {0.56f, 0.003f}}, tusk * 0.9f, 6);
        // This branch starts on the antler above, about 0.24 along its length; if that one is
        // moved or turned, this offset has to follow.
        head.offset = {0.17f * side, 0.82f, 0.19f};
        head.turn = Quat::Euler(30, 0, 12 * side);
        head.Lathe({{0, 0.02f}, {0.24f, 0.003f}}, tusk * 0.9f, 5);
        head.offset = {0.1f * side, 0.58f, 0.24f};
        head.turn = Quat::Euler(0, 0, -78 * side);
        head.Lathe({{0, 0.04f}, {0.16f, 0.004f}}, coat * 0.85f, 5);
        head.offset = {};
        head.turn = {};
    }
    Eyes(head, {0, 0.55f, 0.42f}, 0.09f, 0.026f);
    return head.Finish();
}
MeshData StagLeg() {
    Shape leg;
    leg.Lathe({{-0.78f, 0.045f}, {-0.4f, 0.04f}, {-0.05f, 0.09f}, {0.08f, 0.02f}}, coat * 0.9f, 7);
    leg.Lathe({{-0.8f, 0.058f}, {-0.7f, 0.045f}}, dark, 7);
    return leg.Finish();
}

// ---- fox: the hero's pet, which follows and fights beside the hero

constexpr Color fur{0.9f, 0.46f, 0.2f, 1};

MeshData FoxBody() {
    Shape body;
    body.Blob({0, 0.38f, 0}, {0.15f, 0.16f, 0.3f}, fur, 0.03f);
    body.Blob({0, 0.34f, 0.16f}, {0.11f, 0.13f, 0.13f}, cream, 0.02f);
    body.Blob({0, 0.48f, -0.4f}, {0.1f, 0.11f, 0.22f}, fur * 1.04f, 0.05f);
    body.Blob({0, 0.53f, -0.6f}, {0.07f, 0.08f, 0.11f}, cream, 0.03f);
    return body.Finish();
}
MeshData FoxHead() {
    Shape head;
    head.Blob({0, 0.05f, 0.06f}, {0.16f, 0.13f, 0.14f}, fur * 1.04f, 0.02f);
    head.Blob({0, 0.01f, 0.2f}, {0.07f, 0.055f, 0.1f}, cream, 0);
    head.Blob({0, 0.03f, 0.3f}, {0.025f, 0.022f, 0.02f}, dark, 0);
    for (float side : {-1.0f, 1.0f}) {
        head.offset = {0.09f * side, 0.13f, 0.03f};
        head.turn = Quat::Euler(0, 0, -14 * side);
        head.Lathe({{0, 0.055f}, {0.16f, 0.004f}}, fur * 0.8f, 4);
        head.offset = {};
        head.turn = {};
    }
    Eyes(head, {0, 0.08f, 0.17f}, 0.07f, 0.024f);
    return head.Finish();
}
MeshData FoxLeg() {
    Shape leg;
    leg.Lathe({{-0.27f, 0.035f}, {-0.12f, 0.032f}, {0, 0.055f}, {0.04f, 0.01f}}, dark * 1.7f, 6);
    return leg.Finish();
}

// ---- golem: the boss of the meadow, made of moss and stone

MeshData GolemBody() {
    Shape body;
    body.Blob({0, 1.9f, 0}, {1.05f, 0.95f, 0.75f}, stone * 0.9f, 0.1f);
    body.Blob({0, 1.15f, 0}, {0.7f, 0.5f, 0.55f}, stone * 0.8f, 0.1f);
    body.Blob({0, 2.72f, -0.05f}, {0.9f, 0.22f, 0.6f}, moss, 0.14f);
    body.Blob({0, 1.95f, 0.66f}, {0.2f, 0.2f, 0.12f}, ember, 0.05f);
    return body.Finish();
}
MeshData GolemHead() {
    Shape head;
    head.Blob({0, 0.2f, 0.1f}, {0.4f, 0.36f, 0.38f}, stone, 0.1f);
    head.Blob({0, 0.5f, 0.02f}, {0.34f, 0.12f, 0.32f}, moss, 0.15f);
    for (float side : {-0.15f, 0.15f}) head.Blob({side, 0.2f, 0.44f}, {0.07f, 0.05f, 0.05f}, ember, 0);
    return head.Finish();
}
// The origin is the shoulder and the arm hangs below it. The shape is even in x, so one mesh
// serves both sides, as GolemLeg does for the legs.
MeshData GolemArm() {
    Shape arm;
    arm.Blob({0, -0.1f, 0}, {0.36f, 0.34f, 0.36f}, moss, 0.12f);
    arm.Blob({0, -0.65f, 0}, {0.27f, 0.5f, 0.27f}, stone * 0.92f, 0.1f);
    arm.Blob({0, -1.35f, 0.05f}, {0.42f, 0.42f, 0.42f}, stone, 0.12f);
    return arm.Finish();
}
MeshData GolemLeg() {
    Shape leg;
    leg.Blob({0, -0.3f, 0}, {0.3f, 0.42f, 0.3f}, stone * 0.86f, 0.1f);
    leg.Blob({0, -0.72f, 0.08f}, {0.38f, 0.2f, 0.46f}, stone * 0.78f, 0.1f);
    return leg.Finish();
}

void WriteGolem(const fs::path& folder) {
    for (auto& [name, mesh] : {std::pair("GolemBody", GolemBody()),
                               {"GolemHead", GolemHead()},
                               {"GolemArm", GolemArm()},
                               {"GolemLeg", GolemLeg()}})
        WritePart(folder, name, mesh);
    struct Stance {
        Pose body = {};
        Vec3 head = {}, leftArm = {}, rightArm = {}, leftLeg = {}, rightLeg = {};  // rotations in degrees
    };
    auto write = [&](const char* name, float seconds, bool loop, const std::function<Stance(float)>& stance) {
        // Each part gets its own function, which works out the whole stance and picks one turn
        // from it by member pointer, so a stance must depend on t alone.
        auto part = [stance](Vec3 place, Vec3 Stance::* turn) {
            return [=](float t) { return Pose{place, stance(t).*turn}; };
        };
        // The legs are not children of Body, so its bobbing and swaying don't carry the feet
        // along. There is no Flight or Landing here, unlike for the slime and the beasts.
        WriteClip(folder / fmt::format("{}.data.json", name),
                  *Move(seconds, loop,
                        {{"Body", [stance](float t) { return stance(t).body; }},
                         {"Body/Head", part({0, 2.65f, 0.35f}, &Stance::head)},
                         {"Body/LeftArm", part({-1.15f, 2.3f, 0}, &Stance::leftArm)},
                         {"Body/RightArm", part({1.15f, 2.3f, 0}, &Stance::rightArm)},
                         {"LeftLeg", part({-0.42f, 0.92f, 0}, &Stance::leftLeg)},
                         {"RightLeg", part({0.42f, 0.92f, 0}, &Stance::rightLeg)}}));
    };
    write("Stand", 3.2f, true, [](float t) {
        const float breath = std::sin(t * 2 * kPi);
        return Stance{.body = {{0, 0.03f * breath, 0}},
                      .head = {0, 9 * breath, 0},
                      .leftArm = {3 * breath, 0, -6},
                      .rightArm = {-3 * breath, 0, 6}};
    });
    write("Walk", 1.3f, true, [](float t) {
        const float swing = std::sin(t * 2 * kPi);
        return Stance{
            .body = {{0.08f * swing, 0.06f * std::fabs(std::cos(t * 2 * kPi)), 0}, {4, 5 * swing, -4 * swing}},
            .leftArm = {24 * swing, 0, -6},
            .rightArm = {-24 * swing, 0, 6},
            .leftLeg = {-26 * swing, 0, 0},
            .rightLeg = {26 * swing, 0, 0}};
    });
    write("Strike", 1.4f, false, [](float t) {  // hits with both fists from above
        // At t = 0.4 the arms are raised by 165 degrees and the body leans back 12. At 0.7 the
        // blow peaks: the arms are at about -63 + 85 = 22 degrees and the body bends 29 forward.
        const float up = Hill(t / 0.8f), down = Hill((t - 0.45f) / 0.5f);
        const Vec3 arms{-165 * up + 85 * down, 0, 0};
        return Stance{.body = {{0, -0.12f * down, 0.2f * down}, {-12 * up + 34 * down, 0, 0}},
                      .head = {-10 * up, 0, 0},
                      .leftArm = arms,
                      .rightArm = arms};
    });
    write("Hit", 0.4f, false, [](float t) {
        return Stance{.body = {{0, 0, -0.1f * Hill(t)}, {-7 * Hill(t), 0, 0}}, .head = {12 * Hill(t), 0, 0}};
    });
    write("Die", 1.8f, false, [](float t) {  // falls to pieces, away from whoever stands in front
        // Complete at t = 0.8, so the pieces lie still for the last fifth of the clip.
        const float fall = Clamp01(t / 0.8f) * Clamp01(t / 0.8f);
        return Stance{.body = {{0, -1.05f * fall, -0.45f * fall}, {-24 * fall, 0, 9 * fall}},
                      .head = {30 * fall, 20 * fall, 0},
                      .leftArm = {20 * fall, 0, -62 * fall},
                      .rightArm = {10 * fall, 0, 70 * fall},
                      .leftLeg = {0, 0, -50 * fall},
                      .rightLeg = {0, 0, 46 * fall}};
    });
}

}  // namespace

void WriteBeasts(const fs::path& target) {
    WriteSlime(target / "actor/slime.ab");
    WritePart(target / "actor/egg.ab", "Egg", SlimeEgg());
    // After the meshes come neck, legsApart, legHeight, front, back and round, matched by position
    // only: swapped numbers would still compile.
    WriteBeast(target,
               {"Boar", BoarBody(), BoarHead(), BoarLeg(), {0, 0.76f, 0.46f}, 0.19f, 0.44f, 0.32f, -0.38f, 0.55f});
    WriteBeast(target, {"Stag", StagBody(), StagHead(), StagLeg(), {0, 1.18f, 0.5f}, 0.15f, 0.8f, 0.4f, -0.44f, 0.35f});
    WriteBeast(target, {"Fox", FoxBody(), FoxHead(), FoxLeg(), {0, 0.48f, 0.24f}, 0.08f, 0.28f, 0.17f, -0.17f, 0.25f});
    WriteGolem(target / "actor/golem.ab");
}

}  // namespace sample
