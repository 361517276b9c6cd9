// Marks on the ground: the ring under the selected target, the destination of the hero's walk, and warnings of attacks.
#include "engine/math/Scalar.h"
#include "sample/models/Models.h"

namespace sample {

using namespace engine;

namespace {

// Adds a white line that is most opaque along its middle. Materials may tint it.
void AddLine(MeshData& mesh, const std::vector<Vec3>& inner, const std::vector<Vec3>& outer, bool closed) {
    const int first = int(mesh.positions.size()), count = int(inner.size());
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < count; ++i) {
            mesh.positions.push_back(Lerp(inner[size_t(i)], outer[size_t(i)], float(row) / 2));
            mesh.normals.push_back(Vec3::up);
            mesh.colors.push_back({1, 1, 1, row == 1 ? 0.95f : 0});
            mesh.uvs[0].push_back({});
        }
    for (int row = 0; row < 2; ++row)
        for (int i = 0; i < (closed ? count : count - 1); ++i) {
            const int a = first + row * count + i, b = first + row * count + (i + 1) % count;
            mesh.indices.insert(mesh.indices.end(), {a, a + count, b + count, a, b + count, b});
        }
}

std::vector<Vec3> Circle(float radius) {
    constexpr int sides = 40;
    std::vector<Vec3> points;
    for (int i = 0; i < sides; ++i) points.push_back(HeadingDirection(360.0f * float(i) / sides) * radius);
    return points;
}

// Outline of a slice of a circle with a radius of 1 m. `inset`: distance of the outline to the slice's edges.
std::vector<Vec3> Cone(float angle, float inset) {
    constexpr int sides = 24;
    const float half = angle / 2, aside = std::asin(inset) * 180 / kPi;
    std::vector<Vec3> points{HeadingDirection(0) * (inset / std::sin(half * kPi / 180))};
    for (int i = 0; i <= sides; ++i)
        points.push_back(HeadingDirection(Lerp(aside - half, half - aside, float(i) / sides)) * (1 - inset));
    return points;
}

// Adds an arrow at this heading that points to the centre.
void AddArrow(MeshData& mesh, float heading, float tip, float length, float width) {
    const Quat turn = Quat::Euler(0, heading, 0);
    auto place = [&](float x, float z) { return turn * Vec3{x, 0, z}; };
    AddLine(mesh, {place(-width, tip + length), place(0, tip), place(width, tip + length)},
            {place(-width, tip + length * 1.9f), place(0, tip + length * 0.9f), place(width, tip + length * 1.9f)},
            false);
}

void Write(MeshData& mesh, const fs::path& file) {
    mesh.parts = {{0, int(mesh.indices.size())}};
    mesh.bounds = Bounds::MinMax({-1, 0, -1}, {1, 0, 1});
    WriteGenerated(file, mesh.Write());
}

}  // namespace

void WriteMarkers(const fs::path& target) {
    const fs::path markers = target / "entity/markers.ab";
    MeshData ring, goal;
    AddLine(ring, Circle(0.62f), Circle(0.8f), true);
    for (int heading : {45, 135, 225, 315}) AddArrow(ring, float(heading), 0.74f, 0.09f, 0.12f);
    Write(ring, markers / "Ring.mesh");
    AddLine(goal, Circle(0.12f), Circle(0.24f), true);
    for (int heading : {0, 120, 240}) AddArrow(goal, float(heading), 0.32f, 0.12f, 0.14f);
    Write(goal, markers / "Goal.mesh");

    // The area that an attack is about to hit, with a radius of 1 m.
    MeshData warning;
    AddLine(warning, Circle(0.93f), Circle(1), true);
    AddLine(warning, Circle(0.3f), Circle(1.1f), true);
    Write(warning, target / "effect/warning.ab/Warning.mesh");
    for (int angle : {60, 90, 120, 150, 180}) {
        MeshData cone;
        AddLine(cone, Cone(float(angle), 0.06f), Cone(float(angle), 0), true);
        AddLine(cone, Cone(float(angle), 0.3f), Cone(float(angle), 0), true);
        Write(cone, target / fmt::format("effect/cone_{}.ab/Cone.mesh", angle));
    }

    // The lane of a charge, 1 m long and wide. Its arrows show the direction.
    MeshData lane;
    auto outline = [](float side, float length) {
        const float near = (1 - length) / 2;
        return std::vector<Vec3>{
            {-side, 0, near}, {-side, 0, near + length}, {side, 0, near + length}, {side, 0, near}};
    };
    AddLine(lane, outline(0.44f, 0.97f), outline(0.5f, 1), true);
    for (int arrow = 1; arrow < 8; ++arrow) {
        const float tip = float(arrow) / 8 + 0.05f;
        const std::vector<Vec3> line{{-0.3f, 0, tip - 0.05f}, {0, 0, tip}, {0.3f, 0, tip - 0.05f}};
        std::vector<Vec3> back = line;
        for (Vec3& each : back) each.z -= 0.035f;
        AddLine(lane, back, line, false);
    }
    Write(lane, target / "effect/lane.ab/Lane.mesh");
}

}  // namespace sample
