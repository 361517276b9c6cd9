/*
 * Fills in missing masks in one type of JSON asset by running the client's own conversion on the
 * authors' bit lists, then writes the document back into the asset.
 */
#include "client/entity/settings/RefreshAllBodyPartsConfig.h"
#include "tools/packing/fields/ComputedFields.h"

namespace packing {

using namespace engine;
namespace json = boost::json;

// Computes the bit masks that the client compares. Authors write the numbers of the bits, such as "1,3".
void ComputeAttributeMasks(PackedAsset& asset) {
    // Must come before parsing, as other assets needn't be JSON.
    if (!asset.type.ends_with("RefreshAllBodyPartsModuleConfigAsset")) return;
    json::value document = ParseJson(AsText(asset.bytes), asset.place);
    for (auto& [type, fields] : document.as_object())
        for (const char* list : {"config", "npc"}) {
            // Either list may be absent, but each entry in one must have "attrs", or at() throws.
            json::value* kinds = fields.as_object().if_contains(list);
            if (!kinds) continue;
            for (json::value& kind : kinds->as_array())
                for (json::value& attribute : kind.at("attrs").as_array()) {
                    json::object& members = attribute.as_object();
                    // A mask that is already there is kept, even if it differs from the bits.
                    if (!members.contains("m_AttrBit") || members.contains("attrMask")) continue;
                    client::RefreshAllBodyPartsModuleConfigAttr bits;
                    bits.m_AttrBit = members.at("m_AttrBit").as_string().c_str();
                    bits.AttrBitOnValueChanged();
                    members["attrMask"] = bits.attrMask;
                }
        }
    asset.bytes = ToBytes(WriteJson(document, JsonStyle::Indented));
}

}  // namespace packing
