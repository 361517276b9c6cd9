// Copies values that are known only by their type, and converts them to and from variants.
#include "engine/core/Errors.h"
#include "engine/core/Type.h"

namespace engine {

using Kind = Type::Kind;

// Returns a variant with an independent copy of the value.
static Variant Boxed(const Type& type, const void* value) {
    // Variants hold vectors directly, so no shared object is needed.
    if (*type.info == typeid(Vec3)) return *static_cast<const Vec3*>(value);
    if (!type.make) return {};
    // The pointer owns the new object before anything is copied, so it is destroyed even if the
    // copying throws. For a class copied field by field, fields that aren't saved keep the values
    // that `make` gave them.
    std::shared_ptr<void> copy(type.make(), type.destroy);
    type.Copy(copy.get(), value);
    return Variant::Shared{std::move(copy), type.info};
}

Variant Type::Get(const void* value) const {
    // A conversion supplied by the type goes before the general handling by kind.
    if (access->toVariant) return access->toVariant(value);
    switch (kind) {
        case Kind::Class:
        case Kind::Map:
            return Boxed(*this, value);
        case Kind::List: {
            Variant::List list;
            // Elements are converted one by one, so the variant's list is separate from the
            // container: adding to it doesn't lengthen the original.
            for (size_t i = 0; i < access->count(value); ++i)
                list.push_back(element->Get(access->at(const_cast<void*>(value), i)));
            return list;
        }
        case Kind::Optional: {
            const void* inside = access->get(value);
            return inside ? element->Get(inside) : Variant();
        }
        case Kind::Owner: {
            // Unlike `Boxed`, this refers to the live object without owning it: the shared pointer
            // has an address but no owner. The variant must not be used after the owning pointer
            // has let go of the object.
            void* inside = access->dynamicObject(value);
            return inside ? Variant(Variant::Shared{{std::shared_ptr<void>(), inside}, access->dynamicType(value)})
                          : Variant();
        }
        default:
            return {};
    }
}

void Type::Set(void* value, const Variant& from) const {
    if (access->fromVariant) return access->fromVariant(value, from);
    if (kind == Kind::List && from.isList()) {
        Variant::List list = from.list();
        // Containers of fixed size have no `resize`, so for them the count must already match:
        // three elements can't take a list of two. If an element fails to convert later, those
        // before it have already been written.
        if (access->resize) access->resize(value, list.size());
        if (access->count(value) != list.size())
            throw WrongType(fmt::format("{} can't hold {} elements", fullName, list.size()));
        for (size_t i = 0; i < list.size(); ++i) element->Set(access->at(value, i), list[i]);
    } else if (kind == Kind::Optional) {
        // Nil empties the optional. Other values are converted straight into the content that
        // `emplace` provides.
        from.isNil() ? access->fill(value, nullptr) : element->Set(access->emplace(value), from);
    } else if (auto* vector = std::get_if<Vec3>(&from.value()); vector && *info == typeid(Vec3)) {
        *static_cast<Vec3*>(value) = *vector;
    } else if (auto* shared = std::get_if<Variant::Shared>(&from.value()); shared && *shared->type == *info) {
        // The value receives a copy and doesn't share the object. Only exactly the same type is
        // accepted; an object of a derived class goes on to the error.
        Copy(value, shared->object.get());
    } else {
        from.ThrowWrongType(fullName);
    }
}

void Type::Copy(void* to, const void* from) const {
    if (access->assign) return access->assign(to, from);
    switch (kind) {
        case Kind::Class:
            // Uses the steps prepared by `Settle`, so a change to the fields has no effect on
            // copying until that has run again.
            for (const CopyStep& step : copySteps_) {
                void* target = static_cast<char*>(to) + step.offset;
                const void* source = static_cast<const char*>(from) + step.offset;
                step.type ? step.type->Copy(target, source) : void(std::memcpy(target, source, step.size));
            }
            break;
        case Kind::List:
            // Target elements are copied into in place, so their unsaved fields may keep old
            // values if they existed before.
            if (access->resize) access->resize(to, access->count(from));
            for (size_t i = 0; i < access->count(to); ++i)
                element->Copy(access->at(to, i), access->at(const_cast<void*>(from), i));
            break;
        case Kind::Map:
            // Emptied first so that keys found only in the target disappear. The two maps must
            // therefore be different objects, or the source would be lost.
            access->resize(to, 0);
            access->forEach(const_cast<void*>(from),
                            [&](const void* key, void* each) { element->Copy(access->insert(to, key), each); });
            break;
        case Kind::Optional:
            if (const void* inside = access->get(from))
                element->Copy(access->emplace(to), inside);
            else
                access->fill(to, nullptr);
            break;
        case Kind::Owner: {
            // The object's dynamic class decides what is made, so a derived object isn't cut down
            // to the pointer's element type. A class that is unknown or can't be created leaves
            // the target null.
            const std::type_info* info = access->dynamicType(from);
            const Type* type = info ? Find(*info) : nullptr;
            if (!type || !type->make) return access->fill(to, nullptr);
            void* made = type->make();
            type->Copy(made, access->dynamicObject(from));
            // `made` points at the whole object, while the owner expects its element type, which
            // may lie at an offset inside.
            access->fill(to, type->Upcast(made, *element));
            break;
        }
        default:
            break;
    }
}

// Rebuilds everything from `fields`, so it can be called repeatedly. It reads the state of field
// and element types, which should be settled first; until then they count as possibly holding
// references, which costs time but misses nothing.
void Type::Settle() {
    saved_.clear();
    referring_.clear();
    copySteps_.clear();
    for (const Field& field : fields) {
        if (field.isStatic || field.get) continue;
        // Noted before the test for saving, so references in unsaved fields are visited too.
        if (field.type->mayRefer_) referring_.push_back({field.name, field.type, field.offset});
        if (!field.isSaved) continue;
        saved_.push_back({field.name.substr(0, field.name.find_last_not_of('_') + 1), field.type, field.offset});
        bool plain = field.type->access->isPlainBytes;
        CopyStep* last = copySteps_.empty() ? nullptr : &copySteps_.back();
        // Fields of 4 bytes at 8 and 12 become one step of 8 bytes at 8. A 1-byte field at 8
        // followed by one at 12 stays apart, as 8 + 1 isn't 12, so neither padding nor an unsaved
        // field in between is overwritten.
        if (plain && last && !last->type && last->offset + ptrdiff_t(last->size) == field.offset)
            last->size += field.type->size;
        else
            copySteps_.push_back({plain ? nullptr : field.type, field.offset, field.type->size});
    }
    switch (kind) {
        case Kind::Any:
        case Kind::Reference:
        case Kind::Strong:
            mayRefer_ = true;
            break;
        case Kind::Class:
            // An open class counts even without references of its own, since a pointer to it may
            // lead to a derived object that has some.
            mayRefer_ = isOpen || !referring_.empty();
            break;
        default:
            mayRefer_ = element && element->mayRefer_;
    }
}

void Type::ForEachReference(void* value, VisitReference visit, void* context, bool intoShared) const {
    switch (kind) {
        case Kind::Any:
        case Kind::Reference:
        case Kind::Strong:
            // A variant is handed over unopened; the visitor has to look into a list held by it,
            // as `Twins` does.
            visit(context, *this, value);
            break;
        case Kind::Class:
            for (const FieldPlace& field : referring_)
                field.type->ForEachReference(static_cast<char*>(value) + field.offset, visit, context, intoShared);
            break;
        case Kind::List:
            if (mayRefer_)
                for (size_t i = 0; i < access->count(value); ++i)
                    element->ForEachReference(access->at(value, i), visit, context, intoShared);
            break;
        case Kind::Map:
            if (mayRefer_)
                access->forEach(value, [&](const void*, void* each) {
                    element->ForEachReference(each, visit, context, intoShared);
                });
            break;
        case Kind::Optional:
            if (void* inside = access->get(value)) element->ForEachReference(inside, visit, context, intoShared);
            break;
        case Kind::Shared:
            // Shared objects are also in use elsewhere, so changing references in them while
            // turning those of a copy would affect the original. When they are included, nothing
            // records the visits, and an object shared from two places is visited twice.
            if (!intoShared) break;
            [[fallthrough]];
        case Kind::Owner: {
            const std::type_info* inside = access->dynamicType(value);
            const Type* type = inside ? Find(*inside) : nullptr;
            // Follows the dynamic class, so references in fields added by a derived class are
            // found. Objects of unknown classes are skipped.
            if (type) type->ForEachReference(access->dynamicObject(value), visit, context, intoShared);
            break;
        }
        default:
            break;
    }
}

}  // namespace engine
