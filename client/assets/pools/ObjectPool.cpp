#include "client/assets/pools/ObjectPool.h"

#include <boost/core/demangle.hpp>

#include "client/assets/pools/PoolsInUse.h"

namespace client {
namespace {

std::vector<std::pair<std::string, IObjectPool*>>& s_ObjectPoolList() {
    static auto& pools = *new std::vector<std::pair<std::string, IObjectPool*>>;
    return pools;
}

}  // namespace

void ObjectPoolStatistics::Register(IObjectPool& pool, std::string name) {
    s_ObjectPoolList().emplace_back(std::move(name), &pool);
}

std::string ObjectPoolStatistics::GetStatistics() {
    std::string report = "ObjectPools:\n";
    for (auto& [name, pool] : s_ObjectPoolList()) report += fmt::format("\t{}={}\n", name, pool->countInactive());
    return report;
}

void ObjectPoolStatistics::ClearObjectPools() {
    auto& pools = s_ObjectPoolList();
    for (size_t i = 0; i < pools.size(); ++i) pools[i].second->ClearObjectPool();
}

std::map<std::string, int> PooledObjectsInUse() {
    std::map<std::string, int> inUse;
    for (auto& [name, pool] : s_ObjectPoolList()) inUse[name] += pool->countAll() - pool->countInactive();
    return inUse;
}

std::string ObjectPoolStatistics::NameOf(const std::type_info& type) {
    return boost::core::demangle(type.name());
}

}  // namespace client
