// A strip along points that turns its flat side to the camera: lines and trails are made of it.
#pragma once

#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/render/Renderer.h"

namespace engine {

class RibbonRenderer : public Renderer {
public:
    float startWidth = 1, endWidth = 1;
    AnimationCurve widthCurve;  // times that width; without keys it stays as it is
    Gradient colors;            // from start to end

    Bounds bounds() override;

    BOOST_DESCRIBE_CLASS(RibbonRenderer, (Renderer), (startWidth, endWidth, widthCurve, colors), (), ())

protected:
    RibbonRenderer();
    struct Point {
        Vec3 position;
        float share = 0;          // 0 at the start, 1 at the end
        bool beginsAnew = false;  // a gap lies between the one before and this one
    };
    // The points as they lie in the world now.
    virtual void GetPoints(std::vector<Point>& points) = 0;
    virtual bool closed() const { return false; }
    void PointsChanged();  // the camera must find them where they are now

    Mesh* drawnMesh() override { return ribbon_.get(); }
    void Prepare(const Camera& camera) override;

private:
    Strong<Mesh> ribbon_;
    std::vector<Point> points_;
};

}  // namespace engine
