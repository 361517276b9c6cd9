// Base class for reactions to the ground under a creature: footmarks, step sounds, fog, effects at the camera. Each is
// a component of the creature; scripts add them (MapEventInterface).
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/scene/groundevents/GroundEventConfing.h"

namespace client {

class GroundController : public Component {
public:
    bool isOn = true;
    float CheckTime = 0.3f;  // seconds between two checks of the ground

    BOOST_DESCRIBE_CLASS(GroundController, (Component), (isOn, CheckTime), (), ())

protected:
    enum GroundEventType { fogEvent = 0, cameraEvent = 1, runEvent = 2, soundEvent = 4 };

    // Returns the component's creature, or null while the component is switched off or the creature isn't visible.
    Creature* owner() const;
    // Returns which ground event of this type is at the creature's position, as an index into the lists of the map's
    // `GroundEventConfing`.
    virtual int GroundEvent(int type) const;
    bool IsCheckDue();
    // Returns the entry for an event from a list of the current map's configuration, or null if there is none.
    template <class T>
    static const T* At(const std::vector<T> GroundEventConfing::* list, int event) {
        const GroundEventConfing* map = MapEvents();
        return map && event >= 0 && event < std::ssize(map->*list) ? &(map->*list)[size_t(event)] : nullptr;
    }

    // Play an effect at the creature's foot, or at an offset from it, with the creature's rotation. Do nothing if
    // `effectID` is 0.
    void PlayAtFoot(int effectID) const;
    void PlayBeside(int effectID, float forward, float right) const;
    static void PlaySound(int soundID);

private:
    static const GroundEventConfing* MapEvents();
    float TimeCounter = 0;
};

}  // namespace client
