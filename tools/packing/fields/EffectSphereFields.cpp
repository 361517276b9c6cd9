// Puts each particle effect of a map into a sphere, so that the client can pause it while the sphere isn't visible.
#include "tools/packing/fields/ComputedFields.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

namespace {

// Returns a sphere around the effect, with a list of its particle systems and of those below it.
json::object MakeSphere(SourceTree& tree, SourceObject& manager, SourceObject& effect, size_t number) {
    json::array parts;
    float size = 0;
    effect.ForEach([&](SourceObject& each) {
        const SourceComponent* particles = each.active ? each.Find("ParticleSystem") : nullptr;
        if (!particles) return each.active;
        parts.push_back(tree.ReferenceTo(manager, each));
        const Vec3 box = particles->Get<Vec3>("boxSize");
        size = std::max({size, box.x, box.y, box.z, particles->Get<float>("radius") * 2});
        return true;
    });
    return {{"id", number},
            {"m_Radius", std::clamp(size, 2.0f, 5.0f)},
            {"m_Position", ToValue(effect.world.position())},
            {"particleSystems", std::move(parts)}};
}

}  // namespace

void ComputeEffectSpheres(SourceTree& tree, SourceObject& object, SourceComponent& component) {
    if (component.Find("m_R4OCullGroupSphereData")) return;
    json::array spheres;
    for (SourceObject* root : tree.ResolveList(object, component, "m_Roots")) {
        if (!root) continue;
        root->ForEach([&](SourceObject& each) {
            const bool isEffect = each.active && each.Find("ParticleSystem");
            if (isEffect) spheres.push_back(MakeSphere(tree, object, each, spheres.size()));
            return each.active && !isEffect;
        });
    }
    component.Set("m_R4OCullGroupSphereData", std::move(spheres));
}

}  // namespace packing
