#include "client/cutscene/TimelineVariables.h"

#include "client/entity/creature/Creature.h"

namespace client {
namespace {

struct LifeOfCreature : ObjectLife {
    std::shared_ptr<CreaturePtr> creature;
    Object* object() const override { return dynamic_cast<Object*>(creature->rawObject()); }
};

}  // namespace

Variant TimelineVariables::Lasting(const Variant& value) {
    auto* creature = dynamic_cast<Creature*>(ObjectIn(value));
    if (!creature || !creature->IsVaild()) return value;
    auto life = std::make_shared<LifeOfCreature>();
    life->creature = creature->creaturePtr();
    return std::shared_ptr<ObjectLife>(std::move(life));
}

void TimelineVariables::Set(const std::string& name, const Variant& value) {
    if (name.empty()) return;
    const Variant lasting = Lasting(value);  // a copy, because listeners may assign again or destroy this component
    variables[name] = lasting;
    if (auto found = variableChangeAction.find(name); found != variableChangeAction.end()) found->second.Fire(lasting);
}

void TimelineVariables::SetAction(const std::string& name, Delegate<void(const Variant&)> callback) {
    if (!name.empty() && callback) variableChangeAction[name].Add(std::move(callback));
}

Variant TimelineVariables::Get(const std::string& name) const {
    if (name.empty()) throw BadArgument("参数名不能为空，请给定一个参数名 (variable)");
    const Variant* value = FindVariable(name);
    return value ? *value : Variant();
}

const Variant* TimelineVariables::FindVariable(const std::string& name) const {
    auto found = variables.find(name);
    return found == variables.end() ? nullptr : &found->second;
}

bool TimelineVariables::HoldsObject(const Variant& value) {
    if (value.isNil() || std::holds_alternative<Ref<Object>>(value.value())) return true;
    auto* shared = std::get_if<Variant::Shared>(&value.value());
    return shared && *shared->type == typeid(ObjectLife);
}

void TimelineVariables::OnDestroy() {
    variableChangeAction.clear();
    variables.clear();
}

}  // namespace client
