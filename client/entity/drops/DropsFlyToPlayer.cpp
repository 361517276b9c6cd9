// Drops that only show what the player got fly to him after a moment, with a trace behind them.
#include "client/effects/flight/EffectMoves.h"
#include "client/effects/play/EffectObject.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/entity/drops/DropObject.h"
#include "client/entity/drops/DropObjectInterface.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/config/OptionInterface.h"

namespace client {

void ClientDropObject::OnInitVisible() {
    DoVisible(false);
    Later(m_Delay, [this] {
        Project(DropObjectInterface::dropObjectBallisticMovement,
                DropObjectInterface::dropObjectBallisticMovementSpeed);
    });
}

static int First(const SharedList<int>& effects) {
    return effects.empty() ? 0 : effects[0];
}

void DropObjectBase::Project(const std::string& effectMovement, float speed) {
    const Creature* player = EntityManager::MainPlayer();
    const int trace = m_OutfitConfig ? First(m_OutfitConfig->trace_effect) : 0;
    if (trace > 0 && player)
        DropObjectInterface::ProjectTracer(*player, transform(), effectMovement, speed, trace,
                                           First(m_OutfitConfig->hit_effect));
    CommandDead(false, 0, 0);
}

void DropObjectInterface::ProjectTracer(const Creature& target, const Transform& source,
                                        const std::string& effectMovement, float effectSpeed, int effectId,
                                        int hitEffectId) {
    const Vec3 from = source.position(), to = target.GetPosition3D();
    if (Distance(from, to) < OptionInterface::DropObject_min_proj_dist) return;
    IEffectManager& effects = *EffectSystemLocator::effectManager;
    EffectObject* trace = nullptr;
    if (!effects.PlayEffect(trace, effectId, 0, from, 0, LifeTimeType::Loop)) return;
    EffectMoveBase* flight =
        EffectMoveCreator::Create(*trace, effectMovement, from, to, nullptr, target.creaturePtr(), 1, 0, effectSpeed);
    if (!flight) return trace->RequestSleep(true);
    const auto end = [life = trace->ThisWeakPtr()] {
        if (life->IsVaild()) life->RequestSleep(true);
    };
    flight->onCollision = [end, hitEffectId](const Vec3& place) {
        end();
        EffectObject* hit = nullptr;
        if (hitEffectId != 0) EffectSystemLocator::effectManager->PlayEffect(hit, hitEffectId, 0, place);
    };
    flight->onTimeout = [end](const Vec3&) { end(); };
    flight->Run();
}

}  // namespace client
