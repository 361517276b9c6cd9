// Reports whenever one of many spheres enters or leaves a camera's view, or changes its distance band.
//
//     auto spheres = std::make_shared<std::vector<BoundingSphere>>(...);
//     CullingGroup trees;
//     trees.SetSpheres(spheres);                    // shared: to move a sphere, change it in this array
//     trees.SetCount(int(spheres->size()));
//     trees.SetDistances({20, 60});                 // bands 0, 1, and 2 for everything beyond
//     trees.SetTargetCamera(camera);
//     trees.onStateChanged = [](const CullingGroupEvent& event) { ... };
//
// Updated just before the target camera collects what it draws, and not at all while that camera is disabled. At first,
// every sphere counts as invisible and in band 0.
#pragma once

#include "engine/core/Transform.h"
#include "engine/math/Shapes.h"

namespace engine {

class Camera;

struct BoundingSphere {
    Vec3 position;
    float radius = 1;
};

struct CullingGroupEvent {
    int index = 0;
    bool isVisible = false, wasVisible = false;
    int currentDistance = 0, previousDistance = 0;

    bool hasBecomeVisible() const { return isVisible && !wasVisible; }
    bool hasBecomeInvisible() const { return !isVisible && wasVisible; }
};

class CullingGroup {
public:
    bool enabled = true;
    // Called for each change. Changes of the distance band are also reported for invisible spheres.
    std::function<void(const CullingGroupEvent&)> onStateChanged;

    CullingGroup();
    ~CullingGroup();
    CullingGroup(const CullingGroup&) = delete;

    // Sets the spheres. The state of each index is kept: after a larger array with the same spheres is set, only real
    // changes are reported.
    void SetSpheres(std::shared_ptr<std::vector<BoundingSphere>> spheres);
    void SetCount(int count);
    int count() const { return int(states_.size()); }
    // the limits between the distance bands, in ascending order
    void SetDistances(std::vector<float> distances) { distances_ = std::move(distances); }
    // The position from which distances are measured: that of a transform, or a fixed point.
    void SetReference(Transform* transform) {
        reference_ = transform;
        followsReference_ = true;
    }
    void SetReference(const Vec3& point) {
        point_ = point;
        followsReference_ = false;
    }
    void SetTargetCamera(Camera* camera) { camera_ = camera; }
    Camera* targetCamera() const { return camera_.get(); }

    bool IsVisible(int index) const;
    int Distance(int index) const;
    // Removes a sphere. The last one takes over its index and keeps its own state.
    void EraseSwapBack(int index);

    static void UpdateFor(Camera& camera);

private:
    struct State {
        bool visible = false;
        int band = 0;
    };
    void Update();
    // calls the listener; returns false if the listener has destroyed this group
    bool Tell(const CullingGroupEvent& event);

    std::shared_ptr<std::vector<BoundingSphere>> spheres_;
    std::vector<State> states_;
    std::vector<float> distances_;
    Ref<Transform> reference_;
    Vec3 point_;
    bool followsReference_ = false;
    Ref<Camera> camera_;
    std::shared_ptr<int> life_ = std::make_shared<int>();
};

}  // namespace engine
