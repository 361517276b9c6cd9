// Reactions to the ground other than footmarks: effects while running, sounds of the ground for the creature or its
// mount, and an effect at the camera. The `GroundEventConfing` of the map defines them for each ground event.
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
    int FindEffect(int index) const;  // returns the id of effect number `index` for the ground under the creature, or 0
};

class MapEvent_Ground_EnvirSoundControler : public GroundController {
public:
    void PlayGroundSound();
    // Returns the sound that the table row `soundIndex` lists for the model, or else the row's default sound. Returns
    // -1 if there is no such row.
    static int GetSoundIndex(int soundIndex, int modelID);
    BOOST_DESCRIBE_CLASS(MapEvent_Ground_EnvirSoundControler, (GroundController), (PlayGroundSound), (), ())

private:
    // returns the id of the creature's model, or of its mount's model while it rides
    int GetOwnerModelId(const Creature& creature) const;
};

class MapEvent_Ground_CameraEffectControler : public GroundController {
public:
    void LateUpdate() override;
    void OnDestroy() override { Hide(); }
    BOOST_DESCRIBE_CLASS(MapEvent_Ground_CameraEffectControler, (GroundController), (), (), ())

private:
    void Show(int event);
    void Hide();

    int shown_ = 0;  // handle of the effect
    int oldEventID = -1;
};

}  // namespace client
