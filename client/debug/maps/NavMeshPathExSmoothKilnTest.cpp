/*
 * Places two end points on the navigation mesh, calculates the path between them and smooths it,
 * then shows both versions. FindPath does the work on request and leaves the result in m_Path,
 * together with small marker objects as children of this one. Update draws lines from m_Path each
 * frame, so they don't follow the end points until FindPath runs again.
 */
#include "client/debug/maps/NavMeshPathExSmoothKilnTest.h"

#include "client/frame/config/SceneDefault.h"
#include "client/render/DebugLines.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"

namespace client {
namespace {

// Moves an object onto the navigation mesh. Returns false if the mesh is more than a metre away.
bool PutOnMesh(Transform& transform) {
    // The ray starts 500 above the object and is 1000 long, so it finds ground up to 500 above or
    // below. If it hits nothing, the object stays where it is and the mesh is searched from there.
    RaycastHit ground;
    if (Physics::Raycast({transform.position() + Vec3::up * 500, Vec3::down}, 1000, ground,
                         1 << SceneDefault::LAYER_NAV))
        transform.SetPosition(ground.point);
    NavHit mesh;
    if (!Navigation::SamplePosition(transform.position(), mesh, 1)) return false;
    transform.SetPosition(mesh.position);
    return true;
}

void Mark(Transform& parent, const std::string& name, Mesh& shape, const Vec3& place) {
    SceneObject& mark = SceneObject::Create(name, &parent);
    mark.transform().SetPosition(place);
    mark.transform().SetLocalScale(Vec3::one * 0.1f);
    mark.AddComponent<MeshRenderer>().SetMesh(&shape);
}

// Raises the line by one metre, so that it doesn't run inside the ground. The markers stay at the
// true corners.
void Lift(const std::vector<Vec3>& corners, const Color& color) {
    std::vector<Vec3> lifted;
    for (const Vec3& corner : corners) lifted.push_back(corner + Vec3::up);
    DebugLines::Polyline(lifted, color);
}

}  // namespace

void NavMeshPathExSmoothKilnTest::FindPath() {
    // The old markers go first, even if no new path can be calculated. In that case m_Path keeps
    // its previous corners, and Update goes on drawing them.
    for (Transform* mark : transform().children()) Destroy(mark->sceneObject());
    // The ends are moved one after the other: if the target is too far from the mesh, the source
    // has already been moved.
    if (!sourceTransform || !targetTransform || !PutOnMesh(*sourceTransform) || !PutOnMesh(*targetTransform)) return;
    Navigation::CalculatePath(sourceTransform->position(), targetTransform->position(), m_Path.Path());
    m_Path.ResetPath();
    m_Path.SmoothPath();
    const std::vector<Vec3>&found = m_Path.Path().corners, &smooth = m_Path.corners();
    // The names tell the two sets apart in the object tree: "0", "1" for the engine's corners,
    // "s0", "s1" for the smoothed ones.
    for (size_t i = 0; i < found.size(); ++i) Mark(transform(), std::to_string(i), Mesh::sphere(), found[i]);
    for (size_t i = 0; i < smooth.size(); ++i) Mark(transform(), fmt::format("s{}", i), Mesh::cube(), smooth[i]);
}

void NavMeshPathExSmoothKilnTest::Update() {
    Lift(m_Path.Path().corners, {1, 0.92156863f, 0.015686275f, 1});
    Lift(m_Path.corners(), Color::white);
}

}  // namespace client
