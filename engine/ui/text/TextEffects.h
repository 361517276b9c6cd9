// Shadows and outlines: additional copies of all vertices, which are drawn behind the original.
#pragma once

#include "engine/ui/MeshEffect.h"

namespace engine {

class Shadow : public MeshEffect {
public:
    const Color& effectColor() const { return color_; }
    void SetEffectColor(const Color& color);
    const Vec2& effectDistance() const { return distance_; }

    void ModifyMesh(VertexHelper& mesh) override;

    BOOST_DESCRIBE_CLASS(Shadow, (MeshEffect), (), (), (color_, distance_))

protected:
    // Returns where the copies are drawn, relative to the original.
    virtual std::vector<Vec2> Offsets() const { return {distance_}; }

private:
    Color color_{0, 0, 0, 0.5f};
    Vec2 distance_{1, -1};
};

class Outline : public Shadow {
    BOOST_DESCRIBE_CLASS(Outline, (Shadow), (), (), ())

protected:
    std::vector<Vec2> Offsets() const override;
};

}  // namespace engine
