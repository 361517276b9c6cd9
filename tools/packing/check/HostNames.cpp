#include "tools/packing/check/HostNames.h"

#include "client/script/EngineClasses.h"
#include "engine/lua/ScriptNames.h"
#include "engine/lua/ScriptOffers.h"

namespace packing {

using namespace engine;

HostNames::HostNames() {
    client::BindEngineClasses();
    for (ScriptOffer bind : ScriptOffers()) bind();
    scripts_.Run(R"(
        function IsThere(place, name) return rawget(place, name) ~= nil end
        function IsEnumeration(place)
            for _, value in next, place do
                if type(value) ~= "number" then return false end
            end
            return next(place) ~= nil
        end
        function IsModule(name) return package.loaded[name] ~= nil or package.preload[name] ~= nil end)");
}

HostNames::Answer HostNames::Find(std::string_view chain, std::string& missing) {
    size_t end = std::min(chain.find('.'), chain.size());
    if (!scripts_.Table(chain.substr(0, end))) return Answer::SomebodyElses;
    while (end < chain.size()) {
        const std::string_view place = chain.substr(0, end);
        const size_t next = std::min(chain.find('.', end + 1), chain.size());
        const std::string name(chain.substr(end + 1, next - end - 1));
        missing = chain.substr(0, next);
        if (!scripts_.Function("IsThere").Call<bool>(scripts_.Table(place), name)) {
            if (scripts_.Function("IsEnumeration").Call<bool>(scripts_.Table(place))) return Answer::NoSuchValue;
            const Type* type = Type::Find(place);
            if (!type || type->kind != Type::Kind::Class) return Answer::NoSuchTable;
            return script::KindOfMember(*type, name).empty() ? Answer::NoSuchMember : Answer::There;
        }
        if (!scripts_.Table(missing)) return Answer::There;
        end = next;
    }
    return Answer::There;
}

bool HostNames::HasGlobal(const std::string& name) {
    return scripts_.Function("IsThere").Call<bool>(scripts_.Table("_G"), name);
}

bool HostNames::HasModule(const std::string& name) {
    return scripts_.Function("IsModule").Call<bool>(name);
}

}  // namespace packing
