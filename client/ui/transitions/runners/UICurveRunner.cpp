#include "client/ui/transitions/runners/UICurveRunner.h"

#include "engine/core/Log.h"

namespace client {

void UICurveRunner::OnCreate(UITransitionConfig& config) {
    curveConfig = dynamic_cast<UICurveTransitionConfig*>(&config);
}

bool UICurveRunner::OnInitialize(UITransitionBriskBehaviour& owner) {
    if (!curveConfig) return Refuse(owner, "UICurveTransitionConfig");
    if (curves().size() < curvesNeeded())
        return Refuse(owner, fmt::format("Curves {} in \"{}\"", curvesNeeded(), curveConfig->name()));
    return Find(owner);
}

bool UICurveRunner::Refuse(UITransitionBriskBehaviour& owner, const std::string& missing) {
    LogError("Expected {}", missing);
    owner.SetEnabled(false);
    return false;
}

}  // namespace client
