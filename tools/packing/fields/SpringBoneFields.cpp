// Computes the points of bone chains that swing with a model's movement, with parents before their children.
#include "engine/math/Curve.h"
#include "tools/packing/fields/ComputedFields.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

namespace {

// A point in the client's format, without the reference to its bone.
struct Particle {
    int m_ParentIndex = -1;
    float m_Damping = 0, m_Elasticity = 0, m_Stiffness = 0, m_Inert = 0, m_Friction = 0, m_Radius = 0;
    float m_BoneLength = 0;  // distance from the chain's root, along the bones
    Vec3 m_Position, m_PrevPosition, m_EndOffset, m_InitLocalPosition;
    Quat m_InitLocalRotation;
    BOOST_DESCRIBE_CLASS(Particle, (),
                         (m_ParentIndex, m_Damping, m_Elasticity, m_Stiffness, m_Inert, m_Friction, m_Radius,
                          m_BoneLength, m_Position, m_PrevPosition, m_EndOffset, m_InitLocalPosition,
                          m_InitLocalRotation),
                         (), ())
};

class Chain {
public:
    Chain(SourceTree& tree, SourceObject& object, SourceComponent& component)
        : tree_(tree), object_(object), component_(component) {
        for (SourceObject* each : tree.ResolveList(object, component, "m_Exclusions")) exclusions_.insert(each);
    }

    // Adds a bone and all bones below it.
    void AddTree(SourceObject* bone, int parent = -1, float length = 0) {
        const int index = Add(bone, parent, length);
        if (!bone) return;
        const bool hasEnds = endLength_ > 0 || endOffset_.sqrLength() >= 1e-10f;
        for (auto& child : bone->children)
            if (!exclusions_.contains(child.get()))
                AddTree(child.get(), index, length);
            else if (hasEnds)
                AddTree(nullptr, index, length);
        if (bone->children.empty() && hasEnds) AddTree(nullptr, index, length);
    }

    // Adds a point and increases `length` by the distance from its parent. A null `bone` adds the free end behind the
    // last bone.
    int Add(SourceObject* bone, int parent, float& length) {
        Particle particle{.m_ParentIndex = parent};
        if (bone) {
            particle.m_Position = bone->world.position();
            particle.m_InitLocalPosition = bone->position;
            particle.m_InitLocalRotation = bone->rotation;
        } else {
            const SourceObject& last = *bones_[size_t(parent)];
            particle.m_EndOffset = EndBehind(last);
            particle.m_Position = last.world.Point(particle.m_EndOffset);
        }
        particle.m_PrevPosition = particle.m_Position;
        if (parent >= 0) length += Distance(bones_[size_t(parent)]->world.position(), particle.m_Position);
        particle.m_BoneLength = length;
        totalLength_ = std::max(totalLength_, length);
        particles_.push_back(particle);
        bones_.push_back(bone);
        return int(particles_.size()) - 1;
    }

    void Store(bool withFriction) {
        Spread("m_Damping", &Particle::m_Damping, 0.1f, 1);
        Spread("m_Elasticity", &Particle::m_Elasticity, 0.1f, 1);
        Spread("m_Stiffness", &Particle::m_Stiffness, 0.1f, 1);
        Spread("m_Inert", &Particle::m_Inert, 0, 1);
        if (withFriction) Spread("m_Friction", &Particle::m_Friction, 0, 1);
        Spread("m_Radius", &Particle::m_Radius, 0, std::numeric_limits<float>::max());

        json::array list;
        for (size_t i = 0; i < particles_.size(); ++i) {
            json::value particle = ToValue(particles_[i]);
            if (bones_[i]) particle.get_object()["m_Transform"] = tree_.ReferenceTo(object_, *bones_[i]);
            list.push_back(std::move(particle));
        }
        component_.Set("m_Particles", std::move(list));
        component_.Set("m_BoneTotalLength", ToValue(totalLength_));
        const Quat root = tree_.Resolve(object_, component_, "m_Root")->world.rotation();
        component_.Set("m_LocalGravity", ToValue(root.inverse() * component_.Get<Vec3>("m_Gravity")));
    }

private:
    // Returns the position of the chain's free end, which lies behind the last bone, in that bone's space.
    Vec3 EndBehind(const SourceObject& last) const {
        const Vec3 at = last.world.position();
        if (endLength_ > 0 && !last.parent) return {endLength_, 0, 0};
        if (endLength_ > 0) return last.world.inverse().Point(at * 2 - last.parent->world.position()) * endLength_;
        return last.world.inverse().Point(at + object_.world.rotation() * endOffset_);
    }

    // Sets a value of all points. If the component has a curve for it, the value changes along the chain.
    void Spread(const std::string& member, float Particle::* value, float otherwise, float most) {
        const float given = component_.Get<float>(member, otherwise);
        const auto curve = component_.Get<AnimationCurve>(member + "Distrib");
        for (Particle& particle : particles_) {
            const float share =
                totalLength_ > 0 && !curve.keys.empty() ? curve.Evaluate(particle.m_BoneLength / totalLength_) : 1;
            particle.*value = std::clamp(given * share, 0.0f, most);
        }
    }

    SourceTree& tree_;
    SourceObject& object_;
    SourceComponent& component_;
    std::set<SourceObject*> exclusions_;
    const float endLength_ = component_.Get<float>("m_EndLength");
    const Vec3 endOffset_ = component_.Get<Vec3>("m_EndOffset");
    std::vector<Particle> particles_;
    std::vector<SourceObject*> bones_;
    float totalLength_ = 0;
};

}  // namespace

void ComputeSpringBones(SourceTree& tree, SourceObject& object, SourceComponent& component) {
    SourceObject* root = tree.Resolve(object, component, "m_Root");
    if (!root || component.Find("m_Particles")) return;
    Chain chain(tree, object, component);
    chain.AddTree(root);
    chain.Store(true);
}

// Computes the points of the bones that the component lists in "m_Inclusions". If a root there has no list of bones,
// all bones below it are added.
void ComputeSpringPaths(SourceTree& tree, SourceObject& object, SourceComponent& component) {
    if (!tree.Resolve(object, component, "m_Root") || component.Find("m_Particles")) return;
    const json::value* given = component.Find("m_Inclusions");
    const json::array paths = given && given->is_array() ? given->get_array() : json::array();
    auto find = [&](const json::value& reference) {
        return tree.Resolve(object, component, "m_Inclusions", reference);
    };
    Chain chain(tree, object, component);
    for (const json::value& each : paths) {
        const json::object* path = each.if_object();
        SourceObject* root = path && path->contains("root") ? find(path->at("root")) : nullptr;
        if (!root) continue;
        const json::value* bones = path->if_contains("path");
        if (!bones || !bones->is_array() || bones->get_array().empty()) {
            chain.AddTree(root);
            continue;
        }
        float length = 0;
        int last = chain.Add(root, -1, length);
        for (const json::value& reference : bones->get_array())
            if (SourceObject* bone = find(reference)) last = chain.Add(bone, last, length);
    }
    chain.Store(false);
}

}  // namespace packing
