// The scene on the device itself: a list of all that is in it, and what one of these things holds.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace engine {
class InputField;
class Text;
}  // namespace engine

namespace client {

// Written anew once a second while it is shown.
class RuntimePanel : public Component {
public:
    Ref<Text> m_Text;
    void OnEnable() override { due_ = 0; }
    void Update() override;
    BOOST_DESCRIBE_CLASS(RuntimePanel, (Component), (m_Text), (), ())

protected:
    virtual std::string Content() const = 0;

private:
    double due_ = 0;
};

// Names, a level more to the right for each parent; "-" before what is switched off.
class RuntimeHierarchy : public RuntimePanel {
    BOOST_DESCRIBE_CLASS(RuntimeHierarchy, (RuntimePanel), (), (), ())

protected:
    std::string Content() const override;
};

// The components of the object whose name or path stands in the field, with their members.
class RuntimeInspector : public RuntimePanel {
public:
    Ref<InputField> m_Name;
    BOOST_DESCRIBE_CLASS(RuntimeInspector, (RuntimePanel), (m_Name), (), ())

protected:
    std::string Content() const override;
};

}  // namespace client
