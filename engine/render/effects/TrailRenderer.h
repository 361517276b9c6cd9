// The way an object came, fading behind it.
#pragma once

#include "engine/render/effects/Ribbon.h"

namespace engine {

class TrailRenderer : public RibbonRenderer {
public:
    float time = 5;                  // seconds that a piece lasts
    float minVertexDistance = 0.1f;  // metres between its points
    bool emitting = true;

    void Clear();
    int positionCount() const { return int(trail_.size()); }

    static void AdvanceAll();  // once a frame

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(TrailRenderer, (RibbonRenderer), (time, minVertexDistance, emitting), (), ())

protected:
    void GetPoints(std::vector<Point>& points) override;

private:
    void Advance();
    struct Mark {
        Vec3 position;
        double born;
        bool beginsAnew;  // the object came here unseen
    };
    std::deque<Mark> trail_;  // the oldest first
    bool emitted_ = false;    // at the last step
};

}  // namespace engine
