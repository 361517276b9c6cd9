// A light source. A directional light, such as the sun, shines everywhere in its object's forward direction. A point
// light shines from its object's position up to its range.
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
    int cullingMask = -1;  // bit mask of the render layers that it lights
    // Only directional lights cast shadows, and only the brightest of them in each image; see ShadowMap.h.
    LightShadows shadows = LightShadows::None;

    static const std::vector<Light*>& all();  // all enabled lights
    // Returns the most important lights for an image, as many as shaders support; see ChosenLights.cpp. If there are
    // fewer, the rest of the array is null.
    using Chosen = std::array<const Light*, 8>;
    static Chosen Choose(const Vec3& eye, int cullingMask);

    void OnEnable() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(Light, (Component), (lightType, color, intensity, range, cullingMask, shadows), (), ())
};

}  // namespace engine
