/*
 * Fades a model in or out and walks it in or out, both on one clock, m_Now. PlayAnimation starts
 * the two parts and enables the component; Update drives them, and once both are over it ends the
 * fade, disables the component and calls the callback. BeginFade and BeginMove end the previous
 * part before they store a new one, because the stored state is what the model is restored from.
 */
#include "client/actor/animation/AppearAnimationBase.h"

#include "client/actor/animation/ActorAnimationID.h"
#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentBehavior.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace client {

float AppearAnimationBase::TimeOf(AppearAnimationType type) const {
    switch (type) {
        case AppearAnimationType::APPEAR:
            return appearTime;
        case AppearAnimationType::DISAPPEAR:
            return disappearTime;
        case AppearAnimationType::APPEAR_DISAPPEAR:
            return appearTime + disappearTime;
        default:
            return 0;
    }
}

// Returns how much of the model is visible. APPEAR_DISAPPEAR is fully visible after half of the time.
float AppearAnimationBase::ValueAt(AppearAnimationType type, float share) {
    const float at = Clamp01(share);
    switch (type) {
        case AppearAnimationType::APPEAR:
            return at;
        case AppearAnimationType::DISAPPEAR:
            return 1 - at;
        case AppearAnimationType::APPEAR_DISAPPEAR:
            // Rises and falls in a straight line: a share of 0.25 gives 0.5, 0.5 gives 1, and 0.75
            // gives 0.5 again.
            return 1 - std::fabs(2 * at - 1);
        default:
            return 1;
    }
}

void AppearAnimationBase::PlayAnimation(const How& how, Actor& actor, std::function<void()> finishCallBack) {
    // BeginFade uses this component without checking for it. If there is none, nothing starts and
    // the callback is never called.
    if (!GetComponent<AttachmentBehavior>()) return;
    m_FinishCallBack = std::move(finishCallBack);
    m_Now = 0;
    SetEnabled(true);
    BeginFade(how);
    BeginMove(how, actor);
}

// ---- fading

static Strong<Shader> ShaderFor(MaterialAnimationType type) {
    const char* name = type == MaterialAnimationType::Fade       ? "Custom/Character/CH_Fade"
                       : type == MaterialAnimationType::Reappear ? "Custom/Character/CH_Reappear"
                                                                 : nullptr;
    return name ? Shader::Find(name) : nullptr;
}

void AppearAnimationBase::BeginFade(const How& how) {
    // The same fade requested again keeps its renderers and duration. PlayAnimation has set m_Now
    // back to 0, so it runs from its start again.
    if (how.fade == m_Fade.type && how.material == m_Fade.material) return;
    EndFade();
    if (how.fade == AppearAnimationType::NONE || how.material == MaterialAnimationType::None) return;
    const Strong<Shader> shader = ShaderFor(how.material);
    if (!shader)
        return LogError("Unable to get shader for fade effect{}", boost::describe::enum_to_string(how.material, ""));
    m_Fade = {how.fade, how.material, how.fadeTime.value_or(TimeOf(how.fade))};
    GetComponent<AttachmentBehavior>()->materials().GetRendererProxy(
        [&](RendererProxy& proxy) { m_Fade.renderers.emplace_back(proxy, how.material, shader); });
    // Sets the starting look before the first update: 1 for DISAPPEAR, 0 for the two types that
    // begin invisible.
    for (ProxyFade& each : m_Fade.renderers) each.Begin(ValueAt(how.fade, 0));
}
void AppearAnimationBase::EndFade() {
    // m_Fade is already empty when End runs, so calling this twice does no harm. The loop keeps
    // the exchanged value alive, although only its renderers are named.
    for (ProxyFade& each : std::exchange(m_Fade, {}).renderers) each.End();
}

// ---- walking in or out

