// Components of templates that hold alternative materials: other colours of an effect, other skins of a creature, or a
// shader keyword.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"

namespace client {

// The materials for one renderer of an effect. MaterialGroupSwitcher, a component of the effect, sets them when the
// effect is played with a material group, whatever the group's id.
struct MaterialGroupData {
    int id = 0;
    std::vector<Strong<Material>> sharedMaterials;
    Ref<Renderer> renderer;
    std::string rendererName;  // path below the effect; used instead of `renderer` unless empty
};
BOOST_DESCRIBE_STRUCT(MaterialGroupData, (), (id, sharedMaterials, renderer, rendererName))

class MaterialGroupSwitcher : public Component {
public:
    std::vector<MaterialGroupData> materialGroup;
    void Apply(int id) { Apply(id, transform()); }
    void Apply(int id, const Transform& root);
    BOOST_DESCRIBE_CLASS(MaterialGroupSwitcher, (Component), (materialGroup), (), ())
};

// Placed on a creature's model: changes its skin; `Restore` returns to the previous one. The groups are numbered from 0,
// without gaps: 0 is the skin at the start, so it needs a group, too.
struct MaterialSwitcherGroup {
    int id = 0;
    std::vector<Strong<Material>> materials;
};
BOOST_DESCRIBE_STRUCT(MaterialSwitcherGroup, (), (id, materials))

class MaterialSwitcher : public Component {
public:
    int mMaterialID = 0;
    std::vector<MaterialSwitcherGroup> mMaterialGroup;
    Ref<Renderer> mRenderer;
    void Change(int id);
    void Restore();
    bool isChanged() const { return !mMaterialIDStack.empty(); }
    BOOST_DESCRIBE_CLASS(MaterialSwitcher, (Component), (mMaterialID, mMaterialGroup, mRenderer, Change, Restore), (),
                         ())

private:
    void Show(int id);
    std::vector<int> mMaterialIDStack;
};

class MaterialKeyword : public Component {
public:
    std::string m_keyword;
    bool m_flag = false;
    void ApplyKeyword();
    void ApplyGlobalKeyword();
    BOOST_DESCRIBE_CLASS(MaterialKeyword, (Component), (m_keyword, m_flag, ApplyKeyword, ApplyGlobalKeyword), (), ())
};

}  // namespace client
