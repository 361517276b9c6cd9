// Configurations of effect movements, found by the names that skills and scripts use: flight paths (one for each
// projectile of a volley), followers and beams.
//
//     if (const EffectBallisticsConfig* arrow = EffectBallisticsManager::Instance().Find("arrow")) ...
//
// Each configuration is an asset of "ballistics.ab" (tools/packing/FlightSource.h); all are loaded once at start-up.
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/core/OrderedMap.h"
#include "engine/files/Bytes.h"
#include "engine/math/Vec.h"
#include "engine/tween/Ease.h"

namespace client {

// How an effect moves. `Attach` follows a creature. The types from `Line` to `Link` are beams. All others, including
// unknown values, are flight paths.
enum class ePathType : uint8_t {
    Scale = 0,
    Cull = 1,
    Attach = 2,
    Line = 3,
    LinkSrcOnly = 4,
    LinkDstOnly = 5,
    Link = 6
};
BOOST_DESCRIBE_ENUM(ePathType, Scale, Cull, Attach, Line, LinkSrcOnly, LinkDstOnly, Link)

struct EffectBallisticsPoint {
    Vec3 offset;       // offset from the straight line between start and end; forward is towards the end
    float weight = 0;  // position along the straight line, from 0 (start) to 1 (end)
};
BOOST_DESCRIBE_STRUCT(EffectBallisticsPoint, (), (offset, weight))

struct EffectBallisticsPath {
    std::vector<EffectBallisticsPoint> Points;
    int PathType = 0;  // 0 straight, 1 through the points, 2 Bezier
    // for flight paths, a value of `Ease`; for effects that follow a creature, 0 means that they follow without delay
    int EaseFunc = 1;
    float TraceT = 0;  // fraction of the path after which the effect homes in on its target; 0 means half
    bool IsRotated = true;
    int AnimationID = 0;
};
BOOST_DESCRIBE_STRUCT(EffectBallisticsPath, (), (Points, PathType, EaseFunc, TraceT, IsRotated, AnimationID))

struct EffectBallisticsConfig {
    std::vector<EffectBallisticsPath> Paths;
    float ZMaxLength = 0;  // for effects that follow a creature: smoothing time of their position, in seconds
    // For flight paths: a path shorter than this (in metres) is flown in a straight line. For effects that follow a
    // creature: the speed at which they turn, in degrees per second.
    float ZMinLength = 0;
    float TraceT = 0;
    ePathType PathType = ePathType::Scale;
    int ExtraFlag = 0;  // bits for beams; see the functions below

    bool addMassYOffsetToSrc() const { return ExtraFlag & 1; }
    bool addMassYOffsetToDst() const { return ExtraFlag & 2; }
    bool addPosOffsetToSrc() const { return ExtraFlag & 4; }
    bool addPosOffsetToDst() const { return ExtraFlag & 8; }

    // Returns the path with this index; a random one if the index is out of range. Throws if there are no paths.
    const EffectBallisticsPath& Path(int index) const;

    // Reads a configuration from its file. Throws if the data is damaged.
    static EffectBallisticsConfig Load(std::span<const uint8_t> bytes);
    Bytes Save() const;
};
BOOST_DESCRIBE_STRUCT(EffectBallisticsConfig, (), (Paths, ZMaxLength, ZMinLength, TraceT, PathType, ExtraFlag))

class EffectBallisticsManager : public Singleton<EffectBallisticsManager> {
public:
    static constexpr const char* bundleName = "ballistics.ab";
    void Init();
    static bool IsLoadedFinish() { return s_isLoadFinish; }
    const EffectBallisticsConfig* Find(const std::string& name) const { return BallisticsDict.Find(name); }
    void Add(const std::string& name, std::span<const uint8_t> bytes);

private:
    OrderedMap<std::string, EffectBallisticsConfig> BallisticsDict;
    static inline bool s_isLoadFinish = false;
};

}  // namespace client
