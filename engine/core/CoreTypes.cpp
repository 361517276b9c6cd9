// Registers the basic types: numbers and texts by the names that scripts use, shapes, and the core's own classes.
#include "engine/core/Asset.h"
#include "engine/core/NamedOperation.h"
#include "engine/core/TransformClaim.h"
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/math/Shapes.h"

namespace engine {

void RegisterCoreTypes() {
    Register<bool>("bool");
    Register<int8_t>("sbyte");
    // The names differ from C++ here: "byte" is unsigned, 0 to 255, and "long" has 64 bits even on
    // platforms where a C++ long has 32.
    Register<uint8_t>("byte");
    Register<int16_t>("short");
    Register<uint16_t>("ushort");
    Register<int32_t>("int");
    Register<uint32_t>("uint");
    Register<int64_t>("long");
    Register<uint64_t>("ulong");
    Register<float>("float");
    Register<double>("double");
    Register<std::string>("string");

    Register<Vec2>("engine.Vec2");
    Register<Vec3>("engine.Vec3");
    Register<Vec4>("engine.Vec4");
    Register<Quat>("engine.Quat");
    Register<Color>("engine.Color");
    Register<Rect>("engine.Rect");
    Register<Bounds>("engine.Bounds");
    Register<AnimationCurve>("engine.AnimationCurve");
    Register<Gradient>("engine.Gradient");

    Register<Asset>("engine.Asset");
    // Writing by name goes through the setters, so it respects claims: a layer or activeSelf that
    // is set during a claim shows only once the last claim has ended.
    Register<SceneObject>("engine.SceneObject")
        .Property<&SceneObject::name, &SceneObject::SetName>("name")
        .Property<&SceneObject::tag, &SceneObject::SetTag>("tag")
        .Property<&SceneObject::layer, &SceneObject::SetLayer>("layer")
        .Property<&SceneObject::activeSelf, &SceneObject::SetActive>("activeSelf");
    // Both properties act beyond a plain field: "name" renames the whole scene object, and
    // "enabled" runs OnEnable or OnDisable.
    Register<Component>("engine.Component")
        .Property<&Component::name, &Component::SetName>("name")
        .Property<&Component::enabled, &Component::SetEnabled>("enabled");
    Register<Transform>("engine.Transform")
        .Property<&Transform::position, &Transform::SetPosition>("position")
        .Property<&Transform::rotation, &Transform::SetRotation>("rotation")
        .Property<&Transform::eulerAngles, &Transform::SetEulerAngles>("eulerAngles")
        .Property<&Transform::localPosition, &Transform::SetLocalPosition>("localPosition")
        .Property<&Transform::localRotation, &Transform::SetLocalRotation>("localRotation")
        .Property<&Transform::localEulerAngles, &Transform::SetLocalEulerAngles>("localEulerAngles")
        .Property<&Transform::localScale, &Transform::SetLocalScale>("localScale");
    // Reading the scale returns the unclaimed value: code that changes only one of its axes must not take over a
    // claimed scale.
    const_cast<Type&>(TypeOf<Transform>()).ChangeField("localScale", [](Field& scale) {
        // Replaces only the getter, so the field must already exist from the Property call above.
        // With an own scale of (1, 1, 1) and a claimed one of (2, 2, 2), a script that sets x to 3
        // writes (3, 1, 1); reading the claimed scale would make it (3, 2, 2), which would stay
        // after the claim.
        scale.get = [](const void* at) { return Variant(ScaleClaim::Own(*static_cast<const Transform*>(at))); };
    });
    // The two forms share a name and differ in their number of arguments. The plus turns the
    // lambda into a function pointer, which can be a template argument.
    AddOperation<+[](Transform& child, Transform* parent) { child.SetParent(parent); }>("SetParent");
    AddOperation<+[](Transform& child, Transform* parent, bool staysInWorld) {
        child.SetParent(parent, staysInWorld ? Placement::World : Placement::Local);
    }>("SetParent");
    // A bare member pointer compiles only while the method has a single overload; otherwise a
    // lambda has to choose one.
    AddOperation<&Transform::SetSiblingIndex>("SetSiblingIndex");
    AddOperation<&Transform::SetAsFirstSibling>("SetAsFirstSibling");
    AddOperation<&Transform::SetAsLastSibling>("SetAsLastSibling");
    AddOperation<&Transform::DetachChildren>("DetachChildren");
    // Takes three numbers, so that callers by name needn't build a Vec3 first.
    AddOperation<+[](Transform& it, float x, float y, float z) { it.Translate({x, y, z}); }>("Translate");
    AddOperation<+[](Transform& it, float x, float y, float z) { it.Rotate({x, y, z}); }>("Rotate");
}

}  // namespace engine
