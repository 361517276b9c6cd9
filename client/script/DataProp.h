// A small script table on its way to a host operation: values by whole numbers.
//
//     // item:SetItem({[1001] = 12, [1003] = "axe"})
//     void SetItem(const std::shared_ptr<DataProp>& item) {
//         int id;
//         if (item->GetInt32(DataPropKey::eItemID, id)) ...
//
// Bags are lent for a frame: copy what has to stay.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"
#include "engine/lua/ScriptValue.h"

namespace client {

// The keys of bags that describe an item on display.
enum class DataPropKey : int32_t {
    eItemStart = 1000,
    eItemID,
    eItemIcon,
    eItemText,
    eItemCount,
    eItemIndex,
    eItemName,
    eItemQuality,
    eItemGray,
    eItemSeries,
    eItemActive,
    eItemBindFlag,
    eItemUpFlag,
    eItemUnableFlag,
    eItemSelectFlag,
    eItemCountEX,
    eItemBackIcon,
    eItemTime,
    eItemDataPro,
    eItemTextActive,
    eItemPrefixIcon,
    eItemQualityEffect,
    eItemClick,
    eItemNewFlag,
    eItemCheckFlag,
    eItemReddotFlag,
    eItemTopMask,
    eItemEffect,
    eItemExpire,
    eItemMask,
    eItemCenterText,
    eItemCenterFlag,
    eItemBottomLeftFlag,
    eItemBottomRightFlag,
    eItemTopLeftFlag,
    eItemTopRightFlag,
    eItemTopAnimation,
    eItemLockFlag,
    eBottomCenterText,
    eItemOverLayerCenterFlag,
    eItemOverLayerBottomLeftFlag,
    eItemOverLayerBottomRightFlag,
    eItemOverLayerTopLeftFlag,
    eItemOverLayerTopRightFlag,
    eItemOverLayerTopAnimation,
    eItemQualityEffectName,
    eItemFirstStarFlag,
    eItemSecondStarFlag,
    eItemThirdStarFlag,
    eCoolDownFlag,
    eTopLeftText,
    eTopRightText,
    eBottomLeftText,
    eBottomRightText,
    eClearItem,
    eEnableIconShaderEffect,
    eItemEnd
};
static_assert(int(DataPropKey::eItemEnd) == 1056);

class DataProp : public OrderedMap<int, Variant> {
public:
    // An enumeration's member or a number.
    struct Key {
        int value;
        Key(int value) : value(value) {}
        Key(DataPropKey key) : value(int(key)) {}
    };
    // False, and 0, without such an entry. Numbers round, halves to even; texts are read; what is no number throws.
    bool GetInt32(Key key, int& value) const;
    float GetSingle(Key key, float otherwise) const;
    // None when the entry is no list of bags.
    std::optional<std::vector<std::shared_ptr<DataProp>>> GetArray(Key key) const;
};

using DataPropList = std::vector<std::shared_ptr<DataProp>>;

}  // namespace client

namespace engine::script {

template <>
struct Value<std::shared_ptr<client::DataProp>> {
    static Kind KindOf() { return {Kind::Table, true}; }
    static std::shared_ptr<client::DataProp> Get(lua_State* state, int index);
};
template <>
struct Value<client::DataPropList> {
    static Kind KindOf() { return {Kind::Table, true}; }
    static client::DataPropList Get(lua_State* state, int index);
};

}  // namespace engine::script
