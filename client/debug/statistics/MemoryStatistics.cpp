#include "client/debug/statistics/MemoryStatistics.h"

#include "client/assets/bundles/AssetRefCacheGroup.h"
#include "client/assets/pools/ObjectPool.h"
#include "client/debug/SceneRoots.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "engine/lua/ScriptState.h"
#include "engine/platform/DeviceInfo.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Graphic.h"

namespace client {
namespace {

struct Figure {
    const char* name;
    float megabytes;
};

std::array<Figure, 4> Figures() {
    const DeviceInfo::Memory memory = DeviceInfo::memory();
    const auto megabytes = [](double bytes) { return float(bytes / MemoryStatistics::MEMORY_DIVIDER); };
    const float scripts = ScriptState::exists() ? megabytes(ScriptState::current().usedKilobytes() * 1024) : 0;
    return {{{"alloc", megabytes(double(memory.allocated))},
             {"reserved", megabytes(double(memory.reserved))},
             {"brisk", scripts},
             {"briskHeap", scripts}}};
}

}  // namespace

void MemoryStatistics::CountObjects() {
    objectCount = renderObjectCount = renderedObjectCount = graphicObjectCount = 0;
    const auto count = [](const SceneObject& object) {
        if (!object.activeInHierarchy()) return;
        ++objectCount;
        if (const Renderer* renderer = object.GetComponent<Renderer>()) {
            ++renderObjectCount;
            renderedObjectCount += renderer->isVisible();
        } else {
            graphicObjectCount += object.GetComponent<Graphic>() != nullptr;
        }
    };
    for (const SceneObject* root : SceneRoots()) root->ForEachInTree(count);
}

std::string MemoryStatistics::GetMemoryStatistics(bool objectData, bool poolData) {
    std::string text = "memory:\n";
    for (const Figure& figure : Figures()) text += fmt::format("\t{}:{}\n", figure.name, figure.megabytes);
    if (objectData) CountObjects();
    if (poolData) text += ObjectPoolStatistics::GetStatistics();
    text += AssetRefCacheGroupManager::Instance().Report();
    if (EffectSystemLocator::effectManager) EffectSystemLocator::effectManager->ToStringBuilder(text);
    return text + fmt::format("gameObject\\renderObject\\visibleObject\\ui.graphic\n\t{}\\{}\\{}\\{}\t\n", objectCount,
                              renderObjectCount, renderedObjectCount, graphicObjectCount);
}

void MemoryStatistics::GetBriefMemoryStatistics(std::string& builder) {
    for (const Figure& figure : Figures()) builder += fmt::format("\t{}:{:.1f}", figure.name, figure.megabytes);
    builder += '\t';
}

}  // namespace client
