#include "client/figures/showcase/CSGUI3DCircularDisplayStandUIComponent.h"

#include "client/entity/world/EntityDefines.h"
#include "engine/core/Instantiate.h"
#include "engine/core/Time.h"

namespace client {

using Carousel = CSGUI3DCircularDisplayStandUIComponent;

void Carousel::Awake() {
    if (!showcase() || !displayCenterTransform) return;
    m_showcase->m_displayStand.clear();
    for (auto* each : displayCenterTransform->sceneObject().GetComponentsInChildren<CSGUI3DDisplayStand>())
        m_showcase->AddDisplayStand(*each);
}

// ---- the stands

void Carousel::DestroyAllDisplayStand() {
    if (!showcase()) return;
    for (size_t i = 0; i < m_showcase->m_displayStand.size(); ++i)
        if (m_showcase->m_displayStand[i]) m_showcase->m_displayStand[i]->DestroyAllLoaded();
}

void Carousel::Set3DDisplayStandNum(int num) {
    if (!showcase()) return;
    m_ActiveNum = num;
    DestroyAllDisplayStand();
    const std::vector<Vec3> places = EntityDefines::GetOneCirclePositionList(radius, num);
    for (size_t i = 0; i < places.size(); ++i) PlaceStand(int(i), places[i]);
    // restarts the automatic turning, which stops when there are no stands
    if (m_AutoRotate && !m_StartRotate) WaitForNextStep();
}
void Carousel::PlaceStand(int index, const Vec3& place) {
    if (CSGUI3DDisplayStand* present = stand(index)) return present->transform().SetLocalPosition(place);
    if (!displayStandTemplate || !displayCenterTransform) return;
    CSGUI3DDisplayStand& made = Instantiate(*displayStandTemplate, {.parent = displayCenterTransform.get()});
    made.SetName(fmt::format("DisplayStand_{}", index));
    made.transform().SetLocalPosition(place);
    made.transform().SetLocalRotation(Quat::identity);
    made.sceneObject().SetActive(true);
    m_showcase->AddDisplayStand(made);
}

// ---- turning

void Carousel::MoveToFrontByIndex(int index, bool immediately) {
    const CSGUI3DDisplayStand* front = index >= 0 && index < m_ActiveNum ? stand(index) : nullptr;
    if (!front || !displayCenterTransform || !lookAtTransform) return;
    m_CurrentIndex = index;
    // The height of the viewer doesn't matter: the stands only turn around the vertical axis.
    const auto wayTo = [this](const Transform& place) {
        const Vec3 way = displayCenterTransform->InverseTransformPoint(place.position());
        return Vec3{way.x, 0, way.z};
    };
    const float angle = SignedAngle(wayTo(front->transform()), wayTo(*lookAtTransform), Vec3::up);
    m_OriginalQuaternion = displayCenterTransform->localRotation();
    m_TargetQuaternion = Quat::Euler(0, angle, 0);
    m_StartTime = Time::exactTime();
    const bool wasTurning = std::exchange(m_StartRotate, !immediately);
    if (!immediately) return;
    displayCenterTransform->SetLocalRotation(m_OriginalQuaternion * m_TargetQuaternion);
    if (wasTurning) EndTurn();
}

void Carousel::Update() {
    if (!m_StartRotate || !displayCenterTransform) return;
    const float share = duration > 0 ? curve.Evaluate(float(Time::exactTime() - m_StartTime) / duration) : 1;
    displayCenterTransform->SetLocalRotation(m_OriginalQuaternion * Lerp(Quat::identity, m_TargetQuaternion, share));
    if (share >= 1) EndTurn();
}
void Carousel::EndTurn() {
    m_StartRotate = false;
    if (m_AutoRotate) WaitForNextStep();
    m_MoveCompleteCallback(m_CurrentIndex);
}

void Carousel::StartAutoRotate(float interval, bool reverse) {
    StopAutoRotate();
    m_Interval = interval;
    m_AutoRotate = true;
    m_Reverse = reverse;
    WaitForNextStep();
}
void Carousel::StopAutoRotate() {
    m_AutoRotate = false;
    m_DelayCoroutine.Stop();
}
// Selects the next stand after the interval. Each turn restarts the wait, so that only one runs at a time.
void Carousel::WaitForNextStep() {
    m_DelayCoroutine.Stop();
    m_DelayCoroutine = StartSequence(MoveOneStep());
}

Sequence Carousel::MoveStep(int step) {
    co_await Seconds(m_Interval);
    if (m_ActiveNum > 0) MoveToFrontByIndex((m_CurrentIndex + step + m_ActiveNum) % m_ActiveNum, false);
}

}  // namespace client
