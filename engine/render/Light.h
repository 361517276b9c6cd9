// The sun and lamps. A directional light shines along its object's forward, from everywhere; a point light from its
// object's place, as far as its range.
#pragma once

#include "engine/core/Component.h"
#include "engine/math/Color.h"

namespace engine {

enum class LightType { Directional = 1, Point = 2 };
BOOST_DESCRIBE_ENUM(LightType, Directional, Point)
enum class LightShadows { None = 0, Hard = 1, Soft = 2 };
BOOST_DESCRIBE_ENUM(LightShadows, None, Hard, Soft)

class Light : public Component {
public:
    LightType lightType = LightType::Directional;
    Color color = Color::white;
    float intensity = 1, range = 10;
    int cullingMask = -1;  // the layers it lights
    LightShadows shadows = LightShadows::None;

    static const std::vector<Light*>& all();  // those that are on
    // Only so many light a picture (ChosenLights.cpp). None behind the last.
    using Chosen = std::array<const Light*, 8>;
    static Chosen Choose(const Vec3& eye, int cullingMask);

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(Light, (Component), (lightType, color, intensity, range, cullingMask, shadows), (), ())
};

}  // namespace engine
