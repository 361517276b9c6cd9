#include "engine/render/DrawTogether.h"

namespace engine {
namespace {

bool DiffersOnlyInPlace(const DrawBatch& a, const DrawBatch& b) {
    return a.mesh == b.mesh && a.material == b.material && a.subMesh == b.subMesh && a.mirrored == b.mirrored &&
           a.lightmap == b.lightmap && a.object.lightmapScaleOffset == b.object.lightmapScaleOffset &&
           a.object.layer == b.object.layer;
}

// Pieces of a static batch, one behind the other in their common mesh.
bool Continues(const DrawBatch& a, const DrawBatch& b) {
    if (!b.joins || a.mesh != b.mesh || a.material != b.material || a.overrides || b.overrides ||
        a.lightmap != b.lightmap || std::memcmp(&a.object, &b.object, sizeof a.object) != 0)
        return false;
    const SubMesh &first = a.mesh->subMesh(a.subMesh), &next = b.mesh->subMesh(b.subMesh);
    return next.firstIndex == first.firstIndex + first.indexCount;
}

Instance At(const Matrix4& place) {
    Instance instance;
    for (int row = 0; row < 3; ++row)
        instance.rows[size_t(row)] = {place(row, 0), place(row, 1), place(row, 2), place(row, 3)};
    return instance;
}

}  // namespace

void DrawTogether::Draw(Painter& painter, Entries entries) {
    if (!Device::current()) return;
    while (!entries.empty()) {
        const Entries run = TakeRun(painter, entries);
        Sort(run);
        FillInstances(run);
        DrawKinds(painter);
    }
}

// The next ones whose order among each other doesn't matter, or that are equal neighbours.
DrawTogether::Entries DrawTogether::TakeRun(Painter& painter, Entries& entries) {
    auto isAlone = [](const DrawBatch& batch) {
        return batch.joins || batch.indexCount >= 0 || !batch.bones.values.empty() || !batch.instances.empty();
    };
    const DrawBatch& first = *entries[0].batch;
    const Painter::Manner manner = painter.MannerOf(first);
    joins_.assign(1, manner.instances && !isAlone(first));
    size_t count = 1;
    for (; count < entries.size(); ++count) {
        const DrawBatch& next = *entries[count].batch;
        if (manner.anyOrder) {
            if (entries[count].key != entries[0].key) break;
            const Painter::Manner its = painter.MannerOf(next);
            if (!its.anyOrder) break;
            joins_.push_back(its.instances && !isAlone(next));
        } else {
            const bool isEqual = joins_[0] && !next.overrides && !isAlone(next) && DiffersOnlyInPlace(first, next);
            if (!isEqual && !Continues(*entries[count - 1].batch, next)) break;
            joins_.push_back(isEqual);
        }
    }
    const Entries run = entries.first(count);
    entries = entries.subspan(count);
    return run;
}

void DrawTogether::Sort(Entries run) {
    kinds_.clear();
    kindOf_.clear();
    places_.assign(std::bit_ceil(run.size() * 2), 0);
    for (size_t i = 0; i < run.size(); ++i) {
        const DrawBatch& batch = *run[i].batch;
        if (!joins_[i]) kinds_.push_back({&batch});
        const uint32_t kind = joins_[i] ? KindOf(batch) : uint32_t(kinds_.size() - 1);
        ++kinds_[kind].count;
        kindOf_.push_back(kind);
    }
}

uint32_t DrawTogether::KindOf(const DrawBatch& batch) {
    const uint64_t both = uint64_t(batch.mesh->instanceId()) << 32 ^ uint64_t(batch.material->instanceId()) << 4 ^
                          uint64_t(batch.subMesh);
    const size_t mask = places_.size() - 1;
    for (size_t place = both * 0x9E3779B97F4A7C15 >> 40 & mask;; place = (place + 1) & mask) {
        uint32_t& kind = places_[place];
        if (kind && DiffersOnlyInPlace(*kinds_[kind - 1].first, batch)) return kind - 1;
        if (kind) continue;
        kinds_.push_back({&batch});
        kind = uint32_t(kinds_.size());
        return kind - 1;
    }
}

void DrawTogether::FillInstances(Entries run) {
    uint32_t end = 0;
    for (Kind& kind : kinds_)
        if (kind.count > 1) kind.filled = std::exchange(end, end + kind.count);
    instances_.resize(end);
    for (size_t i = 0; i < run.size(); ++i)
        if (Kind& kind = kinds_[kindOf_[i]]; kind.count > 1)
            instances_[kind.filled++] = At(run[i].batch->object.matrix);
}

void DrawTogether::DrawKinds(Painter& painter) {
    for (size_t i = 0; i < kinds_.size(); ++i) {
        const Kind& kind = kinds_[i];
        DrawBatch together = *kind.first;
        if (kind.count > 1) {
            const std::span<Instance> all(&instances_[kind.filled - kind.count], kind.count);
            for (const ShaderProperty& property : together.material->drawnShader().properties())
                if (property.instanced >= 0)
                    for (Instance& each : all)
                        (property.instanced ? each.vector : each.color) = together.material->GetVector(property.id);
            together.instances = all;
        } else if (together.joins) {
            SubMesh range = together.mesh->subMesh(together.subMesh);
            for (; i + 1 < kinds_.size() && Continues(*kinds_[i].first, *kinds_[i + 1].first); ++i)
                range.indexCount += together.mesh->subMesh(kinds_[i + 1].first->subMesh).indexCount;
            together.firstIndex = range.firstIndex;
            together.indexCount = range.indexCount;
        }
        painter.Draw(together);
    }
}

}  // namespace engine
