#include "engine/render/DrawTogether.h"

namespace engine {
namespace {

bool AreEqual(const Constants& a, const Constants& b) {
    if (a.stamp == b.stamp) return true;
    return a.values.size() == b.values.size() &&
           (a.values.empty() || std::memcmp(a.values.data(), b.values.data(), a.values.size_bytes()) == 0);
}

bool LookAlike(const Painter::Manner& a, const Painter::Manner& b) {
    if (a.look == b.look) return true;
    return a.shader == b.shader && a.part == b.part && a.keywords == b.keywords &&
           std::ranges::equal(a.look->textures(), b.look->textures()) &&
           AreEqual(a.look->constants(), b.look->constants());
}

bool AreLitAlike(const DrawBatch& a, const DrawBatch& b) {
    return a.mirrored == b.mirrored && a.lightmap == b.lightmap &&
           a.object.lightmapScaleOffset == b.object.lightmapScaleOffset && a.object.layer == b.object.layer;
}

bool HaveOneShape(const DrawBatch& a, const DrawBatch& b) {
    return a.mesh == b.mesh && a.subMesh == b.subMesh;
}

// Returns whether both are pieces of the same static batch, and b follows a directly in the common mesh.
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
        if (areSmall_) {
            small_.Draw(painter, run);
            continue;
        }
        Sort(run);
        FillInstances(run);
        DrawKinds(painter);
    }
}

// Takes the longest run from the front of `entries` that may be drawn in any order, or whose neighbours can all be
// merged.
DrawTogether::Entries DrawTogether::TakeRun(Painter& painter, Entries& entries) {
    const auto mannerOf = [&](const DrawBatch& batch) {
        Manner manner = painter.MannerOf(batch);
        if (batch.joins || batch.indexCount >= 0 || !batch.bones.values.empty() || !batch.instances.empty())
            manner.look = nullptr;
        return manner;
    };
    const DrawBatch& first = *entries[0].batch;
    manners_.assign(1, mannerOf(first));
    areSmall_ = false;
    size_t count = 1;
    for (; count < entries.size(); ++count) {
        const DrawBatch& next = *entries[count].batch;
        Manner manner = mannerOf(next);
        if (manners_[0].anyOrder) {
            if (entries[count].key != entries[0].key || !manner.anyOrder) break;
        } else {
            const bool isAlike =
                manners_[0].look && manner.look && AreLitAlike(first, next) && LookAlike(manners_[0], manner);
            if (!isAlike && (areSmall_ || !Continues(*entries[count - 1].batch, next))) break;
            if (!isAlike) manner.look = nullptr;
            if (isAlike && (areSmall_ || !HaveOneShape(first, next))) {
                if (count >= SmallMeshes::most || !SmallMeshes::Fit(first, next)) break;
                areSmall_ = true;
            }
        }
        manners_.push_back(manner);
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
        const Manner& manner = manners_[i];
        if (!manner.look) kinds_.push_back({&batch, &manner});
        const uint32_t kind = manner.look ? KindOf(batch, manner) : uint32_t(kinds_.size() - 1);
        ++kinds_[kind].count;
        kindOf_.push_back(kind);
    }
}

uint32_t DrawTogether::KindOf(const DrawBatch& batch, const Manner& manner) {
    const uint64_t both =
        uint64_t(batch.mesh->instanceId()) << 32 ^ uint64_t(batch.subMesh) ^ SumOf(manner.look->constants());
    const size_t mask = places_.size() - 1;
    for (size_t place = both * 0x9E3779B97F4A7C15 >> 40 & mask;; place = (place + 1) & mask) {
        uint32_t& kind = places_[place];
        if (kind) {
            const DrawBatch& first = *kinds_[kind - 1].first;
            if (HaveOneShape(first, batch) && AreLitAlike(first, batch) && LookAlike(*kinds_[kind - 1].manner, manner))
                return kind - 1;
            continue;
        }
        kinds_.push_back({&batch, &manner});
        kind = uint32_t(kinds_.size());
        return kind - 1;
    }
}

// Returns a hash of the values. Most constants are unchanged since the last frame, so hashes are cached.
uint64_t DrawTogether::SumOf(const Constants& constants) {
    Known& known = sums_[constants.stamp % sums_.size()];
    if (std::exchange(known.stamp, constants.stamp) == constants.stamp) return known.sum;
    known.sum = 0;
    for (const Vec4& value : constants.values)
        for (const float each : {value.x, value.y, value.z, value.w})
            known.sum = (known.sum ^ std::bit_cast<uint32_t>(each)) * 0x100000001B3;
    return known.sum;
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
            for (const ShaderProperty& property : kind.manner->shader->properties())
                if (property.instanced >= 0)
                    for (Instance& each : all)
                        (property.instanced ? each.vector : each.color) =
                            kind.manner->look->constants().values[size_t(property.place)];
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
