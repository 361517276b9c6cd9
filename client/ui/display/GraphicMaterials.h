// Components that change the materials of graphics at run time.
//
//     effect.changedList = {"_Brightness", "_MainPannerX"};     // animated fields that are copied to the material
//     keywords.SetKeyword("_GLOW", true);                       // on a private copy of the material
#pragma once

#include "client/Common.h"
#include "engine/math/Curve.h"
#include "engine/ui/UIImage.h"

namespace client {

// Copies the fields that are named in `changedList` to the material properties of the same names, in every frame.
class Custom_UIEffect_CommonCtrl : public Component {
public:
    Strong<Material> targetMaterial;  // defaults to the graphic's material
    std::vector<std::string> changedList;

    float _Brightness = -255, _Contrast = -255;
    Color _MainColor = Color::white;
    Strong<Texture> _MainTex, _MaskTex;
    float _ColorMask = -255, _MainPannerX = -255, _MainPannerY = -255;
    Strong<Texture> _TurbulenceTex, _TurbulenceMask;
    float _DistortPower = -255, _PowerX = -255, _PowerY = -255, _BlendSrc = -255, _BlendDst = -255, _BlendOp = -255,
          _ZWrite = -255, _Cull = -255, _NoiseStrength = -255, _NoiseSeed = -255, _Segment = -255, _BlurPowerX = -255,
          _BlurPowerY = -255;

    // Replaces `changedList`. The new list only takes effect with the next call of AddChangeList.
    void InitChangeList(const std::vector<std::string>& names) { changedList = names; }
    void AddChangeList(const std::vector<std::string>& names);

    void Awake() override;
    void Update() override;
    BOOST_DESCRIBE_CLASS(Custom_UIEffect_CommonCtrl, (Component),
                         (targetMaterial, changedList, _Brightness, _Contrast, _MainColor, _MainTex, _MaskTex,
                          _ColorMask, _MainPannerX, _MainPannerY, _TurbulenceTex, _TurbulenceMask, _DistortPower,
                          _PowerX, _PowerY, _BlendSrc, _BlendDst, _BlendOp, _ZWrite, _Cull, _NoiseStrength, _NoiseSeed,
                          _Segment, _BlurPowerX, _BlurPowerY, InitChangeList, AddChangeList),
                         (), ())

private:
    using Setter = void (*)(const Custom_UIEffect_CommonCtrl&, Material&);
    static const std::map<std::string, Setter>& lookup();
    void BeginToWrite();
    std::vector<Setter> updating;
};

// Gives its graphic a private copy of a material, and restores the former material when destroyed.
class SetGraphicMaterialProperty : public Component {
public:
    void SetKeyword(const std::string& keyword, bool enable);
    // Gives the graphic a copy of a material that the game's configuration lists by name. An unknown name removes the
    // material.
    void SetMaterial(const std::string& materialName);
    void InstantiateMat(const Material* source);
    void DestroyMatInstantiated();

    void OnDestroy() override { DestroyMatInstantiated(); }
    BOOST_DESCRIBE_CLASS(SetGraphicMaterialProperty, (Component), (SetKeyword, SetMaterial), (), ())

private:
    Graphic* graphic();

    Ref<Graphic> graphic_;
    Strong<Material> m_GaryMatInstantiateAsset, before_;
    bool m_GaryMatInstantiated = false;
};

// Sets the property `m_PropertyKey` of an image's material.
class ImageMaterialSetter : public Component {
public:
    Ref<UIImage> m_Image;
    AnimationCurve m_AnimationCurves;
    std::string m_PropertyKey;

    void SetProperty(float value, bool tweenedByAnimationCurve);
    BOOST_DESCRIBE_CLASS(ImageMaterialSetter, (Component), (m_Image, m_AnimationCurves, m_PropertyKey, SetProperty), (),
                         ())
};

}  // namespace client