void AppearAnimationBase::BeginMove(const How& how, Actor& actor) {
    if (how.move == m_Move.type) return;
    // Has to come before the position is saved below. Otherwise a spot halfway through the
    // previous walk would be stored as the model's original place.
    EndMove();
    if (how.move == AppearAnimationType::NONE || actor.hasActiveMountActor()) return;  // a rider moves with its seat
    Transform& root = actor.modelRoot();
    m_Move = {how.move,
              how.moveTime.value_or(TimeOf(how.move)),
              how.speed.value_or(moveSpeed),
              &actor,
              root.parent(),
              root.localPosition(),
              root.localRotation(),
              root.localScale()};
    if (how.moveParent) root.SetParent(how.moveParent, Placement::World);
    // Read after the change of parent, which can alter the local scale. EndMove compares against
    // it to notice a size that was set during the walk.
    m_Move.scaleBelowMoveParent = root.localScale();
    // With speed 2 and time 3 the way is 6. APPEAR starts 6 behind the model's place and arrives
    // there, APPEAR_DISAPPEAR starts 3 behind and ends 3 ahead, and DISAPPEAR starts at the place
    // and ends 6 ahead.
    const float way = m_Move.speed * m_Move.time;
    const float share = how.move == AppearAnimationType::APPEAR             ? 1
                        : how.move == AppearAnimationType::APPEAR_DISAPPEAR ? 0.5f
                                                                            : 0;
    root.SetPosition(root.position() - root.forward() * (way * share));
    actor.SetAnimator(ActorAnimationID::walk, false);
}
void AppearAnimationBase::EndMove() {
    const MovePart last = std::exchange(m_Move, {});
    if (!last.actor) return;
    Transform& root = last.actor->modelRoot();
    // The saved position, rotation and scale are relative to the original parent, so the model
    // goes back below it before they are applied.
    if (last.orgParent && root.parent() != last.orgParent.get()) root.SetParent(last.orgParent.get(), Placement::Local);
    root.SetLocalPosition(last.originalLocalPos);
    root.SetLocalRotation(last.originalLocalRotation);
    // A size that a script has set in the meantime stays.
    if (root.localScale() == last.scaleBelowMoveParent) root.SetLocalScale(last.originalLocalScale);
    // A creature that has begun to walk by itself goes on, and a newer animation stays, such as that of its death.
    const bool walks = last.actor->owner() && last.actor->owner()->StateIsMoving();
    if (!walks && last.actor->ModelAniamtionID() == ActorAnimationID::walk)
        last.actor->SetAnimator(ActorAnimationID::stand, false);
}

// ---- updates

void AppearAnimationBase::Update() {
    m_Now += Time::delta();
    // A time of 0 counts as finished at once, which also avoids dividing by it. If the walk lasts
    // longer than the fade, ValueAt clamps the share and the final look holds.
    for (ProxyFade& each : m_Fade.renderers) each.Lerp(ValueAt(m_Fade.type, m_Fade.time > 0 ? m_Now / m_Fade.time : 1));
    // Checked before the step below, so that a walk whose time is up is put back instead of moving
    // once more.
    if (m_Now > m_Move.time) EndMove();
    if (m_Move.actor) {
        Transform& root = m_Move.actor->modelRoot();
        root.SetPosition(root.position() + root.forward() * (m_Move.speed * Time::delta()));
    }
    // Waits until both the fade and the movement have ended: EndFade makes a model that has faded out visible again.
    if (m_Now <= m_Fade.time || m_Move.actor) return;
    EndFade();
    SetEnabled(false);
    // Comes last and empties the member first, so the callback may call PlayAnimation: the new
    // callback isn't overwritten, and the component isn't disabled again afterwards.
    if (const auto call = std::exchange(m_FinishCallBack, nullptr)) call();
}

void AppearAnimationBase::OverAnimation() {
    // Dropped, not called: breaking the animation off doesn't count as finishing it.
    m_FinishCallBack = nullptr;
    EndFade();
    EndMove();
    SetEnabled(false);
}

}  // namespace client
