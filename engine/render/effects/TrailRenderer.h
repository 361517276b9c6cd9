// Draws the path that an object has taken, fading out behind it.
#pragma once

#include "engine/render/effects/Ribbon.h"

namespace engine {

class TrailRenderer : public RibbonRenderer {
public:
    float time = 5;                  // seconds until a point of the path disappears
    float minVertexDistance = 0.1f;  // metres between two points
    bool emitting = true;

    void Clear();
    int positionCount() const { return int(trail_.size()); }

    static void AdvanceAll();  // called once per frame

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
        bool beginsAnew;  // the trail wasn't emitting on the way to this point
    };
    std::deque<Mark> trail_;  // oldest first
    bool emitted_ = false;    // whether the trail was emitting in the last step
};

}  // namespace engine
