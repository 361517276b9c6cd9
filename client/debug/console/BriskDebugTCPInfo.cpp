// The texts of the info view's tabs, and the tree of a scene for the log.
#include "client/debug/console/BriskDebugTCP.h"
#include "client/debug/console/DebugTexts.h"
#include "client/debug/statistics/MemoryStatistics.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/device/PhoneNativeHelper.h"
#include "client/script_api/options/PerformanceInterface.h"
#include "engine/device/Device.h"
#include "engine/platform/Application.h"
#include "engine/platform/DesktopWindow.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/render/Quality.h"
#include "engine/render/Render.h"

namespace client {

// ---- the texts of the info view's tabs

// Returns a line "name : value" for each field.
template <class T>
static std::string ValuesOf(const T* object, std::string_view indentation) {
    std::string text;
    for (const Field& field : TypeOf<T>().fields) {
        const Variant value = field.Get(object);
        const bool isEnum = field.type->kind == Type::Kind::Enum;
        text += fmt::format("{}{} : {}\n", indentation, field.name,
                            isEnum ? field.type->EnumName(value.As<int64_t>()) : value.ToText());
    }
    return text;
}

static std::string QualityText() {
    return "QualitySettings\n" + ValuesOf(&Quality::current(), "");
}

static std::string PhoneText() {
    IPhoneNative& phone = PhoneNativeHelperManager::Instance();
    static const std::string identifier = phone.GetIMEI();  // read only once, since each access is logged
    std::string text = fmt::format("Phone\n\tGetIMEI:{}\n", identifier);
    for (const std::string& line : MemoryLinesOf(phone)) text += fmt::format("\t{}\n", line);
    if (PerformanceInterface* performance = PerformanceInterface::Instance()) performance->PrintSelf(text);
    return text;
}

static std::string BuffText() {
    const Creature* player = EntityManager::MainPlayer();
    return player ? fmt::format("{}", fmt::join(BuffLinesOf(*player), "")) : "player.buff no player";
}

// Returns for each pixel format whether the device can render to such textures, and then whether it can show them.
static std::string FormatsText() {
    const Device* device = Device::current();
    std::string text = "\tSupportsTextureFormat:\n";
    for (const bool asTarget : {true, false}) {
        text += asTarget ? "RenderTextureFormat Linear is Support\n" : "TextureFormat Sample is Support\n";
        for (const auto& [name, format] : TypeOf<PixelFormat>().enumerators)
            text += fmt::format("\tformat {0} gFormat {0} isSupport {1}\n", name,
                                device && device->Supports(PixelFormat(format), asTarget) ? "True" : "False");
    }
    return text;
}

std::string BriskDebugTCP::GetSystemInfo() {
    LogWarning("BriskDebugTCP.GetSystemInfoOnly");
    return fmt::format(
               "Screen and Application\n\tScreen.currentResolution:{},{},{}\n"
               "\tScreen.sleepTimeout:{}\n\tApplication.targetFrameRate:{}\nSystemInfo\n",
               Render::screenWidth(), Render::screenHeight(), DesktopWindow::refreshRate(),
               Application::neverSleep ? "never" : "system", Application::targetFrameRate) +
           ValuesOf<DeviceInfo>(nullptr, "\t") + FormatsText();
}

std::string BriskDebugTCP::GetMemoryStatistics(bool objectData, bool poolData) {
    return MemoryStatistics::GetMemoryStatistics(objectData, poolData);
}

void BriskDebugTCP::RefreshInfoView() {
    switch (m_InfoTypeIndex) {
        case InfoType::None:
            return;
        case InfoType::QualityView:
            return SetInfoView(QualityText());
        case InfoType::PhoneView:
            return SetInfoView(PhoneText());
        case InfoType::MemoryView:
            return SetInfoView(GetMemoryStatistics(true, true));
        case InfoType::PlayerBuffView:
            return SetInfoView(BuffText());
        case InfoType::SystemInfoView:
            if (!m_CachedStringInfo) m_CachedStringInfo = GetSystemInfo();
            return SetInfoView(*m_CachedStringInfo);
    }
}

// ---- the tree of a scene

static void PrintHierarchy(const SceneObject& object, int depth) {
    LogInfo("{}{}\tactiveSelf={}", std::string(size_t(depth), '\t'), object.name(),
            object.activeSelf() ? "True" : "False");
    for (int i = 0; i < object.transform().childCount(); ++i)
        PrintHierarchy(object.transform().Child(i).sceneObject(), depth + 1);
}

void BriskDebugTCP::GetHierarchy(const std::string& name) {
    const SceneObject* object = SceneObject::Find(name);
    if (!object) {
        const std::string copy = name + "(Clone)";
        object = SceneObject::Find(copy);
        if (object) LogInfo(" try {}", copy);
    }
    if (object) PrintHierarchy(*object, 0);
}

}  // namespace client
