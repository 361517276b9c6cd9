#include "client/net/AttributeIds.h"

namespace client {

void RenumberAttributes(std::initializer_list<std::pair<const char*, int32_t*>> ids,
                        const std::map<std::string, int>& source) {
    for (auto [name, id] : ids)
        if (auto found = source.find(name); found != source.end()) *id = found->second;
}

}  // namespace client
