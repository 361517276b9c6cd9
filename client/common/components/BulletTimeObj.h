// Slow motion for a period of real time.
//
//     object.AddComponent<BulletTimeObj>().StartBulletTime(0.2f, 1.5f);      // a fifth of the speed, for 1.5 seconds
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/core/Time.h"

namespace client {

class BulletTimeObj : public Component {
public:
    float ScaleTime = 1, Duration = 0;
    // sends BULLETTIME_START with the object's name, both when the slow motion begins and when it ends
    bool sendGlobalMessage = false;

    void StartBulletTime(float scaleTime, float duration);
    void Update() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(BulletTimeObj, (Component), (ScaleTime, Duration, sendGlobalMessage, StartBulletTime), (), ())

private:
    void Tell() const;
    Claim<float> pace_;
    double start_ = 0;  // real time at which the slow motion began, in seconds
};

}  // namespace client
