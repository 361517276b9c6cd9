// Help texts for fields in an editor's inspector. The client loads them but doesn't show them.
#pragma once

#include "client/Common.h"

namespace client {

enum class HelpType { None = 0, Info = 1, Warning = 2, Error = 3 };
BOOST_DESCRIBE_ENUM(HelpType, None, Info, Warning, Error)

struct HelpItem {
    HelpType type = HelpType::None;
    std::string content;
};
BOOST_DESCRIBE_STRUCT(HelpItem, (), (type, content))

// Names the method that returns the help for a field.
struct HelpAttribute {
    std::string MethodName;
};
BOOST_DESCRIBE_STRUCT(HelpAttribute, (), (MethodName))

}  // namespace client
