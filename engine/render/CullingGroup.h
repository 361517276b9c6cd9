// Tells which of many spheres a camera sees, and how far away they are, whenever that changes.
//
//     auto spheres = std::make_shared<std::vector<BoundingSphere>>(...);
//     CullingGroup trees;
//     trees.SetSpheres(spheres);                    // shared: whoever moves a sphere moves it here
//     trees.SetCount(int(spheres->size()));
//     trees.SetDistances({20, 60});                 // bands 0, 1, and 2 for everything beyond
//     trees.SetTargetCamera(camera);
//     trees.onStateChanged = [](const CullingGroupEvent& event) { ... };
//
// Worked out just before the target camera looks for what it draws; nothing while that camera is off. At first every
// sphere counts as invisible and in band 0.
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
    // Also for a change of band while the sphere is invisible.
    std::function<void(const CullingGroupEvent&)> onStateChanged;

    CullingGroup();
    ~CullingGroup();
    CullingGroup(const CullingGroup&) = delete;

    // What is known of each number stays: a larger array for the same spheres tells only what has changed since.
    void SetSpheres(std::shared_ptr<std::vector<BoundingSphere>> spheres);
    void SetCount(int count);
    int count() const { return int(states_.size()); }
    void SetDistances(std::vector<float> distances) { distances_ = std::move(distances); }  // ascending
    // From where distances are measured: a transform, else a point.
    void SetReference(Transform* transform) { reference_ = transform, followsReference_ = true; }
    void SetReference(const Vec3& point) { point_ = point, followsReference_ = false; }
    void SetTargetCamera(Camera* camera) { camera_ = camera; }
    Camera* targetCamera() const { return camera_.get(); }

    bool IsVisible(int index) const;
    int Distance(int index) const;
    // The last sphere moves into the gap, with what is known of it.
    void EraseSwapBack(int index);

    static void UpdateFor(Camera& camera);

private:
    struct State {
        bool visible = false;
        int band = 0;
    };
    void Update();
    bool Tell(const CullingGroupEvent& event);  // false: the listener ended this group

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
