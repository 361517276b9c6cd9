// What the ground under a creature brings about: marks and sounds of its feet, fog, effects around the camera. Each is
// a component on the creature; scripts add them (MapEventInterface).
#pragma once

#include "client/entity/creature/Creature.h"
#include "client/scene/groundevents/GroundEventConfing.h"

namespace client {

class GroundController : public Component {
public:
    bool isOn = true;
    float CheckTime = 0.3f;  // seconds between two looks at the ground

    BOOST_DESCRIBE_CLASS(GroundController, (Component), (isOn, CheckTime), (), ())

protected:
    enum GroundEventType { fogEvent = 0, cameraEvent = 1, runEvent = 2, soundEvent = 4 };

    // None while it is switched off, or nobody sees the creature.
    Creature* owner() const;
    // The number of the event of a kind where the creature stands.
    virtual int GroundEvent(int type) const;
    bool IsCheckDue();
    // Of a list of the present map, by that number; none where there is no such element.
    template <class T>
    static const T* At(const std::vector<T> GroundEventConfing::* list, int event) {
        const GroundEventConfing* map = MapEvents();
        return map && event >= 0 && event < std::ssize(map->*list) ? &(map->*list)[size_t(event)] : nullptr;
    }

    // At its foot, or beside it, turned as it is. Nothing for 0.
    void PlayAtFoot(int effectID) const;
    void PlayBeside(int effectID, float forward, float right) const;
    static void PlaySound(int soundID);

private:
    static const GroundEventConfing* MapEvents();
    float TimeCounter = 0;
};

}  // namespace client
