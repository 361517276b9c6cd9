#include "sample/models/Railway.h"

#include "sample/models/Palette.h"
#include "sample/models/Shape.h"

namespace sample {
namespace {

constexpr float gauge = 0.42f;  // half the distance between the rails
constexpr Color iron{0.4f, 0.42f, 0.46f, 1}, brass{0.95f, 0.74f, 0.36f, 1}, boiler{0.2f, 0.42f, 0.4f, 1};

void Wheels(Shape& shape, float z, float radius) {
    for (float x : {-gauge, gauge})
        for (int spoke = 0; spoke < 4; ++spoke) {
            shape.turn = Quat::Euler(float(spoke) * 45, 0, 0);
            shape.offset = {x, radius, z};
            shape.Box({}, {0.08f, 1.8f * radius, 0.76f * radius}, iron * 0.8f);
        }
    shape.turn = {};
    shape.offset = {};
}

// Only the top and the sides of a rail, since nothing else is visible.
void Rail(Shape& shape, float x, float length) {
    constexpr float half = 0.03f, low = 0.065f, high = 0.155f;
    const auto at = [&](float side, float y, float z) { return Vec3{x + side, y, z}; };
    shape.Quad(at(-half, high, 0), at(-half, high, length), at(half, high, length), at(half, high, 0), iron * 1.08f);
    shape.Quad(at(-half, low, 0), at(-half, low, length), at(-half, high, length), at(-half, high, 0), iron);
    shape.Quad(at(half, low, length), at(half, low, 0), at(half, high, 0), at(half, high, length), iron);
}

}  // namespace

Vec3 Railway::TurnAt(float share) const {
    constexpr float near = 0.004f;
    const Vec3 way = (line_(share + near) - line_(share - near)).normalized();
    return {-std::asin(way.y) * 180 / kPi, Heading(way), 0};
}

MeshData Railway::Rails() const {
    constexpr int sleepers = 210;
    Shape rails;
    for (int i = 0; i < sleepers; ++i) {
        const float share = float(i) / sleepers;
        rails.offset = line_(share);
        rails.turn = Quat::Euler(TurnAt(share));
        const float length = Distance(line_(share), line_(share + 1.0f / sleepers)) + 0.03f;
        rails.Box({0, 0.03f, 0}, {1.2f, 0.07f, 0.2f}, timber * (i % 3 == 0 ? 0.9f : 1.05f));
        for (float x : {-gauge, gauge}) Rail(rails, x, length);
    }
    return rails.Finish();
}

// An engine that pulls an open wagon with a bench.
MeshData Railway::Train() {
    Shape train;
    train.Box({0, 0.4f, 0}, {1.1f, 0.14f, 1.7f}, timber);
    for (float x : {-0.52f, 0.52f}) train.Box({x, 0.62f, 0}, {0.07f, 0.34f, 1.7f}, tiles);
    for (float z : {-0.82f, 0.82f}) train.Box({0, 0.62f, z}, {1.1f, 0.34f, 0.07f}, tiles);
    train.Box({0, 0.7f, -0.47f}, {0.96f, 0.48f, 0.6f}, wood);
    for (float z : {-0.5f, 0.5f}) Wheels(train, z, 0.22f);
    train.Box({0, 0.38f, 1.1f}, {0.1f, 0.08f, 0.5f}, iron);

    train.Box({0, 0.42f, 2.3f}, {0.96f, 0.16f, 2.0f}, iron);
    train.Box({0, 0.95f, 1.65f}, {1.0f, 0.95f, 0.6f}, boiler);
    train.Box({0, 1.62f, 1.65f}, {1.24f, 0.1f, 0.95f}, tiles);
    for (float x : {-0.5f, 0.5f}) train.Box({x, 1.12f, 1.65f}, {0.04f, 0.36f, 0.34f}, glow);
    train.offset = {0, 0.86f, 1.95f};
    train.turn = Quat::Euler(90, 0, 0);  // lays the boiler down
    train.Lathe({{0, 0.38f}, {1.25f, 0.38f}, {1.3f, 0.3f}, {1.31f, 0}}, boiler, 12);
    for (float ring : {0.25f, 0.75f, 1.18f}) train.Lathe({{ring, 0.4f}, {ring + 0.07f, 0.4f}}, brass, 12);
    train.turn = {};
    train.offset = {};
    train.Lathe({{1.15f, 0.11f}, {1.6f, 0.11f}, {1.75f, 0.2f}, {1.85f, 0.17f}}, iron * 0.7f, 9, {0, 0, 2.95f});
    train.Blob({0, 1.26f, 2.4f}, {0.14f, 0.16f, 0.14f}, brass, 0);
    train.Blob({0, 0.9f, 3.28f}, {0.13f, 0.13f, 0.06f}, glow, 0);
    for (float z : {1.7f, 2.3f, 2.9f}) Wheels(train, z, 0.26f);
    return train.Finish();
}

MeshData Railway::Platform() {
    Shape platform;
    for (int plank = 0; plank < 7; ++plank)
        platform.Box({0, 0.1f, 0.42f * float(plank - 3)}, {1.5f, 0.14f, 0.38f},
                     wood * (plank % 3 == 0 ? 0.92f : 1.03f));
    return platform.Finish();
}

MeshData Railway::Shelter() {
    Shape shelter;
    for (float z : {-1.2f, 1.2f}) shelter.Box({0.65f, 1.2f, z}, {0.1f, 2.2f, 0.1f}, timber);
    shelter.turn = Quat::Euler(0, 90, 0);
    shelter.Roof({0, 2.45f, 0.45f}, {3.3f, 0.45f, 1.5f}, tiles, timber);
    shelter.turn = {};
    shelter.Box({0.65f, 2.05f, 0}, {0.07f, 0.4f, 1.3f}, plaster);
    shelter.Box({0.6f, 2.05f, 0}, {0.03f, 0.1f, 0.9f}, timber);
    return shelter.Finish();
}

Strong<AnimationClip> Railway::Round(float seconds) const {
    auto pose = [this](float time) {
        // share of the ride's duration for which the train accelerates at the start, and brakes at the end
        constexpr float start = 0.12f;
        const float ramp = std::min({time, 1 - time, start});
        const float aside = ramp * ramp / (2 * start);
        const float way = time < start ? aside : time > 1 - start ? 1 - start - aside : time - start / 2;
        const float share = way / (1 - start);
        return Pose{line_(share), TurnAt(share)};
    };
    Strong<AnimationClip> round = Move(seconds, false, {{"", pose}});
    round->events.push_back({.time = seconds - 0.1f, .function = "Arrive"});
    return round;
}

}  // namespace sample
