// Flashes a model when it is hit, and fades models in and out.
#include "client/actor/model/Actor.h"
#include "client/actor/slots/AttachmentSlot.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/stateeffects/MaterialModifiers.h"
#include "client/entity/stateeffects/StateEffectManager.h"

namespace client {

void StateEffectManager::EnableFlashEffect() {
    const AttachmentSlot* body =
        m_Creature.hasActor() ? m_Creature.actor()->GetAttachmentSlot(eBodyParts::BODY) : nullptr;
    if (!body || !body->currentAttachmentConfig() || !body->isRenderBodyReady() || HasEffectSlot(eFlashModifier))
        return;
    const SharedList<float> args = body->currentAttachmentConfig()->GetFlashArgs();  // kind, seconds to rise, seconds
                                                                                     // to fall
    if (args.size() < 3) return;
    std::shared_ptr<FlashBase> flash;
    if (int(args[0]) == 0)
        flash = StateEffectBase::AllocEffectState<StateEffectFlashColor>();
    else if (int(args[0]) == 1)
        flash = StateEffectBase::AllocEffectState<StateEffectFlashRim>();
    else
        flash = StateEffectBase::AllocEffectState<StateEffectFlashRimMTL>();
    flash->SetDuration(args[1], args[2]);
    EnableState(std::move(flash));
}

bool StateEffectManager::supportsFades() const {
    const VisiblityModule* visibility = m_Creature.hasActor() ? m_Creature.visiblityModule() : nullptr;
    return visibility && visibility->supportAlphaModifier;
}
template <class Kind, class Setup>
void StateEffectManager::Fade(bool replace, Setup setup) {
    auto fade = StateEffectBase::AllocEffectState<Kind>();
    if (!supportsFades() || (!replace && HasEffectSlot(fade->slotID()))) return;
    setup(*fade);
    EnableState(std::move(fade));
}
void StateEffectManager::EnableFadeIn(float duration, bool replace) {
    Fade<FadeInMaterialModifier>(replace, [=](auto& fade) { fade.SetDuration(duration); });
}
void StateEffectManager::EnableFadeOut(float duration, bool replace, bool restoreWhenFinish) {
    Fade<FadeOutMaterialModifier>(replace, [=](auto& fade) {
        fade.SetDuration(duration);
        fade.restoreShaderWhenFinish = restoreWhenFinish;
    });
}
void StateEffectManager::EnableGridFadeIn(float duration, bool replace) {
    if (m_Creature.hasActor() && m_Creature.actor()->IsBodyReady())
        Fade<EffectStateGridFade>(replace, [=](auto& fade) { fade.SetParams(duration, 0, 1); });
}
void StateEffectManager::EnableGridFadeOut(float duration, bool replace, bool) {
    if (m_Creature.hasActor() && m_Creature.actor()->IsBodyReady())
        Fade<EffectStateGridFade>(replace, [=](auto& fade) { fade.SetParams(duration, 1, 0); });
}
// Changes how much of the surface is drawn. Does nothing while the model is fading in or out; BodiesInTheWay calls this
// in every frame.
void StateEffectManager::SeeThrough(float share) {
    const StateEffectPtr running = FindSlot(eGridFade);
    if (auto* seenThrough = dynamic_cast<EffectStateSeenThrough*>(running.get()))
        seenThrough->share = share;
    else if (share < 1)
        Fade<EffectStateSeenThrough>(false, [=](auto& fade) { fade.share = share; });
}
void StateEffectManager::EnableDissolve(float duration, bool RestoreWhenFinish) {
    Fade<DissolveMaterialModifier>(true, [=](auto& fade) {
        fade.SetDuration(duration);
        fade.restoreShaderWhenFinish = RestoreWhenFinish;
    });
}
void StateEffectManager::EnableReappear(float duration, const Color& edgeColor, float edgeWidth) {
    Fade<ReappearShaderlModifier>(true, [&](auto& fade) {
        fade.SetDuration(duration);
        fade.EdgeColor = edgeColor;
        fade.EdgeWidth = edgeWidth;
    });
}

}  // namespace client
