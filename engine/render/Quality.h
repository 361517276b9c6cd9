// Quality levels, for machines of different speed.
//
//     Quality::SetLevel(2);
//     if (Quality::level() >= 1) PlayRichEffects();
#pragma once

#include "engine/core/Claimed.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace engine {

struct QualityLevel {
    std::string name;
    int antiAliasing = 0;  // samples per pixel: 0, 2, 4 or 8
    Claimed<SkinQuality> skinWeights = SkinQuality::Bone4;
    int textureLimit = 0;  // how many times the size of textures is halved
    int vSyncCount = 1;
    bool anisotropicFiltering = true, softParticles = false;
    int shadows = 2;           // 0 off, 1 hard, 2 soft
    int shadowResolution = 1;  // 0 to 3, for shadow maps with sides of 512 to 4096 pixels
    float shadowDistance = 40, shadowNearPlaneOffset = 2, lodBias = 1;
    bool billboardsFaceCameraPosition = false;  // if not set, billboards are parallel to the image plane
    // Only stored: textures are always loaded completely.
    bool streamingMipmapsActive = false;
    float streamingMipmapsMemoryBudget = 512;  // megabytes
};
BOOST_DESCRIBE_STRUCT(QualityLevel, (),
                      (name, antiAliasing, skinWeights, textureLimit, vSyncCount, anisotropicFiltering, softParticles,
                       shadows, shadowResolution, shadowDistance, shadowNearPlaneOffset, lodBias,
                       billboardsFaceCameraPosition, streamingMipmapsActive, streamingMipmapsMemoryBudget))

class Quality {
public:
    static std::vector<std::string> names();
    static int level();
    // Switches to a quality level and resets all values of `current` to those of the level. Numbers out of range select
    // the nearest level.
    static void SetLevel(int level);
    // The values that apply now. Each may be changed.
    static QualityLevel& current();
    // Sets how many bones may move a vertex at a quality level.
    static void SetBones(int level, SkinQuality bones);
};

// Marks the camera that would decide which mipmaps are loaded. Has no effect, since textures are loaded completely.
class StreamingController : public Component {
public:
    float streamingMipmapBias = 0;
    BOOST_DESCRIBE_CLASS(StreamingController, (Component), (streamingMipmapBias), (), ())
};

struct FrameTiming {
    double cpu = 0, gpu = 0;  // milliseconds
};

// For games that reduce their resolution under load. The values are only stored: the engine takes no timings and always
// draws at full resolution.
struct DynamicResolution {
    static inline bool isSupported = false;
    static inline float widthScale = 1, heightScale = 1;
    static inline std::vector<FrameTiming> timings;  // newest first
};

}  // namespace engine
