// Draws a line through given points.
//
//     line.SetPositions({hand, target});
//     line.startWidth = line.endWidth = 0.1f;
#pragma once

#include "engine/core/Transform.h"
#include "engine/render/effects/Ribbon.h"

namespace engine {

class LineRenderer : public RibbonRenderer {
public:
    bool loop = false;          // connects the last point to the first; has no effect on two points
    bool useWorldSpace = true;  // if not set, the points are relative to the object

    const std::vector<Vec3>& positions() const { return positions_; }
    int positionCount() const { return int(positions_.size()); }
    void SetPositionCount(int count);
    void SetPositions(std::vector<Vec3> positions);
    void SetPosition(int index, const Vec3& position);

    BOOST_DESCRIBE_CLASS(LineRenderer, (RibbonRenderer), (loop, useWorldSpace), (), (positions_))

protected:
    void GetPoints(std::vector<Point>& points) override;
    bool closed() const override { return loop && positions_.size() > 2; }

private:
    std::vector<Vec3> positions_;
};

// A beam between two objects, whose movement it follows. With `manual`, only UpdateBolt moves it.
class BoltRenderer : public LineRenderer {
public:
    Ref<Transform> startObject, endObject;
    bool manual = false;

    void UpdateBolt(const Vec3& start, const Vec3& end) { SetPositions({start, end}); }
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(BoltRenderer, (LineRenderer), (startObject, endObject, manual), (), ())
};

}  // namespace engine
