// Shows which positions of a grid lie in the part of the ground that the camera sees. That is a trapezoid, narrow at
// the player and wide at the far end. Markers outside it are hidden.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/render/Camera.h"

namespace client {

class TrapezoidAOIDemo : public Component {
public:
    bool isAOIStart = false;
    Ref<Camera> camera;
    Ref<Transform> player;
    float trapezoidTopHalfLength = 5, trapezoidBottomHalfLength = 10, trapezoidHalfHight = 12.5f;
    Vec3 trapezoidOffsetVec;  // offset of the trapezoid's centre from the player
    Ref<Transform> sphereParent;
    Ref<SceneObject> sphereTemplate;
    int sphereLength = 10, sphereWidth = 10;  // markers on each side of the centre, along x and z
    float sphereLengthInterval = 2, sphereWidthInterval = 2;

    void AcquiseTrapezoidPoints();
    void CompareCameraRad();  // updates the trapezoid if the camera has moved
    void ShowRangeSphere();
    bool IsPointInTrapezoid(const Vec3& point) const;
    // Two other ways to test whether the trapezoid contains a point. Both use its initial corners, even if the camera
    // has moved.
    bool IsPointInTrapezoidByPoly(const Vec3& point) const;
    bool IsPointInTrapezoidByRay(const Vec3& point) const;
    // Return whether a polygon contains the point. They count the sides crossed by a ray along x (Pnpoly) or along z
    // (Contains).
    static bool Pnpoly(int count, const std::vector<float>& x, const std::vector<float>& z, const Vec3& point);
    static bool Contains(int count, const std::vector<float>& x, const std::vector<float>& z, const Vec3& point);

    const std::array<Vec3, 4>& corners() const { return trapezoidPoints; }
    const std::vector<Ref<SceneObject>>& markers() const { return sphereList; }

    void Start() override;
    void Update() override;

    BOOST_DESCRIBE_CLASS(TrapezoidAOIDemo, (Component),
                         (isAOIStart, camera, player, trapezoidTopHalfLength, trapezoidBottomHalfLength,
                          trapezoidHalfHight, trapezoidOffsetVec, sphereParent, sphereTemplate, sphereLength,
                          sphereWidth, sphereLengthInterval, sphereWidthInterval, AcquiseTrapezoidPoints,
                          IsPointInTrapezoid),
                         (), (trapezoidSideLength, playerZDistance))

private:
    void PlaceMarkers();
    void MeasureView();

    float trapezoidSideLength = 0, playerZDistance = 0;
    Vec3 cameraLastPos, cameraInitPos;
    std::array<Vec3, 4> trapezoidPoints;  // near left, far left, far right, near right
    std::vector<float> trapezoidPointsX, trapezoidPointsZ;
    std::vector<Ref<SceneObject>> sphereList;
};

}  // namespace client
