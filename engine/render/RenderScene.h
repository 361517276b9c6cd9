// All renderers that are on, kept in rows for quick culling. The engine's own; renderers report to it.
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

    // Takes in what moved and changed since the last call.
    void Update();
    // Another whenever what Collect gave out may no longer be there: renderers came, went or changed, or another camera
    // has looked meanwhile.
    uint64_t edition() const;
    // What the camera sees.
    void Collect(const Camera& camera, DrawList& list);
    // Of what is drawn with this material, only that counts which is inside a view, too: projection * view.
    void SetWindow(const Material* material, const std::optional<Matrix4>& view) {
        windowed_ = material;
        window_ = view;
    }
    size_t size() const { return rows_.size(); }

private:
    struct Row {
        Bounds bounds;
        uint32_t layer = 0;  // as a bit
        bool isLeftOutInPart = false;
    };
    void Follow(Renderer& renderer, const Transform& transform);
    void Unfollow(Renderer& renderer);
    void Rebuild(Renderer& renderer);
    // See WhatCamerasNeed.cpp.
    static bool IsLeftOutInPart(Renderer& renderer);
    void LeaveOut(Renderer& renderer, const Row& row, const Camera& camera) const;

    std::vector<Row> rows_;
    std::vector<Renderer*> renderers_;  // of the same rows
    std::vector<Ref<Renderer>> changed_;
    std::vector<Renderer*> followers_;    // by the slot of the transform they follow: the first of a chain
    const Material* windowed_ = nullptr;  // only compared
    std::optional<Matrix4> window_;
    uint64_t edition_ = 0;
    uint32_t layersSeen_ = 0;
    uint64_t meshesSeen_ = 0, orderSeen_ = 0, lightmapsSeen_ = 0;
};

}  // namespace engine
