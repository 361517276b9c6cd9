#include "client/debug/demo/TrapezoidAOIDemo.h"

#include "engine/core/Instantiate.h"
#include "engine/core/Transform.h"
#include "engine/math/Scalar.h"

namespace client {

void TrapezoidAOIDemo::Start() {
    if (sphereTemplate) PlaceMarkers();
    if (camera) MeasureView();
    const float widening = trapezoidBottomHalfLength - trapezoidTopHalfLength;
    trapezoidSideLength = std::hypot(widening, 2 * trapezoidHalfHight);
    if (player && camera) AcquiseTrapezoidPoints();
}

void TrapezoidAOIDemo::PlaceMarkers() {
    for (int i = -sphereLength; i <= sphereLength; ++i)
        for (int j = -sphereWidth; j <= sphereWidth; ++j) {
            SceneObject& marker = Instantiate(*sphereTemplate, {.parent = sphereParent.get()});
            marker.transform().SetPosition({float(i) * sphereLengthInterval, 0, float(j) * sphereWidthInterval});
            marker.transform().SetRotation({});
            sphereList.emplace_back(&marker);
        }
}

void TrapezoidAOIDemo::MeasureView() {
    cameraInitPos = camera->transform().position();
    const float widening = camera->aspect() * std::tan(camera->fieldOfView * kDegToRad / 2);
    trapezoidBottomHalfLength = widening * camera->farPlane;
    if (player) {
        playerZDistance = std::fabs(player->position().z - cameraInitPos.z);
        trapezoidHalfHight = camera->farPlane - camera->nearPlane - playerZDistance;
        trapezoidTopHalfLength = widening * playerZDistance;
        trapezoidOffsetVec.z = trapezoidHalfHight;
    }
    if (!isAOIStart) cameraLastPos = cameraInitPos;
}

void TrapezoidAOIDemo::AcquiseTrapezoidPoints() {
    const Vec3 middle = player->position() + trapezoidOffsetVec;
    const Quat turn = camera->transform().rotation();
    const auto corner = [&](float halfWidth, float halfDepth) {
        return turn * Vec3{middle.x + halfWidth, 0, middle.z + halfDepth};
    };
    trapezoidPoints = {
        corner(-trapezoidTopHalfLength, -trapezoidHalfHight), corner(-trapezoidBottomHalfLength, trapezoidHalfHight),
        corner(trapezoidBottomHalfLength, trapezoidHalfHight), corner(trapezoidTopHalfLength, -trapezoidHalfHight)};
    if (!trapezoidPointsX.empty()) return;
    for (const Vec3& each : trapezoidPoints) {
        trapezoidPointsX.push_back(each.x);
        trapezoidPointsZ.push_back(each.z);
    }
}

void TrapezoidAOIDemo::Update() {
    if (player && camera) CompareCameraRad();
}

void TrapezoidAOIDemo::CompareCameraRad() {
    const Vec3 place = camera->transform().position();
    if (place == cameraLastPos) return;
    cameraLastPos = place;
    AcquiseTrapezoidPoints();
    ShowRangeSphere();
}

void TrapezoidAOIDemo::ShowRangeSphere() {
    for (const Ref<SceneObject>& marker : sphereList)
        if (marker) marker->SetActive(IsPointInTrapezoid(marker->transform().position()));
}

// Returns whether the trapezoid contains the point. Checks the trapezoid's bounding box first, and then both slanted
// sides by comparing slopes.
bool TrapezoidAOIDemo::IsPointInTrapezoid(const Vec3& p) const {
    const auto& [nearLeft, farLeft, farRight, nearRight] = trapezoidPoints;
    for (const Vec3& each : trapezoidPoints)
        if (p == each) return true;
    if (p.z < nearLeft.z || p.z > farLeft.z || p.x < farLeft.x || p.x > farRight.x) return false;
    if ((p.z - farLeft.z) / (p.x - farLeft.x) < (nearLeft.z - farLeft.z) / (nearLeft.x - farLeft.x)) return false;
    return !((p.z - farRight.z) / (p.x - farRight.x) > (farRight.z - nearRight.z) / (farRight.x - nearRight.x));
}

bool TrapezoidAOIDemo::IsPointInTrapezoidByPoly(const Vec3& point) const {
    return Pnpoly(int(trapezoidPointsX.size()), trapezoidPointsX, trapezoidPointsZ, point);
}
bool TrapezoidAOIDemo::IsPointInTrapezoidByRay(const Vec3& point) const {
    return Contains(int(trapezoidPointsX.size()), trapezoidPointsX, trapezoidPointsZ, point);
}

bool TrapezoidAOIDemo::Pnpoly(int count, const std::vector<float>& x, const std::vector<float>& z, const Vec3& point) {
    bool isInside = false;
    const size_t corners = size_t(std::clamp(count, 0, int(std::min(x.size(), z.size()))));
    for (size_t i = 0, before = corners - 1; i < corners; before = i++) {
        const bool crosses = (z[i] > point.z) != (z[before] > point.z);
        if (crosses && point.x < (x[before] - x[i]) * (point.z - z[i]) / (z[before] - z[i]) + x[i])
            isInside = !isInside;
    }
    return isInside;
}
bool TrapezoidAOIDemo::Contains(int count, const std::vector<float>& x, const std::vector<float>& z,
                                const Vec3& point) {
    return Pnpoly(count, z, x, {point.z, 0, point.x});
}

}  // namespace client
