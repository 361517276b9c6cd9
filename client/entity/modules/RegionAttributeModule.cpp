#include "client/entity/modules/RegionAttributeModule.h"

#include "client/entity/creature/Creature.h"
#include "client/scene/SceneModel_M3.h"
#include "client/scene/ground/GridMap.h"
#include "client/tables/SharedTable.h"
#include "engine/math/Numbers.h"

namespace client {

static std::pair<int, int> CellOf(const Creature& creature) {
    const Vec3 place = creature.GetPosition3D() / GridMap::GRIDUNIT;
    return {ToInt(place.x), ToInt(place.z)};
}

RegionAttributeModule::RegionAttributeModule(Creature& owner) : m_Creature(owner) {
    SceneModel_M3::onAreaRegionChanged.Add({this, &RegionAttributeModule::LookAnew});
}
RegionAttributeModule::~RegionAttributeModule() {
    SceneModel_M3::onAreaRegionChanged.Remove({this, &RegionAttributeModule::LookAnew});
}

void RegionAttributeModule::OnRecycle() {
    m_LastRegionIdx = -1;
    LookAnew();
}

void RegionAttributeModule::UpdateRegion() {
    const SceneModel_M3& scene = SceneModel_M3::Instance();
    const auto [x, z] = CellOf(m_Creature);
    const bool isKnown = m_LastGridX >= 0 && m_LastGridZ >= 0 && x == m_LastGridX && z == m_LastGridZ;
    if (!scene.isAreaRegionInit() || isKnown) return;
    m_LastGridX = x;
    m_LastGridZ = z;
    const int region = scene.GetRegionIdx(x, z);
    if (region == m_LastRegionIdx) return;
    m_Creature.OnEntityEvent(eEntityEvent::eRegionChange, std::exchange(m_LastRegionIdx, region), region);
}

int RegionAttributeModule::GetRegionIdx() const {
    const auto [x, z] = CellOf(m_Creature);
    return SceneModel_M3::Instance().GetRegionIdx(x, z);
}

bool RegionAttributeModule::IsAreaType(int etype) const {
    const int region = GetRegionIdx();
    if (region <= 0) return etype == 0;
    const sceneareaconfig* area = FindRow<sceneareaconfig>(region);
    return area && std::find(area->attributes.begin(), area->attributes.end(), etype) != area->attributes.end();
}

}  // namespace client
