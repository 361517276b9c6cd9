#include "client/debug/demo/MapCameraLuaTest.h"

#include "engine/core/SceneObject.h"

namespace client {
namespace {

template <auto value>
float* OfProvider() {
    return MapCameraLuaTest::ProviderInstance ? &(MapCameraLuaTest::ProviderInstance.get()->*value) : nullptr;
}
template <auto axis>
float* OfOrbit() {
    return MapCameraLuaTest::POV ? &(MapCameraLuaTest::POV.get()->*axis).speed : nullptr;
}

template <float* (*find)()>
void AddValue(const char* name) {
    Field field;
    field.name = name;
    field.type = &TypeOf<float>();
    field.isStatic = true;
    field.get = [](const void*) -> Variant {
        const float* value = find();
        return value ? *value : 0.0f;
    };
    field.set = [](void*, const Variant& to) {
        if (float* value = find()) *value = to.As<float>();
    };
    const_cast<Type&>(TypeOf<MapCameraLuaTest>()).AddProperty(std::move(field));
}

}  // namespace

void MapCameraLuaTest::DescribeValues() {
    using Input = CineMapCameraInputAxisProvider;
    AddValue<OfOrbit<&OrbitAim::horizontal>>("XSpeed");
    AddValue<OfOrbit<&OrbitAim::vertical>>("YSpeed");
    AddValue<OfProvider<&Input::zoomSpeed>>("Scale");
    AddValue<OfProvider<&Input::maxZoomSpeed>>("MaxZoomSpeed");
    AddValue<OfProvider<&Input::minZoomSpeed>>("MinZoomSpeed");
    AddValue<OfProvider<&Input::ignoreX>>("ignoreX");
    AddValue<OfProvider<&Input::ignoreY>>("ignoreY");
    AddValue<OfProvider<&Input::bottomRange>>("bottomRange");
    AddValue<OfProvider<&Input::bottomMove>>("bottomMove");
}

void MapCameraLuaTest::Start() {
    if (VirtualCamera) {
        POV = VirtualCamera->GetComponent<OrbitAim>();
        Transposer = VirtualCamera->GetComponent<FramingFollower>();
    }
    ProviderInstance = Provider;
}

}  // namespace client
