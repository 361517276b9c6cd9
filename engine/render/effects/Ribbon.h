// A strip along a list of points that always faces the camera. Lines and trails are based on it.
#pragma once

#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/render/Renderer.h"

namespace engine {

class RibbonRenderer : public Renderer {
public:
    float startWidth = 1, endWidth = 1;
    AnimationCurve widthCurve;  // factor for the width along the ribbon; without keys it is 1
    Gradient colors;            // from start to end

    Bounds bounds() override;

    BOOST_DESCRIBE_CLASS(RibbonRenderer, (Renderer), (startWidth, endWidth, widthCurve, colors), (), ())

protected:
    RibbonRenderer();
    struct Point {
        Vec3 position;
        float share = 0;          // position along the ribbon: 0 at the start, 1 at the end
        bool beginsAnew = false;  // there is a gap between the previous point and this one
    };
    // Writes the current points into the list, in world space.
    virtual void GetPoints(std::vector<Point>& points) = 0;
    virtual bool closed() const { return false; }
    void PointsChanged();  // updates the bounds, by which cameras find the ribbon

    Mesh* drawnMesh() override { return ribbon_.get(); }
    void Prepare(const Camera& camera) override;

private:
    Strong<Mesh> ribbon_;
    std::vector<Point> points_;
};

}  // namespace engine
