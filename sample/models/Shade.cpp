#include "sample/models/Shade.h"

#include "engine/json/Records.h"
#include "engine/math/Scalar.h"

namespace sample {
namespace {

using namespace engine;

float BoxDistance(const Vec3& p, const Vec3& half) {
    return std::max({std::fabs(p.x) - half.x, std::fabs(p.y) - half.y, std::fabs(p.z) - half.z});
}
float HouseDistance(const Vec3& p) {
    float walls = BoxDistance(p - Vec3{0, 1.4f, 0}, {2.6f, 1.4f, 2.1f});
    float roof = BoxDistance(p - Vec3{0, 3.75f, 0}, {2.95f, 1, std::max(0.0f, 1.3f * (4.75f - p.y))});
    return std::min(walls, roof);
}
float TreeDistance(const Vec3& p) {
    float crown = (p - Vec3{0, 2.9f, 0}).length() - 1.5f, trunk = BoxDistance(p - Vec3{0, 1, 0}, {0.2f, 1, 0.2f});
    return std::min(crown, trunk);
}
float FirDistance(const Vec3& p) {
    float around = std::sqrt(p.x * p.x + p.z * p.z);
    return std::max(0.6f - p.y, around - 0.33f * std::max(0.0f, 5.1f - p.y));
}
float WellDistance(const Vec3& p) {
    return std::min(BoxDistance(p - Vec3{0, 0.4f, 0}, {0.8f, 0.4f, 0.8f}),
                    BoxDistance(p - Vec3{0, 2.3f, 0}, {1.1f, 0.25f, 0.7f}));
}
float RockDistance(const Vec3& p) {
    return (p - Vec3{0.1f, 0.1f, 0}).length() - 0.75f;
}

const std::map<std::string, float (*)(const Vec3&), std::less<>> shapes{
    {"RedHouse", HouseDistance}, {"BlueHouse", HouseDistance}, {"Oak", TreeDistance},  {"Cherry", TreeDistance},
    {"Birch", TreeDistance},     {"Fir", FirDistance},         {"Well", WellDistance}, {"Rock", RockDistance}};

// The properties of a scene file's object that matter for shadows.
struct Standing {
    std::string name, object;
    Vec3 position, rotation, scale = Vec3::one;
};

Standing ReadStanding(JsonReader& in) {
    Standing standing;
    in.BeginObject();
    while (in.NextMember()) {
        if (in.key() == "name")
            standing.name = in.ReadText();
        else if (in.key() == "template")
            standing.object = in.ReadText();
        else if (in.key() == "position")
            ReadJson(in, TypeOf<Vec3>(), &standing.position);
        else if (in.key() == "rotation")
            ReadJson(in, TypeOf<Vec3>(), &standing.rotation);
        else if (in.key() == "scale")
            ReadJson(in, TypeOf<Vec3>(), &standing.scale);
        else
            in.Skip();
    }
    return standing;
}

}  // namespace

Shade::Shade(const std::string& scene) {
    JsonReader in(scene, "scene");
    in.BeginObject();
    while (in.NextMember()) {
        if (in.key() != "objects") {
            in.Skip();
            continue;
        }
        in.BeginList();
        while (in.NextItem()) {
            Standing standing = ReadStanding(in);
            if (standing.name == "Sun") toSun_ = Quat::Euler(standing.rotation) * -Vec3::forward;
            standing.object = standing.object.substr(standing.object.find(':') + 1);
            if (standing.object.ends_with("Ground")) ground_ = standing.position;
            if (auto shape = shapes.find(standing.object); shape != shapes.end())
                things_.push_back(
                    {shape->second, standing.position, Quat::Euler(standing.rotation).inverse(), standing.scale.x});
        }
    }
}

// Steps from the ground towards the sun and looks for objects on the way. The edges of shadows are 35 cm wide.
float Shade::At(const Vec3& onGround) const {
    const Vec3 ground = ground_ + onGround;
    constexpr float step = 0.3f, highest = 7, reach = 12, softness = 0.35f;
    float darkest = 0;
    for (const Thing& thing : things_) {
        if ((thing.position - ground).sqrLength() > reach * reach) continue;
        for (float way = 0; way * toSun_.y < highest && darkest < 1; way += step) {
            Vec3 point = thing.turn * (ground + toSun_ * way - thing.position) / thing.size;
            darkest = std::max(darkest, Clamp01(0.5f - thing.distance(point) * thing.size / softness));
        }
    }
    return darkest;
}

}  // namespace sample
