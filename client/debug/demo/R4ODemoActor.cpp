#include "client/debug/demo/R4ODemoActor.h"

#include "client/actor/animation/ActorAnimControl.h"
#include "client/render/R4OSystem.h"
#include "client/render/grass/ForceMapRenderer.h"
#include "client/render/terrain/R4OCameraEffectZone.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/render/ShapeObject.h"

namespace client::R4OSupport::SceneNavigation {

void R4ODemoBodyParent::Start() {
    if (!m_Animator) m_Animator = sceneObject().GetComponentInChildren<Animator>(true);
}
void R4ODemoBodyParent::PlayAction(const std::string& state) {
    const bool isReady = m_Animator && m_Animator->isInitialized() && m_Animator->layerCount() > 0;
    if (isReady && !m_Animator->GetCurrentState(0).IsName(state)) m_Animator->Play(state);
}

// ---- the actor

void R4ODemoActor::Start() {
    ForceDataTarget::SetTarget(&transform());
    controller = GetComponent<CharacterController>();
    m_Body = sceneObject().GetComponentInChildren<R4ODemoBodyParent>(true);
    if (simpleMode && controller) controller->SetEnabled(false);
    if (autoRendererLayer)
        for (Renderer* each : sceneObject().GetComponentsInChildren<Renderer>(true))
            each->sceneObject().SetLayer(R4OGlobals::shadowCasterLayer);
    StandInForHero();
    Animator* animator = sceneObject().GetComponentInChildren<Animator>(true);
    if (animator) animator->sceneObject().GetOrAddComponent<ActorAnimControl>();
}

// Makes camera effects use the actor's position. After the actor is destroyed, they use the position from the previous
// `detectCenterFunc` again.
void R4ODemoActor::StandInForHero() {
    R4OCameraEffectZoneManager::detectCenterFunc =
        [self = Ref<R4ODemoActor>(this), before = R4OCameraEffectZoneManager::detectCenterFunc](Vec3& center) {
            if (!self) return before && before(center);
            center = self->transform().position();
            return true;
        };
}

void R4ODemoActor::LateUpdate() {
    simpleMode ? UpdateSimple() : UpdateController();
}

void R4ODemoActor::UpdateSimple() {
    const Camera* eye = Camera::main();
    RaycastHit hit;
    if (eye && Input::IsMouseHeld(0) && GetHit(eye->ScreenRay(Input::mousePosition()), hit)) SetTarget(hit.point);
    if (Input::IsMouseUp(1)) SetTarget(transform().position());
    if (!m_TargetPositionSet) return;
    if (IsThere()) return Play("ready");
    const Vec3 ahead = m_TargetPosition - transform().position();
    if (ahead.xz().sqrLength() > 0) transform().SetForward({ahead.x, 0, ahead.z});
    transform().SetPosition(MoveTowards(transform().position(), m_TargetPosition, MoveSpeed * Time::delta()));
    Play("walk");
}

void R4ODemoActor::UpdateController() {
    const Camera* eye = Camera::main();
    RaycastHit hit;
    if (eye && Input::IsMouseUp(0) && Physics::Raycast(eye->ScreenRay(Input::mousePosition()), 100, hit)) {
        m_TargetPosition = hit.point;
        transform().LookAt(hit.point);
    }
    if (m_TargetPosition == Vec3::zero || IsThere()) return Play("ready");
    Vec3 direction = m_TargetPosition - transform().position();
    if (direction.sqrLength() > 1) direction = direction.normalized();
    Walk(direction * MoveSpeed * Time::delta());
    Play("walk");
}

void R4ODemoActor::SetTarget(const Vec3& place) {
    m_TargetPositionSet = true;
    m_TargetPosition = place;
    if (createMarker && !m_TargetMarker) CreateMarker();
    if (m_TargetMarker) m_TargetMarker->transform().SetPosition(place);
}

bool R4ODemoActor::IsThere() const {
    return int(Distance(transform().position(), m_TargetPosition)) < 1;
}

// Moves the actor by `step`, but not beyond its target, and places it on the ground.
void R4ODemoActor::Walk(const Vec3& step) {
    const Vec3 from = transform().position();
    Vec3 to = MoveTowards(from, {m_TargetPosition.x, from.y, m_TargetPosition.z}, step.xz().length());
    const float knee = controller ? controller->stepOffset + controller->height : 2;
    for (const RaycastHit& hit : Physics::RaycastAll({to + Vec3::up * knee, Vec3::down}, 100))
        // hits are sorted from the farthest to the nearest, so the topmost ground wins
        if (hit.collider.get() != controller.get()) to.y = hit.point.y;
    transform().SetPosition(to);
}

void R4ODemoActor::Play(const char* state) {
    if (m_Body) m_Body->PlayAction(state);
}

void R4ODemoActor::CreateMarker() {
    m_TargetMarker = &CreateShape(ShapeKind::Sphere);
    if (Collider* shape = m_TargetMarker->GetComponent<Collider>()) shape->SetEnabled(false);
    const Strong<Material> red = MakeAsset<Material>(Shader::Find("Unlit/Color"));
    red->SetColor("_Color", Color::red);
    m_TargetMarker->GetComponent<Renderer>()->SetSharedMaterial(red.get());
}

// ---- the camera's target

VirtualCamera* R4ODemoCineCameraLocator::activeCamera() {
    return CameraRig::cameras().empty() ? nullptr : CameraRig::cameras().front();
}
void R4ODemoCineCameraLocator::Update() {
    VirtualCamera* camera = activeCamera();
    if (!camera || &camera->type() != &TypeOf<VirtualCamera>()) return;
    camera->SetLookAt(&transform());
    camera->SetFollow(&transform());
}
void R4ODemoCineCameraLocator::OnGUI() {
    if (const VirtualCamera* camera = activeCamera()) Box("Current VirtualCamera : " + camera->name());
}

}  // namespace client::R4OSupport::SceneNavigation
