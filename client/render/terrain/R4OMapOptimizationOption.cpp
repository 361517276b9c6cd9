#include "client/render/terrain/R4OMapOptimizationOption.h"

#include "client/common/components/MotionComponents.h"
#include "client/render/R4OSystem.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {
namespace {

// Returns the layer of a distance class. The classes, starting with the closest one, correspond to consecutive layers.
int LayerOf(int kind, int closest) {
    return R4OGlobals::distanceCullClosestLayer + kind - closest;
}

}  // namespace

void R4OMapOptimizationOption::Apply(const SceneObject& object, int inputLayer) {
    for (Renderer* renderer : object.GetComponentsInChildren<Renderer>())
        if (!dynamic_cast<ParticleSystem*>(renderer)) renderer->sceneObject().SetLayer(inputLayer);
}

void R4OMapOptimizationOption::ApplyDistanceCullLayer() const {
    using enum DistanceCullType;
    if (distanceCullType == Default) Apply(sceneObject(), R4OGlobals::distanceDefaultLayer);
    if (distanceCullType >= Closest && distanceCullType <= Farest)
        Apply(sceneObject(), LayerOf(int(distanceCullType), int(Closest)));
}

void R4OCustomCameraDistanceCull::ApplyDistanceCullLayer() const {
    using enum DistanceCullType;
    if (distanceCullType == None) R4OMapOptimizationOption::Apply(sceneObject(), R4OGlobals::distanceDefaultLayer);
    if (distanceCullType >= Closest && distanceCullType <= Farest)
        R4OMapOptimizationOption::Apply(sceneObject(), LayerOf(int(distanceCullType), int(Closest)));
}

static const R4OMapOptimizationOption* OptionAbove(const Component& component) {
    return component.sceneObject().GetComponentInParent<R4OMapOptimizationOption>(true);
}

R4OMapOptimizationOptionUtils::DistanceCullType R4OMapOptimizationOptionUtils::GetDistanceCullType(
    const Component& component) {
    const R4OMapOptimizationOption* option = OptionAbove(component);
    if (!option) return DistanceCullType::Automatic;
    option->ApplyDistanceCullLayer();
    return option->distanceCullType;
}

bool R4OMapOptimizationOptionUtils::IsDontCullGroup(const Component& component) {
    if (component.sceneObject().layer() == R4OGlobals::backgroundLayer) return true;
    const R4OMapOptimizationOption* option = OptionAbove(component);
    return option && option->dontCullGroup;
}

bool R4OMapOptimizationOptionUtils::IsDontGroupWithPrefab(const Component& component) {
    const R4OMapOptimizationOption* option = OptionAbove(component);
    return option &&
           (option->dontGroupWithPrefab || component.sceneObject().GetComponentInParent<R4OIgnorePrefabGroup>(true) ||
            component.sceneObject().GetComponentInParent<EasyRotation>(true));
}

}  // namespace client
