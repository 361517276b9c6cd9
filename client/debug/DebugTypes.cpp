#include "client/debug/DebugTypes.h"

#include "client/debug/console/BriskDebugTCP.h"
#include "client/debug/console/BriskDebugTCPLogPage.h"
#include "client/debug/console/BriskDebugTCPTouchInput.h"
#include "client/debug/console/CSGUIErrorBox.h"
#include "client/debug/maps/MapToolTypes.h"
#include "client/debug/reflection/Debugger.h"
#include "client/debug/reflection/ReflectionUtility.h"
#include "client/debug/reflection/RuntimePanels.h"
#include "client/debug/statistics/ActivePostProcessLayerView.h"
#include "client/debug/statistics/LogPointInternal.h"
#include "client/debug/statistics/PerformanceOverlay.h"
#include "client/debug/statistics/StatisticsText.h"
#include "client/gui/widgets/CSGUITextArea.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/text/Text.h"

namespace client {
namespace {

// Adds a read-only property to SceneObject that returns a list, so that the reflection console can navigate a scene.
void AddWayDown(const char* name, Variant (*get)(const void* object)) {
    Field field;
    field.name = name;
    field.type = &TypeOf<Variant::List>();
    field.isWritable = false;
    field.get = get;
    const_cast<Type&>(TypeOf<SceneObject>()).AddProperty(std::move(field));
}

void DescribeSceneObjects() {
    AddWayDown("components", [](const void* object) -> Variant {
        Variant::List list;
        for (const auto& each : static_cast<const SceneObject*>(object)->components()) list.emplace_back(each.get());
        return list;
    });
    AddWayDown("children", [](const void* object) -> Variant {
        Variant::List list;
        const Transform& parent = static_cast<const SceneObject*>(object)->transform();
        for (int i = 0; i < parent.childCount(); ++i) list.emplace_back(&parent.Child(i).sceneObject());
        return list;
    });
}

}  // namespace

void RegisterDebugTypes() {
    Register<ActivePostProcessLayerView>("ActivePostProcessLayerView");
    Register<BriskDebugTCP>("BriskDebugTCP");
    Register<BriskDebugTCPLogPage>("BriskDebugTCPLogPage");
    Register<BriskDebugTCPTouchInput>("BriskDebugTCPTouchInput");
    Register<CSGUIErrorBox>("CSGUIErrorBox");
    Register<LogPointInternal>("LogPointInternal");
    Register<PerformanceOverlay>("PerformanceOverlay");
    Register<ReflectionDebugger::Debugger>("Lodestar.ReflectionDebugger.Debugger");
    Register<ReflectionDebugger::ReflectionUtility>("Lodestar.ReflectionDebugger.ReflectionUtility");
    Register<RuntimeHierarchy>("RuntimeHierarchy");
    Register<RuntimeInspector>("RuntimeInspector");
    Register<StatisticsText>("StatisticsText");
    RegisterMapToolTypes();
    DescribeSceneObjects();
    RegisterPreviewTypes();
    RegisterDemoTypes();
}

}  // namespace client
