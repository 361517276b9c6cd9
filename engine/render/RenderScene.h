// All enabled renderers, stored in arrays for fast culling. Internal to the engine; renderers register themselves.
#pragma once

#include "engine/core/Transform.h"
#include "engine/render/DrawList.h"

namespace engine {

class Renderer;

class RenderScene {
public:
    static RenderScene& current();

    void Add(Renderer& renderer);
    void Remove(Renderer& renderer);
    void NoteChange(Renderer& renderer);
    void SetBounds(const Renderer& renderer, const Bounds& bounds);

    // Applies everything that has moved or changed since the last call.
    void Update();
    // Changes whenever the batches that Collect added may no longer be valid: renderers were added, removed or changed,
    // or Collect was called again.
    uint64_t edition() const;
    // Adds everything that the camera sees to the list.
    void Collect(const Camera& camera, DrawList& list);
    // Adds everything on these layers that casts a shadow into `area`, a box in the space of the light, and shrinks the
    // area to the part that has shadows. Returns false if there is none.
    bool CollectCasters(const Camera& camera, int layers, const Matrix4& toLight, Bounds& area, DrawList& list);
    // Restricts what is drawn of large meshes with this material: only blocks that are inside both the camera's view
    // and this second one (projection * view). An empty optional removes the restriction.
    void SetWindow(const Material* material, const std::optional<Matrix4>& view) {
        windowed_ = material;
        window_ = view;
    }
    size_t size() const { return rows_.size(); }

private:
    struct Row {
        Bounds bounds;
        uint32_t layer = 0;  // render layer as a bit mask
        bool isLeftOutInPart = false;
    };
    void Follow(Renderer& renderer, const Transform& transform);
    void Unfollow(Renderer& renderer);
    void Rebuild(Renderer& renderer);
    // Returns whether cameras may draw only a part of this renderer: a simpler mesh, or only the blocks in view. See
    // WhatCamerasNeed.cpp.
    static bool IsLeftOutInPart(Renderer& renderer);
    void LeaveOut(Renderer& renderer, const Row& row, const Camera& camera, bool isInView = true) const;

    std::vector<Row> rows_;
    std::vector<Renderer*> renderers_;  // parallel to `rows_`
    std::vector<Ref<Renderer>> changed_;
    // The renderers, by the slot of the transform that they follow. Each entry starts a linked list.
    std::vector<Renderer*> followers_;
    const Material* windowed_ = nullptr;  // the material given to SetWindow; only compared, never dereferenced
    std::optional<Matrix4> window_;
    uint64_t edition_ = 0;
    uint32_t layersSeen_ = 0;
    uint64_t meshesSeen_ = 0, orderSeen_ = 0, lightmapsSeen_ = 0;
};

}  // namespace engine
