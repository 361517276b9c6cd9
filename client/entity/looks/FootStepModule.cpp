/*
 * Moves the audio listener to the creature on each update and reports the position to the map
 * while the creature moves.
 */
#include "client/entity/looks/FootStepModule.h"

#include "client/effects/sound/SoundManager.h"
#include "client/entity/creature/Creature.h"
#include "client/render/grass/ForceMapRenderer.h"
#include "client/scene/live/MapManager.h"

namespace client {

FootStepModule::FootStepModule(Creature& owner) : m_Creature(owner) {
    // Bends the grass under the player's feet, if the map has a force map.
    if (ForceMapRenderer::instance()) owner.sceneObject().GetOrAddComponent<ForceDataSource>();
}

void FootStepModule::UpdateAudioListener() {
    // Compared with a squared distance, so the limit is 0.01 units: a move of 0.02 gives 4e-4 and
    // counts.
    constexpr float squaredStep = 1e-4f;
    const Vec3 position = m_Creature.transform().position();
    SoundManager::UpdateAudioListenerPos(position);
    // Without a last position, this update only stores one.
    const std::optional<Vec3> last = std::exchange(m_LastPos, position);
    if (last && SqrDistance(*last, position) > squaredStep && MapManager::hasInstance())
        MapManager::Instance().UpdateAudioObj(position, 0);
}

}  // namespace client
