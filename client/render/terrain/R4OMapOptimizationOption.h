// Moves all renderers below it to the layer of a cull distance, and tells the tools that prepare maps which
// optimisations to skip.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class R4OMapOptimizationOption : public Component {
public:
    enum class DistanceCullType {
        Automatic = 0,
        DontCare = 1,
        Default = 2,
        Reserve_0 = 3,
        Reserve_1 = 4,
        Reserve_2 = 5,
        Closest = 6,
        Close = 7,
        Middle = 8,
        Far = 9,
        Farest = 10
    };
    BOOST_DESCRIBE_NESTED_ENUM(DistanceCullType, Automatic, DontCare, Default, Reserve_0, Reserve_1, Reserve_2, Closest,
                               Close, Middle, Far, Farest)
    enum class R4OPrefabType { Model = 0, Grass = 1, Turf = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(R4OPrefabType, Model, Grass, Turf)

    DistanceCullType distanceCullType = DistanceCullType::Automatic;
    bool dontCullGroup = false, dontGroupWithPrefab = false, disableAutoStaticBatching = false;
    R4OPrefabType prefabType = R4OPrefabType::Model;
    bool disableReflectiveVolume = false;

    void Start() override { ApplyDistanceCullLayer(); }
    // Moves the renderers to the layer of the chosen type. Does nothing for types that have no layer.
    void ApplyDistanceCullLayer() const;
    // Sets the layer of all renderers except particle systems.
    static void Apply(const SceneObject& object, int inputLayer);

    BOOST_DESCRIBE_CLASS(R4OMapOptimizationOption, (Component),
                         (distanceCullType, dontCullGroup, dontGroupWithPrefab, disableAutoStaticBatching, prefabType,
                          disableReflectiveVolume, ApplyDistanceCullLayer),
                         (), ())
};

struct R4OMapOptimizationOptionUtils {
    using DistanceCullType = R4OMapOptimizationOption::DistanceCullType;
    // Returns the type of the nearest R4OMapOptimizationOption in the parents and applies its layer, or returns
    // `Automatic` if there is none.
    static DistanceCullType GetDistanceCullType(const Component& component);
    static bool IsDontCullGroup(const Component& component);
    static bool IsDontGroupWithPrefab(const Component& component);
};

// Tells the tools that prepare maps not to group the objects below it with other copies of their template.
MARKER(R4OIgnorePrefabGroup)

// Moves all renderers below it to the layer of a cull distance. For objects that level designers add to a map.
class R4OCustomCameraDistanceCull : public Component {
public:
    enum class DistanceCullType { None = 0, Closest = 1, Close = 2, Middle = 3, Far = 4, Farest = 5 };
    BOOST_DESCRIBE_NESTED_ENUM(DistanceCullType, None, Closest, Close, Middle, Far, Farest)
    DistanceCullType distanceCullType = DistanceCullType::Far;
    void Start() override { ApplyDistanceCullLayer(); }
    void ApplyDistanceCullLayer() const;
    BOOST_DESCRIBE_CLASS(R4OCustomCameraDistanceCull, (Component), (distanceCullType, ApplyDistanceCullLayer), (), ())
};

}  // namespace client
