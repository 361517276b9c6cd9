// What the map's ground does beside the marks of feet: puffs while running, the sound of what one walks or rides on,
// an effect around the camera. `GroundEventConfing` of the map says what, by the ground's event.
#pragma once

#include "client/entity/groundevents/GroundController.h"

namespace client {

class MapEvent_Ground_RunEffectControl : public GroundController {
public:
    void ShowFootEffect(int index);
    void ShowFootEffect(float forward, float right, int index);
    BOOST_DESCRIBE_CLASS(MapEvent_Ground_RunEffectControl, (GroundController),
                         ((void(int))ShowFootEffect, (void(float, float, int))ShowFootEffect), (), ())

private:
    int FindEffect(int index) const;  // 0 for none
};

class MapEvent_Ground_EnvirSoundControler : public GroundController {
public:
    void PlayGroundSound();
    // Of a row of the sound index: what it has for a model, else its default; -1 for unknown rows.
    static int GetSoundIndex(int soundIndex, int modelID);
    BOOST_DESCRIBE_CLASS(MapEvent_Ground_EnvirSoundControler, (GroundController), (PlayGroundSound), (), ())

private:
    int GetOwnerModelId(const Creature& creature) const;  // of its mount while it rides
};

class MapEvent_Ground_CameraEffectControler : public GroundController {
public:
    void LateUpdate() override;
    void OnDestroy() override { Hide(); }
    BOOST_DESCRIBE_CLASS(MapEvent_Ground_CameraEffectControler, (GroundController), (), (), ())

private:
    void Show(int event);
    void Hide();

    int shown_ = 0;  // the effect's handle
    int oldEventID = -1;
};

}  // namespace client
