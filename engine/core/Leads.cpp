/*
 * Holds one table for the whole process, from class and member name to the declared Lead.
 */
#include "engine/core/Leads.h"

#include <typeindex>

namespace engine {

static std::map<std::pair<std::type_index, std::string_view>, Lead>& AllLeads() {
    static auto* all = new std::map<std::pair<std::type_index, std::string_view>, Lead>;
    return *all;
}

// The key keeps only a view of `member`, so the text must outlive the table, as a literal does. A
// repeated declaration replaces the earlier one.
void Lead::Add(const std::type_info& owner, const char* member, const Lead& lead) {
    AllLeads().insert_or_assign({owner, member}, lead);
}

const Lead* Lead::Of(const std::type_info& owner, std::string_view member) {
    const auto found = AllLeads().find({owner, member});
    return found == AllLeads().end() ? nullptr : &found->second;
}

const Lead* Lead::Of(const Type& owner, std::string_view member) {
    const Lead* lead = Of(*owner.info, member);
    // The class's own declaration wins, then the first base that has one.
    for (const Type::Base& base : owner.bases)
        if (!lead) lead = Of(*base.type, member);
    return lead;
}

}  // namespace engine
