// A common interface to the rows of body models and attachments, and the table of shader values.
#pragma once

#include "client/tables/ActorTables.h"
#include "client/tables/AttachmentTables.h"

namespace engine {
class Material;
class PropertySheet;
class Texture;
}  // namespace engine

namespace client {

// A row of the table of body models or of a table of attachments. Functions for columns that the row's table doesn't
// have return empty values.
class IAttachment {
public:
    virtual ~IAttachment() = default;
    virtual const std::string& GetABName() const = 0;
    virtual int GetID() const = 0;
    virtual const std::string& GetSkinName() const = 0;
    virtual std::string GetHPName() const { return {}; }
    virtual const std::string& GetMatName() const = 0;
    virtual SharedList<float> GetPosition() const { return nullptr; }
    virtual SharedList<float> GetRotation() const { return nullptr; }
    virtual SharedList<float> GetScale() const { return nullptr; }
    virtual const std::string& GetShaderName() const = 0;
    virtual SharedList<strIntData> GetEffects() const = 0;
    virtual SharedList<int> GetComponents() const { return nullptr; }
    virtual SharedList<std::string> GetDropNodes() const { return nullptr; }
    virtual SharedList<float> GetBounds() const { return nullptr; }
    virtual SharedList<int> GetGUIPlaceHolder() const { return nullptr; }
    virtual SharedList<int> GetScenePlaceHolder() const { return nullptr; }
    virtual SharedList<float> GetFlashArgs() const { return nullptr; }
    virtual const std::string& GetAnimName() const = 0;
    virtual std::string GetFaceABName() const { return {}; }
    virtual SharedList<float> GetBillboardPosition() const { return nullptr; }
    // Returns whether `GetMatName` is the bundle of a list of materials. The result is cached.
    bool IsMaterialListAsset() const;
    virtual const std::string& GetIdleEffectGroup() const = 0;

private:
    mutable int8_t m_IsMaterialListAsset = -1;
};

// Implements the functions of IAttachment whose columns have the same name in `attachmentConfig` and
// `charactermodelconfig`.
template <class Row>
class AttachmentRow : public IAttachment {
public:
    const std::string& GetABName() const override { return row().AssetbundleName; }
    int GetID() const override { return row().id; }
    const std::string& GetSkinName() const override { return row().SkinAB; }
    const std::string& GetMatName() const override { return row().Material; }
    const std::string& GetShaderName() const override { return row().ShaderConfigName; }
    SharedList<strIntData> GetEffects() const override { return row().Effects; }
    const std::string& GetAnimName() const override { return row().AnimatorCtrl; }
    const std::string& GetIdleEffectGroup() const override { return row().IdleEffectGroup; }

private:
    const Row& row() const { return static_cast<const Row&>(*this); }
};

struct attachmentInfo : attachmentConfig, AttachmentRow<attachmentInfo> {
    std::string GetHPName() const override { return HPName; }
    void DoneRead(const std::string& fileUrl);
    BOOST_DESCRIBE_CLASS(attachmentInfo, (attachmentConfig), (), (), ())
};

struct charModelInfo : charactermodelconfig, AttachmentRow<charModelInfo> {
    SharedList<float> GetPosition() const override { return Position; }
    SharedList<float> GetRotation() const override { return Rotation; }
    SharedList<float> GetScale() const override { return Scale; }
    SharedList<int> GetComponents() const override { return Components; }
    SharedList<std::string> GetDropNodes() const override { return DropNodesOnLoad; }
    SharedList<float> GetBounds() const override { return Bounds; }
    SharedList<int> GetGUIPlaceHolder() const override { return guiPlaceHolder; }
    SharedList<int> GetScenePlaceHolder() const override { return scenePlaceHolder; }
    SharedList<float> GetFlashArgs() const override { return flashArgs; }
    std::string GetFaceABName() const override { return FaceAssetbundleName; }
    SharedList<float> GetBillboardPosition() const override { return BillBoardPosition; }
    SharedList<float> GetRunAnimationPara() const { return RunAnimationPara; }
    void DoneRead(const std::string& fileUrl);
    BOOST_DESCRIBE_CLASS(charModelInfo, (charactermodelconfig), (), (), ())
};

// What `jsonData` of body models and attachments can contain: values that replace the columns `AssetbundleName`,
// `SkinAB`, `Material`, `AnimatorCtrl`, `FaceAssetbundleName` (only body models) and `HPName` (only attachments).
struct AttachmentJsonData {
    static constexpr const char* NO_REPLACE = "[NO_REPLACE]";
    std::string modelAssetbundleName = NO_REPLACE, skinAssetBundleName = NO_REPLACE,
                materialAssetBundleName = NO_REPLACE, animatorAssetBundleName = NO_REPLACE,
                faceAssetbundleName = NO_REPLACE, HPName = NO_REPLACE;
    BOOST_DESCRIBE_CLASS(AttachmentJsonData, (),
                         (modelAssetbundleName, skinAssetBundleName, materialAssetBundleName, animatorAssetBundleName,
                          faceAssetbundleName, HPName),
                         (), ())
};

// Named sets of shader values. The client reads them, but no model gets them: `buffconfig.shader` names a material.
struct shaderconfig : RawData<std::string>, TableRow<shaderconfig> {
    std::string name,                          // name of the shader; must exist, or nothing is applied
        postfix;                               // not used by the client
    bool supportAlphaModifier = false;         // not used by the client
    SharedList<std::string> textures;          // names of textures of the shader package
    SharedList<shaderconfig_color> colors;     // [{"name": property, "value": [red, green, blue, alpha]}, ...] from 0
                                               // to 255; alpha may be missing
    SharedList<shaderconfig_floats> floats;    // [{"name": property, "value": 0.5}, ...]
    SharedList<shaderconfig_vectors> vectors;  // [{"name": property, "x": 0, "y": 0, "z": 0, "w": 0}, ...]
    std::string keyword;                       // keyword that is enabled on the material; empty: none
    TABLE("config/rawdata/shaderconfig", 9, "4a2f4a18ac897670648ca660437ff6ba")
    BOOST_DESCRIBE_CLASS(shaderconfig, (RawData<std::string>),
                         (name, postfix, supportAlphaModifier, textures, colors, floats, vectors, keyword), (), ())

    void DoneRead(const std::string& fileUrl);

    void Apply(Material& material) const;
    // Sets the values on a material and enables the keyword. Returns true, with the keyword's name, if the keyword
    // wasn't enabled before.
    bool Apply(Material& material, std::optional<std::string>& keywordEnabled) const;
    // Sets the values and the textures, which come from the shader package, on a property sheet.
    void Apply(PropertySheet& block) const;

    // Finds a texture of the shader package and the property that it belongs to. Returns false for an unknown name.
    static inline std::function<bool(const std::string& name, Texture*& texture, int& property)> GetLocalTexture;

private:
    void ApplyValues(PropertySheet& sheet) const;
};

}  // namespace client
