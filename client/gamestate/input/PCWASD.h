// W, A, S and D walk the hero as a stick would, but not while somebody writes. For scenes without a table of keys:
// where there is one, `PCKeyBoard_PCZuJian` takes its place.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class PCWASD : public Component {
public:
    float speed = 0.5f;                 // how far the stick would be held
    std::vector<std::string> skipName;  // no key counts while one of these is selected
    void Update() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(PCWASD, (Component), (speed, skipName), (), ())

private:
    bool walks_ = false;  // by these keys
};

}  // namespace client
