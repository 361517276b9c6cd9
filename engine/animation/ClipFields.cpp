// What clips animate besides bones: fields of components, parameters of animators, and which objects are active.
#include "engine/animation/Animator.h"
#include "engine/animation/ClipPose.h"
#include "engine/core/Log.h"

namespace engine {

int ClipPose::FieldAt(const FieldMotion& motion) {
    const std::array name{motion.path, motion.component, motion.field};
    auto known =
        std::find_if(fields_.begin(), fields_.end(), [&](const FieldTarget& each) { return each.name == name; });
    if (known != fields_.end()) return int(known - fields_.begin());
    fields_.push_back(FindField(motion));
    fields_.back().name = name;
    return int(fields_.size()) - 1;
}

using WriteNumber = std::function<void(void* object, float value)>;

// Returns a function that writes a number into the field; null if the field isn't a number, such as a whole colour or a
// text.
static WriteNumber WriterOf(const Field& field) {
    using Kind = Type::Kind;
    const Kind kind = field.type->kind;
    if (!field.isWritable || kind < Kind::Bool || kind > Kind::Enum) return nullptr;
    if (kind == Kind::Bool) return [field](void* object, float value) { field.Set(object, value > 0.5f); };
    if (kind == Kind::Float || kind == Kind::Double)
        return [field](void* object, float value) { field.Set(object, value); };
    return [field](void* object, float value) { field.Set(object, std::round(value)); };
}

namespace {

// A property that can only be read and written as a whole, although clips animate single parts of it, such as one angle
// of a rotation. Reading it after each write could return other, equivalent angles, so it is only read again if other
// code has changed it.
class Whole {
public:
    explicit Whole(const Field& field) : field_(field), value_(field.type->make(), field.type->destroy) {}
    // Returns the instance for a property. All clips that animate parts of the same property share it.
    static std::shared_ptr<Whole> Of(const std::string& place, const Field& field) {
        static auto* all = new std::map<std::string, std::weak_ptr<Whole>>;
        static size_t tidyAt = 64;
        if (all->size() >= tidyAt) {
            std::erase_if(*all, [](const auto& each) { return each.second.expired(); });
            tidyAt = 2 * all->size() + 64;
        }
        std::weak_ptr<Whole>& known = (*all)[place];
        std::shared_ptr<Whole> whole = known.lock();
        if (!whole) known = whole = std::make_shared<Whole>(field);
        return whole;
    }
    void Change(void* object, const WriteNumber& part, float value) {
        if (const Variant now = field_.Get(object); !(now == seen_)) field_.type->Set(value_.get(), now);
        part(value_.get(), value);
        field_.Set(object, field_.type->Get(value_.get()));
        seen_ = field_.Get(object);
    }

private:
    const Field field_;
    const std::shared_ptr<void> value_;
    Variant seen_;
};

}  // namespace

// Returns a function that writes a number into a part of a field, such as "color.r". `place` identifies the object that
// has the field.
static WriteNumber WriterOf(const Type& type, std::string_view path, const std::string& place) {
    const size_t dot = path.find('.');
    const Field* field = type.FindField(path.substr(0, dot));
    if (!field || dot == path.npos) return field ? WriterOf(*field) : nullptr;
    const std::string here = fmt::format("{}.{}", place, field->name);
    const WriteNumber part = WriterOf(*field->type, path.substr(dot + 1), here);
    if (!part || !field->isWritable) return nullptr;
    if (!field->get) return [field = *field, part](void* object, float value) { part(field.At(object), value); };
    return [whole = Whole::Of(here, *field), part](void* object, float value) { whole->Change(object, part, value); };
}

ClipPose::FieldTarget ClipPose::FindField(const FieldMotion& motion) const {
    FieldTarget target;
    Transform* at = motion.path.empty() ? root_.get() : root_->Find(motion.path);
    if (!at) return target;
    target.object = &at->sceneObject();
    if (motion.component.empty()) {
        target.write = [object = target.object](float value) { object->SetActive(value > 0.5f); };
        return target;
    }
    const Type* type = Type::Find(motion.component);
    target.component = type ? at->sceneObject().GetComponent(*type) : nullptr;
    if (!target.component) return target;
    if (auto* animator = dynamic_cast<Animator*>(target.component.get())) {
        target.write = [animator, hash = Animator::StringToHash(motion.field)](float value) {
            animator->SetFloat(hash, value);
        };
        return target;
    }
    if (WriteNumber write =
            WriterOf(target.component->type(), motion.field, std::to_string(target.component->instanceId()))) {
        target.write = [write = std::move(write), object = dynamic_cast<void*>(target.component.get())](float value) {
            write(object, value);
        };
        return target;
    }
    LogWarning("an animation clip animates the field \"{}\" of {}, which has no numeric field of that name",
               motion.field, target.component->Describe());
    target.component = nullptr;
    return target;
}

void ClipPose::WriteFields(std::span<const Part> parts) {
    constexpr float half = 0.499f;
    struct Mean {
        float value = 0, weight = 0;
        int layer = 0;
        std::optional<float> below;  // the result of the layers below
        std::optional<float> Result() const { return weight >= half ? value : below; }
    };
    std::vector<Mean> means(fields_.size());
    for (const Part& part : parts)
        for (size_t i = 0; i < part.binding->fields.size(); ++i) {
            Mean& mean = means[size_t(part.binding->fields[i])];
            if (mean.layer != part.layer) mean = {0, 0, part.layer, mean.Result()};
            mean.weight += part.weight;
            mean.value += (part.binding->clip.held()->fields()[i].curve.Evaluate(part.time) - mean.value) *
                          part.weight / mean.weight;
        }
    const int beginnings = beginnings_;
    for (size_t i = 0; i < means.size(); ++i) {
        const FieldTarget& target = fields_[i];
        const std::optional<float> value = means[i].Result();
        if (value && target.write && target.object && (target.name[1].empty() || target.component))
            target.write(*value);
        if (beginnings != beginnings_) return;  // writing the value has run code that began a new pose
    }
}

}  // namespace engine
