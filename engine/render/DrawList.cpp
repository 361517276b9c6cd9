#include "engine/render/DrawList.h"

#include "engine/core/Lists.h"
#include "engine/core/Log.h"
#include "engine/render/Material.h"
#include "engine/render/SortingLayers.h"

namespace engine {

void DrawBatch::SetMatrix(const Matrix4& matrix) {
    object.matrix = matrix;
    objectStamp = Constants::NextStamp();
    mirrored = matrix.determinant() < 0;
}

// Computes the batch's sort key. It consists of these parts, starting with the highest bits: opaque or blended, sorting
// layer, sorting order, canvas or renderer, queue.
void DrawList::FindOrder(DrawBatch& batch) {
    const int queue = std::clamp(batch.material ? batch.material->queue() : 2000, 0, 8191);
    // UI graphics always count as blended.
    const uint64_t blended = queue > skyQueue || batch.canvas, renderer = !batch.canvas;
    const uint32_t order = uint32_t(batch.sortingOrder) ^ 0x80000000u;
    batch.orderKey = blended << 63 | uint64_t(SortingLayers::Place(batch.sortingLayer)) << 50 | uint64_t(order) << 18 |
                     renderer << 17 | uint64_t(queue) << 4 | 1;
    batch.materialOrder = batch.material ? uint32_t(batch.material->instanceId()) & 0xFFFFF : 0;
}

void DrawList::AddCanvas(DrawBatch& batch) {
    if (!batch.canvas) batch.canvas = DrawBatch::OnCamera;
    FindOrder(batch);
    constexpr uint64_t queueBits = 0x1FFFull << 4;
    entries_.push_back({batch.orderKey & ~queueBits, entries_.size(), &batch});
}

void DrawList::Clear() {
    entries_.clear();
}

void DrawList::Sort() {
    std::sort(entries_.begin(), entries_.end(),
              [](const Entry& a, const Entry& b) { return a.key != b.key ? a.key < b.key : a.detail < b.detail; });
}

static std::vector<CanvasSource*> sources;

CanvasSource::~CanvasSource() {
    CanvasSources::Remove(this);
}
void CanvasSources::Add(CanvasSource* source) {
    sources.push_back(source);
}
void CanvasSources::Remove(CanvasSource* source) {
    std::erase(sources, source);
}
void CanvasSources::Collect(const CanvasView& view, DrawList& list) {
    for (size_t i = 0; i < sources.size(); ++i) try {
            sources[i]->Collect(view, list);
        } catch (const std::exception& e) {
            LogException(e, "canvas");
        }
}

}  // namespace engine
