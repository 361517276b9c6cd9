// Draws the icons of the hero's skills: a light symbol on a coloured disc, from signed distances.
#include "engine/math/Color.h"
#include "engine/render/Image.h"
#include "sample/models/Models.h"

namespace sample {

using namespace engine;

namespace {

constexpr int size = 96;

// Signed distances, negative inside the shape. Coordinates reach from -1 to 1, with y up.
float Blade(Vec2 at, Vec2 from, Vec2 to, float width) {
    const Vec2 along = to - from, away = at - from;
    const float share = Clamp01((away.x * along.x + away.y * along.y) / along.sqrLength());
    return (away - along * share).length() - width * (1 - share);
}

// Three sickles of light that whirl around the middle.
float Whirl(Vec2 at) {
    float nearest = 9;
    for (int arm = 0; arm < 3; ++arm) {
        const float turn = float(arm) * 2 * kPi / 3, angle = std::atan2(at.y, at.x) - turn;
        const float share = std::fmod(angle / (2 * kPi) + 2, 1.0f);  // position along the arm
        // The arm ends after two thirds of a turn. Beyond, its light fades.
        const float width = share < 2 / 3.0f ? 0.075f * std::sin(share * 1.5f * kPi) : 0.4f - 0.6f * share;
        nearest = std::min(nearest, std::fabs(at.length() - 0.14f - 0.62f * share) - width);
    }
    return nearest;
}

float Thrust(Vec2 at) {
    return std::min({Blade(at, {-0.45f, -0.45f}, {0.7f, 0.7f}, 0.17f), Blade(at, {-0.2f, 0.05f}, {0.05f, -0.2f}, 0.09f),
                     Blade(at, {0.05f, -0.2f}, {-0.2f, 0.05f}, 0.09f),
                     Blade(at, {-0.62f, -0.3f}, {-0.1f, 0.22f}, 0.04f),
                     Blade(at, {-0.3f, -0.62f}, {0.22f, -0.1f}, 0.04f)});
}

// A broad sword that points up.
float Sword(Vec2 at) {
    const Vec2 along{(at.x + at.y) * 0.7071f, (at.y - at.x) * 0.7071f};
    const float blade =
        std::max(std::fabs(along.y) - std::min(0.13f, 0.8f - along.x), std::fabs(along.x - 0.2f) - 0.6f);
    const float guard = std::max(std::fabs(along.y) - 0.3f, std::fabs(along.x + 0.38f) - 0.06f);
    const float grip = std::max(std::fabs(along.y) - 0.06f, std::fabs(along.x + 0.56f) - 0.16f);
    return std::min({blade, guard, grip});
}

float Fireball(Vec2 at) {
    const float ball = (at - Vec2{0.18f, -0.12f}).length() - 0.3f;
    return std::min({ball, Blade(at, {0.1f, 0}, {-0.68f, 0.42f}, 0.24f), Blade(at, {0, -0.2f}, {-0.66f, 0.02f}, 0.16f),
                     Blade(at, {0.25f, 0.05f}, {-0.28f, 0.68f}, 0.16f)});
}

// A sprout with two leaves.
float Spring(Vec2 at) {
    auto leaf = [&](float side) {
        const Vec2 seen{(at.x * side - 0.3f) * 0.8f + (at.y - 0.2f) * 0.6f,
                        (at.y - 0.2f) * 0.8f - (at.x * side - 0.3f) * 0.6f};
        const float reach = 0.38f;
        return std::fabs(seen.y) - 0.19f * (1 - seen.x * seen.x / (reach * reach));
    };
    return std::min({leaf(1), leaf(-1), Blade(at, {0, -0.62f}, {0, 0.2f}, 0.09f)});
}

// The arc of a leap above the ground, and the cracks where it lands.
float Leap(Vec2 at) {
    const Vec2 middle{-0.05f, -0.42f};
    const float bow = std::max(std::fabs((at - middle).length() - 0.62f) - 0.085f, middle.y - at.y);
    const float tip = Blade(at, {0.57f, -0.1f}, {0.57f, -0.62f}, 0.2f);
    return std::min({bow, tip, Blade(at, {0.25f, -0.68f}, {-0.05f, -0.5f}, 0.07f),
                     Blade(at, {0.4f, -0.68f}, {0.85f, -0.55f}, 0.07f), std::fabs(at.y + 0.7f) - 0.04f});
}

float Star(Vec2 at, Vec2 middle, float size) {
    const Vec2 away = at - middle;
    const float turn = 2 * kPi / 5, angle = std::fmod(std::atan2(away.x, away.y) + 4 * kPi + turn / 2, turn) - turn / 2;
    return away.length() - size * (1 - 0.55f * std::fabs(angle) / (turn / 2));
}
float Stars(Vec2 at) {
    return std::min({Star(at, {0.25f, -0.25f}, 0.42f), Star(at, {-0.42f, 0.02f}, 0.24f), Star(at, {0.1f, 0.52f}, 0.2f),
                     Blade(at, {0.1f, 0}, {-0.3f, 0.62f}, 0.08f), Blade(at, {0.4f, 0}, {0.62f, 0.4f}, 0.06f)});
}

// Two arrows that chase each other: the icon of auto-play.
float Alone(Vec2 at) {
    auto arrow = [](Vec2 seen) {
        const float bow = std::max(std::fabs(seen.length() - 0.5f) - 0.085f, 0.08f - seen.y);
        return std::min(bow, Blade(seen, {0.5f, 0.16f}, {0.5f, -0.26f}, 0.22f));
    };
    return std::min(arrow(at), arrow(at * -1));
}

Image Icon(const Color& ground, float (*sign)(Vec2 at)) {
    Image icon(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const Vec2 at{(float(x) + 0.5f) / size * 2 - 1, (float(y) + 0.5f) / size * 2 - 1};
            const float edge = at.length() - 0.97f, light = sign ? 0.72f + 0.19f * (at.y + 1) : 1;
            const float ink = sign ? Clamp01(0.5f - sign(at) * size / 2) : 0,
                        glow = sign ? Clamp01(1 - sign(at) * 5) : 0;
            Color color = Lerp(ground * light, Color::white, ink + (1 - ink) * glow * glow * 0.3f);
            if (sign)
                color = Lerp(color, Color{0.98f, 0.86f, 0.6f, 1}, 0.8f * Clamp01(0.5f + (edge + 0.08f) * size / 2));
            icon.Set(x, y, color.withAlpha(Clamp01(0.5f - edge * size / 2)));
        }
    return icon;
}

}  // namespace

void WriteSkillIcons(const fs::path& target) {
    const fs::path folder = target / "ui/skillbar.ab/skills.atlas";
    const std::tuple<const char*, Color, float (*)(Vec2)> icons[] = {{"disc", Color::white, nullptr},
                                                                     {"attack", {0.62f, 0.44f, 0.2f, 1}, Sword},
                                                                     {"alone", {0.34f, 0.42f, 0.46f, 1}, Alone},
                                                                     {"skill_111", {0.2f, 0.5f, 0.78f, 1}, Whirl},
                                                                     {"skill_112", {0.52f, 0.4f, 0.72f, 1}, Thrust},
                                                                     {"skill_113", {0.85f, 0.36f, 0.2f, 1}, Fireball},
                                                                     {"skill_114", {0.25f, 0.62f, 0.38f, 1}, Spring},
                                                                     {"skill_116", {0.66f, 0.5f, 0.22f, 1}, Leap},
                                                                     {"skill_117", {0.28f, 0.32f, 0.66f, 1}, Stars}};
    for (const auto& [name, ground, sign] : icons)
        WriteGenerated(folder / (std::string(name) + ".png"), EncodePng(Icon(ground, sign)));
}

}  // namespace sample
