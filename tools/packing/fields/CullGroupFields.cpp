// Divides decoration into groups of nearby objects, which the client switches off by their distance.
#include "client/common/BoundsOctree.h"
#include "client/common/PointOctree.h"
#include "tools/packing/fields/ComputedFields.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

namespace {

struct CullLOD {
    float distance = 0;
    bool cullAnimator = false, cullParticleSystem = false, cullRenderer = false;
    BOOST_DESCRIBE_CLASS(CullLOD, (), (distance, cullAnimator, cullParticleSystem, cullRenderer), (), ())
};

// A renderer, with the particle system and the animator on its object. Members that the manager doesn't switch off are
// null.
struct Candidate {
    json::value renderer, particleSystem, animator;
    Bounds bounds;
};

void ForEachActive(SourceObject& top, const std::function<void(SourceObject&)>& visit) {
    for (SourceObject* at = &top; at; at = at->parent)
        if (!at->active) return;
    top.ForEach([&](SourceObject& object) {
        if (object.active) visit(object);
        return object.active;
    });
}

std::vector<Candidate> FindCandidates(SourceTree& tree, SourceObject& manager, SourceComponent& settings) {
    std::set<SourceObject*> ignored;
    for (SourceObject* top : tree.ResolveList(manager, settings, "ignore"))
        if (top) ForEachActive(*top, [&](SourceObject& object) { ignored.insert(&object); });
    const bool animators = settings.Get<bool>("cullAnimator", true),
               particles = settings.Get<bool>("cullParticleSystem", true),
               renderers = settings.Get<bool>("cullRenderer", false);
    std::vector<Candidate> found;
    ForEachActive(*tree.Resolve(manager, settings, "target"), [&](SourceObject& object) {
        if (ignored.contains(&object)) return;
        int number = 0;
        for (SourceComponent& component : object.components) {
            if (!component.Is("Renderer")) continue;
            Candidate candidate{.bounds = tree.BoundsOf(object, component)};
            const int place = number++;
            if (renderers) candidate.renderer = tree.ReferenceTo(manager, object, place);
            if (particles && component.Is("ParticleSystem"))
                candidate.particleSystem = tree.ReferenceTo(manager, object);
            if (animators && object.Find("Animator")) candidate.animator = tree.ReferenceTo(manager, object);
            if (!candidate.renderer.is_null() || !candidate.particleSystem.is_null() || !candidate.animator.is_null())
                found.push_back(std::move(candidate));
        }
    });
    return found;
}

json::object MakeGroup(const client::FlattenOctreeObject<const Candidate*>& leaf, size_t number) {
    auto list = [&](json::value Candidate::* part) {
        json::array references;
        for (const Candidate* each : leaf.children)
            if (!(each->*part).is_null()) references.push_back(each->*part);
        return references;
    };
    const Vec3& at = leaf.bounds.center;
    float radius = leaf.bounds.extents.x;
    for (const Candidate* each : leaf.children)  // large objects extend beyond the leaf that has their centre
        radius = std::max(radius, Distance(at, each->bounds.center) + each->bounds.extents.length());
    return {{"name", std::to_string(number)},
            {"renderers", list(&Candidate::renderer)},
            {"particleSystem", list(&Candidate::particleSystem)},
            {"animator", list(&Candidate::animator)},
            {"packedBounds", ToValue(Vec4{at.x, at.y, at.z, radius})}};
}

// Adds a group for each leaf of an octree. Returns the candidates that are too large for a leaf.
template <class Octree, class Place>
std::vector<const Candidate*> Group(Octree tree, const std::vector<const Candidate*>& candidates, Place place,
                                    json::array& groups) {
    for (const Candidate* each : candidates) tree.Add(each, place(*each));
    std::vector<client::FlattenOctreeObject<const Candidate*>> leaves;
    std::vector<const Candidate*> left;
    tree.Flatten(leaves, left);
    for (auto& leaf : leaves)
        if (!leaf.children.empty()) groups.push_back(MakeGroup(leaf, groups.size()));
    return left;
}

}  // namespace

void ComputeCullGroups(SourceTree& tree, SourceObject& object, SourceComponent& component) {
    component.SetMissing("m_SESceneCullLOD",
                         [] { return ToValue(std::vector<CullLOD>{{40, true}, {80, true, true}}); });
    if (component.Find("m_SESceneCullGroup") || !tree.Resolve(object, component, "target")) return;
    const std::vector<Candidate> candidates = FindCandidates(tree, object, component);
    std::vector<const Candidate*> left;
    for (const Candidate& each : candidates) left.push_back(&each);
    const Vec3 center = object.world.position();
    const bool byPoint = component.Get<bool>("UsePointOctree", true);
    json::array groups;
    for (int round = 0; round < 4 && !left.empty(); ++round)
        left = byPoint ? Group(
                             client::PointOctree<const Candidate*>(10, center, 1), left,
                             [](auto& each) { return each.bounds.center; }, groups)
                       : Group(
                             client::BoundsOctree<const Candidate*>(10, center, 1, 1.25f), left,
                             [](auto& each) { return each.bounds; }, groups);
    component.Set("m_SESceneCullGroup", std::move(groups));
}

}  // namespace packing
