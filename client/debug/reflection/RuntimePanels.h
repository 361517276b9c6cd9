// Panels that show the scene on the device: a list of all its objects, and the contents of one of them.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace engine {
class InputField;
class Text;
}  // namespace engine

namespace client {

// Updates its text once a second while it is shown.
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

// Lists the names of all objects, indented by their level. "-" marks inactive objects.
class RuntimeHierarchy : public RuntimePanel {
    BOOST_DESCRIBE_CLASS(RuntimeHierarchy, (RuntimePanel), (), (), ())

protected:
    std::string Content() const override;
};

// Shows the components and their members of the object whose name or path is entered in the field.
class RuntimeInspector : public RuntimePanel {
public:
    Ref<InputField> m_Name;
    BOOST_DESCRIBE_CLASS(RuntimeInspector, (RuntimePanel), (m_Name), (), ())

protected:
    std::string Content() const override;
};

}  // namespace client
