// Behaviour trees as content, and the component on which one runs.
//
//     BehaviourTree& runner = wolf.AddComponent<BehaviourTree>();
//     runner.SetExternalBehaviour(bundle->Load<ExternalBehaviour>("hunt"));
//     runner.SetVariable("target", &deer.transform());
//
// A tree is a text of nodes: {"variables": {...}, "root": {...}}. Nothing runs it yet: the component keeps what it is
// given. Main thread only.
#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Variant.h"

namespace engine {

class ExternalBehaviour : public Asset {
public:
    ExternalBehaviour() = default;
    ExternalBehaviour(std::string name, std::string text) : text_(std::move(text)) { SetName(std::move(name)); }

    const std::string& text() const { return text_; }
    // Before its first run. Throws FormatError for a text that isn't a tree.
    bool initialised() const { return initialised_; }
    void Initialise();

    BOOST_DESCRIBE_CLASS(ExternalBehaviour, (Asset), (), (), ())

private:
    std::string text_;
    bool initialised_ = false;
};

class BehaviourTree : public Component {
public:
    int group = 0;  // tells several on one object apart
    std::string behaviourName;
    bool startWhenEnabled = true;

    ExternalBehaviour* externalBehaviour() const { return externalBehaviour_.get(); }
    void SetExternalBehaviour(Strong<ExternalBehaviour> behaviour) { externalBehaviour_ = std::move(behaviour); }

    void SetVariable(const std::string& name, Variant value) { variables_[name] = std::move(value); }
    Variant GetVariable(const std::string& name) const {
        const Variant* value = variables_.Find(name);
        return value ? *value : Variant();
    }
    const OrderedMap<std::string, Variant>& variables() const { return variables_; }

    BOOST_DESCRIBE_CLASS(BehaviourTree, (Component), (group, behaviourName, startWhenEnabled), (), (externalBehaviour_))

private:
    Strong<ExternalBehaviour> externalBehaviour_;
    OrderedMap<std::string, Variant> variables_;
};

// The classes, and the asset kind "behaviour".
void AddBehaviourKinds();

}  // namespace engine
