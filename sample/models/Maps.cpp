// Maps of the scenes, seen from straight above, and the signs that stand on them.
#include "engine/json/Json.h"
#include "engine/math/Scalar.h"
#include "engine/render/Image.h"
#include "sample/models/Models.h"
#include "sample/models/Palette.h"

namespace sample {

namespace {

using Meshes = std::map<std::string, const MeshData*, std::less<>>;
using Json = boost::json::object;

Vec3 Numbers(const Json& object, const char* key, const Vec3& otherwise) {
    const boost::json::value* found = object.if_contains(key);
    if (!found) return otherwise;
    const auto number = [&](size_t i) { return found->as_array().at(i).to_number<float>(); };
    return {number(0), number(1), number(2)};
}

// Triangles from above; the highest covers the others.
class View {
public:
    View(float side, int pixels) : scale_(float(pixels) / side), image_(pixels, pixels, water) {
        heights_.assign(size_t(pixels * pixels), -1e9f);
    }

    void Draw(const MeshData& mesh, const Matrix4& place) {
        for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
            std::array<Vec3, 3> corners;
            Color color = Color::clear;
            for (size_t k = 0; k < 3; ++k) {
                const size_t index = size_t(mesh.indices[i + k]);
                corners[k] = place.Point(mesh.positions[index]);
                color = color + (mesh.colors.empty() ? water : mesh.colors[index]);
            }
            const Vec3 normal = Cross(corners[1] - corners[0], corners[2] - corners[0]).normalized();
            if (normal.y > 0) Fill(corners, color * (1.0f / 3) * (0.7f + 0.45f * Dot(normal, fromSun_)));
        }
    }
    const Image& image() const { return image_; }

private:
    void Fill(const std::array<Vec3, 3>& corners, Color color) {
        const auto [a, b, c] = corners;
        const float area = (b.x - a.x) * (c.z - a.z) - (c.x - a.x) * (b.z - a.z);
        if (area == 0) return;
        const auto pixel = [&](float at) { return std::clamp(int(at * scale_), 0, image_.width - 1); };
        for (int y = pixel(std::min({a.z, b.z, c.z})); y <= pixel(std::max({a.z, b.z, c.z})); ++y)
            for (int x = pixel(std::min({a.x, b.x, c.x})); x <= pixel(std::max({a.x, b.x, c.x})); ++x) {
                const float px = (float(x) + 0.5f) / scale_, pz = (float(y) + 0.5f) / scale_;
                const float second = ((px - a.x) * (c.z - a.z) - (c.x - a.x) * (pz - a.z)) / area;
                const float third = ((b.x - a.x) * (pz - a.z) - (px - a.x) * (b.z - a.z)) / area;
                if (second < 0 || third < 0 || second + third > 1) continue;
                const float height = a.y + (b.y - a.y) * second + (c.y - a.y) * third;
                float& known = heights_[size_t(y * image_.width + x)];
                if (height < known) continue;
                known = height;
                color.a = 1;
                image_.Set(x, y, color);
            }
    }

