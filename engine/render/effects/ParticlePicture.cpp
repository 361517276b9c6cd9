// Builds the mesh of a particle system: for each particle, a square that faces the camera.
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/render/effects/ParticleSystem.h"

namespace engine {

Bounds ParticleSystem::bounds() {
    if (particles_.empty()) return {transform().position(), {}};
    Vec3 low = particles_[0].position, high = low;
    float largest = 0;
    for (const Particle& particle : particles_) {
        low = Min(low, particle.position);
        high = Max(high, particle.position);
        largest = std::max(largest, particle.startSize);
    }
    float growth = 1;
    for (const Keyframe& key : sizeOverLifetime.keys) growth = std::max(growth, key.value);
    Bounds bounds = Bounds::MinMax(low, high);
    if (simulationSpace == ParticleSpace::Local) bounds = bounds.Transformed(LocalToWorld());
    bounds.Expand(largest * growth * SizeScale() * 1.5f);  // rotated squares reach farther
    return bounds;
}

// Returns the part of the texture to show at `age`, which runs from 0 to 1 over a particle's lifetime.
Rect ParticleSystem::PictureAt(float age) const {
    const int columns = std::max(1, sheetColumns), rows = std::max(1, sheetRows), pictures = columns * rows;
    if (pictures == 1) return {0, 0, 1, 1};
    const int picture = std::min(pictures - 1, int(age * sheetCycles * float(pictures)) % pictures);
    const float width = 1 / float(columns), height = 1 / float(rows);
    return {float(picture % columns) * width, 1 - float(picture / columns + 1) * height, width, height};
}

// Resizes the list to the indices of `count` squares, each of two triangles. The indices of a square never change, so
// only those of new squares are written.
static void FillSquares(std::vector<int>& indices, size_t count) {
    size_t known = indices.size() / 6;
    indices.resize(count * 6);
    for (; known < count; ++known)
        for (size_t i = 0; i < 6; ++i) indices[known * 6 + i] = int(known * 4) + std::array{0, 1, 2, 0, 2, 3}[i];
}

namespace {

// The directions of a square's sides: parallel to the image plane, or perpendicular to the line from the camera.
struct Facing {
    Vec3 eye, right, up;
    bool fromEye;

    explicit Facing(const Camera& camera)
        : eye(camera.transform().position()),
          right(camera.transform().right()),
          up(camera.transform().up()),
          fromEye(Quality::current().billboardsFaceCameraPosition && !camera.orthographic) {}
    std::pair<Vec3, Vec3> SidesAt(const Vec3& place) const {
        if (!fromEye) return {right, up};
        const Vec3 way = (place - eye).normalized(), side = Cross(up, way).normalized();
        return side == Vec3::zero ? std::pair(right, up) : std::pair(side, Cross(way, side));
    }
};

}  // namespace

void ParticleSystem::Prepare(const Camera& camera) {
    const size_t count = particles_.size();
    const Mesh::Lists lists = quads_->Edit();
    std::vector<Vec2>& uvs = lists.uvs[0];
    lists.positions.resize(count * 4);
    lists.colors.resize(count * 4);
    uvs.resize(count * 4);
    FillSquares(lists.indices, count);
    quads_->SetPart(0, {0, int(count * 6)});

    const Facing facing(camera);
    const Matrix4 toWorld = simulationSpace == ParticleSpace::Local ? LocalToWorld() : Matrix4::identity;
    const float scale = SizeScale() / 2;
    for (size_t i = 0; i < count; ++i) {
        const Particle& particle = particles_[i];
        // A particle with more time left than its start lifetime, as SetParticles allows, is drawn as if it were new.
        const bool ages = particle.remainingLifetime < particle.startLifetime;
        const float age = ages ? Clamp01(1 - particle.remainingLifetime / std::max(particle.startLifetime, 1e-4f)) : 0;
        const float size =
            particle.startSize * scale * (sizeOverLifetime.keys.empty() ? 1 : sizeOverLifetime.Evaluate(age));
        const float sine = std::sin(particle.rotation * kDegToRad) * size,
                    cosine = std::cos(particle.rotation * kDegToRad) * size;
        const Vec3 center = toWorld.Point(particle.position);
        const auto [right, up] = facing.SidesAt(center);
        const Vec3 x = right * cosine - up * sine, y = right * sine + up * cosine;
        const Rect picture = PictureAt(age);
        const Color color = particle.startColor * colorOverLifetime.Evaluate(age);
        size_t corner = i * 4;
        for (const Vec2 at : {Vec2{0, 0}, {0, 1}, {1, 1}, {1, 0}}) {
            lists.positions[corner] = center + x * (at.x * 2 - 1) + y * (at.y * 2 - 1);
            lists.colors[corner] = color;
            uvs[corner++] = picture.min() + at * picture.size();
        }
    }
}

}  // namespace engine
