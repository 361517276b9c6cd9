// Carries a small script table to a C++ function: values by integer key.
//
//     // item:SetItem({[1001] = 12, [1003] = "axe"})
//     void SetItem(const std::shared_ptr<DataProp>& item) {
//         int id;
//         if (item->GetInt32(DataPropKey::eItemID, id)) ...
//
// The objects are reused in the next frame: copy what you want to keep.
#pragma once

#include "client/Common.h"
#include "engine/core/OrderedMap.h"
#include "engine/lua/ScriptValue.h"

namespace client {

// The keys of tables that describe an item on display.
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
    // The key of an entry: a DataPropKey or a plain number.
    struct Key {
        int value;
        Key(int value) : value(value) {}
        Key(DataPropKey key) : value(int(key)) {}
    };
    // Gets an entry as an integer. Returns false and sets `value` to 0 if there is no such entry. Numbers are rounded
    // half to even, strings are parsed; anything else throws.
    bool GetInt32(Key key, int& value) const;
    float GetSingle(Key key, float otherwise) const;
    // Returns an entry that is a list of tables. Empty if it is anything else.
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