    float scale_;  // pixels for a metre
    Image image_;
    std::vector<float> heights_;
    const Vec3 fromSun_ = Vec3{-0.5f, 0.8f, 0.4f}.normalized();
};

// "@map/village.ab:Rock" and "Rock" are the same mesh.
std::string_view Plain(std::string_view name) {
    return name.substr(name.find_last_of(":/") + 1);
}

// Templates are named like theirs.
std::string_view MeshOf(const Json& object) {
    if (const boost::json::value* name = object.if_contains("template")) return Plain(name->as_string());
    const boost::json::value* components = object.if_contains("components");
    const boost::json::value* renderer = components ? components->as_object().if_contains("MeshRenderer") : nullptr;
    return renderer ? Plain(renderer->at("mesh").as_string()) : "";
}

void DrawAll(View& view, const boost::json::array& objects, const Matrix4& parent, const Meshes& meshes) {
    for (const boost::json::value& each : objects) {
        const Json& object = each.as_object();
        const Matrix4 place =
            parent * Matrix4::TRS(Numbers(object, "position", {}), Quat::Euler(Numbers(object, "rotation", {})),
                                  Numbers(object, "scale", Vec3::one));
        if (const auto mesh = meshes.find(MeshOf(object)); mesh != meshes.end()) view.Draw(*mesh->second, place);
        if (const boost::json::value* children = object.if_contains("children"))
            DrawAll(view, children->as_array(), place, meshes);
    }
}

// ---- signs

// How far inside a shape a point lies that is given from its middle, 1 at the edge of the picture.
using Inside = float (*)(Vec2 at);
float Disc(Vec2 at) {
    return 0.78f - at.length();
}
float Diamond(Vec2 at) {
    return 0.62f - (std::fabs(at.x) + std::fabs(at.y)) * 0.71f;
}
float Arrow(Vec2 at) {  // up
    const float flank = 0.34f - std::fabs(at.x) * 0.9f - at.y * 0.42f;
    const float notch = at.y + 0.72f - std::max(0.0f, 0.36f - std::fabs(at.x) * 0.8f);
    return std::min(flank, notch);
}
float Flag(Vec2 at) {  // its foot is in the middle
    const float pole = 0.09f - std::max(std::fabs(at.x), std::fabs(at.y - 0.42f) - 0.36f);
    const float cloth = std::min({at.x, 0.62f - at.x - std::fabs(at.y - 0.58f) * 0.9f, 0.3f - std::fabs(at.y - 0.58f)});
    return std::max(pole, cloth);
}
float Fist(Vec2 at) {  // upwards
    const float head = std::min({0.75f - at.y - std::fabs(at.x) * 1.1f, at.y + 0.05f});
    return std::max(head, std::min(0.24f - std::fabs(at.x), 0.75f - std::fabs(at.y)));
}
float Loaf(Vec2 at) {
    const float crust = 0.72f - Vec2{at.x, at.y * 1.7f}.length();
    return std::min(crust,
                    std::fabs(std::fmod(at.x + 2.0f + at.y * 0.4f, 0.5f) - 0.25f) + 0.02f - 0.03f * float(at.y > 0));
}
float Square(Vec2 at) {
    return 0.8f - std::max(std::fabs(at.x), std::fabs(at.y));
}

Image Sign(int size, Inside inside, const Color& color) {
    constexpr Color rim{0.13f, 0.11f, 0.1f, 1};
    constexpr int fine = 4;
    Image sign(size * fine, size * fine);
    for (int y = 0; y < sign.height; ++y)
        for (int x = 0; x < sign.width; ++x) {
            const float half = float(sign.width) / 2;
            const float depth = inside({(float(x) + 0.5f) / half - 1, (float(y) + 0.5f) / half - 1});
            if (depth > -0.1f)
                sign.Set(x, y, depth > 0.02f ? color : rim);
            else
                sign.Set(x, y, {rim.r, rim.g, rim.b, 0});
        }
    return sign.Halved(2);
}

}  // namespace

Bytes MapPicture(const std::string& scene, const std::vector<std::pair<std::string, MeshData>>& meshes, float side) {
    Meshes byName;
    for (const auto& [name, mesh] : meshes) byName.emplace(Plain(name), &mesh);
    View view(side, 1000);  // both fit into one sheet
    const boost::json::value document = ParseJson(scene, "scene");
    DrawAll(view, document.at("objects").as_array(), Matrix4::identity, byName);
    return EncodePng(view.image().Halved(1));
}

void WriteSigns(const fs::path& target) {
    const fs::path maps = target / "ui/maps.ab/maps.atlas", buffs = target / "ui/hero.ab/buffs.atlas";
    WriteAtomically(buffs / "icon_buff_1.png", EncodePng(Sign(56, Fist, {1, 0.72f, 0.3f, 1})));
    WriteAtomically(buffs / "icon_buff_2.png", EncodePng(Sign(56, Loaf, {0.86f, 0.6f, 0.32f, 1})));

    const std::tuple<const char*, int, Inside, Color> signs[] = {
        {"map_hero", 32, Arrow, {1, 0.84f, 0.3f, 1}},       {"map_goal", 40, Flag, {0.93f, 0.3f, 0.22f, 1}},
        {"map_point", 12, Disc, {1, 0.95f, 0.78f, 1}},      {"map_person", 20, Disc, {0.45f, 0.85f, 0.45f, 1}},
        {"map_monster", 20, Disc, {0.9f, 0.35f, 0.3f, 1}},  {"map_gate", 24, Diamond, {0.42f, 0.75f, 1, 1}},
        {"map_treasure", 20, Square, {1, 0.78f, 0.25f, 1}}, {"mini_person", 9, Disc, {0.45f, 0.85f, 0.45f, 1}},
        {"mini_monster", 9, Disc, {0.9f, 0.35f, 0.3f, 1}},  {"mini_gate", 14, Diamond, {0.42f, 0.75f, 1, 1}},
        {"mini_treasure", 9, Square, {1, 0.78f, 0.25f, 1}}};
    for (const auto& [name, size, inside, color] : signs)
        WriteAtomically(maps / (std::string(name) + ".png"), EncodePng(Sign(size, inside, color)));
}

}  // namespace sample
