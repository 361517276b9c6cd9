#include "client/entity/models/CommonConfigModel.h"

#include "client/frame/config/GamePath.h"
#include "client/script/PlinthConfigLookup.h"
#include "client/tables/ModelTables.h"
#include "engine/core/Attempt.h"

namespace client {

const commonconfig* CommonConfigModel::GetConfig() {
    return FindRow<commonconfig>(0);
}

shaderconfig* CommonConfigModel::GetShader(const std::string& key) {
    return FindRow<shaderconfig>(key);
}

const PathInfomation* CommonConfigModel::GetPath(int id) {
    if (!_mPathInfomation)
        Attempt(PathInfomation::cDataPath, [] {
            _mPathInfomation = PathInfomation::CreateFromFile(GamePath::writablePath, PathInfomation::cDataPath);
        });
    if (!_mPathInfomation) return nullptr;
    auto found = _mPathInfomation->find(id);
    return found == _mPathInfomation->end() ? nullptr : &found->second;
}

// ---- drops

RawDataIntDictionary<dropobject_outfit_config>& CommonConfigModel::GetDropObjectOutfitConfig() {
    FindRow<dropobject_outfit_config>(0);
    return TableOf<dropobject_outfit_config>();
}

const dropobject_outfit_config* CommonConfigModel::GetDropOutfitConfig(int type, int color) {
    const dropobject_outfit_lookup* looks = FindRow<dropobject_outfit_lookup>(type);
    const bool hasColor = looks && color >= 0 && size_t(color) < looks->outfitIds.size();
    return FindRow<dropobject_outfit_config>(hasColor ? looks->outfitIds[size_t(color)] : m_DefaultDropItem);
}

bool CommonConfigModel::GetDropAwardItemId(int awardType, int awardId, int& itemId) {
    itemId = awardId;
    auto items = s_CostMapConfig.find(awardType);
    if (items == s_CostMapConfig.end()) {
        std::optional<std::map<int, int>> answer = PlinthConfigLookup::GetCostMapConfig(awardType);
        if (!answer) return false;
        items = s_CostMapConfig.emplace(awardType, std::move(*answer)).first;
    }
    auto item = items->second.find(awardId);
    itemId = item == items->second.end() ? 0 : item->second;
    return true;
}

int CommonConfigModel::GetDropMoneyColor(int moneyId) {
    auto known = s_DropMoneySubIdLookup.find(moneyId);
    if (known != s_DropMoneySubIdLookup.end()) return known->second;
    if (!PlinthConfigLookup::hasSource()) return 0;
    return s_DropMoneySubIdLookup[moneyId] = PlinthConfigLookup::GetDropMoneySubId(moneyId);
}

// ---- data from the scripts

void CommonConfigModel::ForgetOtherLanguage() {
    static int edition = 0;
    if (edition == PlinthConfigLookup::edition()) return;
    edition = PlinthConfigLookup::edition();
    s_PetNameLookup.clear();
    namedItems_.clear();
}

const itemlookup* CommonConfigModel::GetItemLookup(int id) {
    ForgetOtherLanguage();
    if (!namedItems_.contains(id))
        if (std::optional<itemlookup> answer = PlinthConfigLookup::GetItemLookup(id)) {
            _mItemlookup[id] = std::move(*answer);
            namedItems_.insert(id);
        }
    const auto known = _mItemlookup.find(id);
    return known != _mItemlookup.end() ? &known->second : nullptr;
}

const MountLookup* CommonConfigModel::GetMountLookup(int id) {
    auto known = m_MountLookup.find(id);
    if (known == m_MountLookup.end()) known = m_MountLookup.emplace(id, PlinthConfigLookup::GetMountLookup(id)).first;
    return known->second ? &*known->second : nullptr;
}

const std::string& CommonConfigModel::GetPetShowName(int petType, int modelId) {
    ForgetOtherLanguage();
    auto known = s_PetNameLookup.find(modelId);
    if (known != s_PetNameLookup.end()) return known->second;
    static const std::string none;
    if (!PlinthConfigLookup::hasSource()) return none;
    return s_PetNameLookup[modelId] = PlinthConfigLookup::GetPetShowName(petType, modelId).value_or("");
}

}  // namespace client
