// Warns about global variables that scripts read but never set, such as the typo "Opne()", about scripts that they
// require but that don't exist, and about misspelt icons. For this it examines the compiled scripts, without running
// them.
#include <lua.hpp>

#include "client/script/BaseScript.h"
#include "client/script/EngineClasses.h"
#include "engine/content/SpriteData.h"
#include "engine/core/Log.h"
#include "engine/json/Records.h"
#include "engine/lua/ScriptOffers.h"
#include "engine/lua/ScriptState.h"
#include "tools/packing/check/CheckContent.h"

namespace packing {

using namespace engine;

// Scripts can define globals under names that they build at run time. So each word in a text counts as defined, and
// "OnSkill" also covers "OnSkill1". If a script checks whether a global exists, by a comparison or type(), that global
// isn't reported.
//
// Scripts often list icons, as in {[3001] = "potion", [3002] = "bread"} or {{icon = "bag"}, {icon = "map"}}. If all
// texts of a long list except one are icons, that one is reported. In short lists it may well be correct: {"gem",
// "herb", "all"}.
static const char* const looker = R"(
local util, bit = require "jit.util", require "bit"
local wanted, given, isOpen, compiled = {}, {}, false, ""
local reads = bit.band(util.funcbc(loadstring "return x", 1), 0xff)
local lastComparison = 15
local icons, lists = {}, {}
local scripts, required, addsModules = {}, {}, false
local example = loadstring "f 'x' return f 'x'"
local takesText, calls = bit.band(util.funcbc(example, 2), 0xff), {}
for _, at in ipairs {3, 6} do calls[bit.band(util.funcbc(example, at), 0xff)] = true end

local function Know(text)
    for word in text:gmatch "[%w_\128-\255]+" do given[word] = true end
end

local function AddToLists(constants)
    for key, text in pairs(constants) do
        if type(text) == "string" then
            local list = type(key) == "number" and constants or key
            lists[list] = lists[list] or {}
            table.insert(lists[list], text)
        end
    end
end

local function CheckLists(script, place)
    for _, list in pairs(lists) do
        local unknown = {}
        for _, text in ipairs(list) do
            if not icons[text] then table.insert(unknown, text) end
        end
        if #unknown == 1 and #list > 7 then
            local _, before = script:sub(1, script:find(unknown[1], 1, true)):gsub("\n", "")
            packer.Warn(('%s:%d: there is no icon "%s", although the rest of its list are icons'):format(place, before + 1, unknown[1]))
        end
    end
    lists = {}
end

-- Notes the script that is loaded if the instruction at `at` begins a call such as require "lua.bag". Calls such as
-- pcall(require, "lua.bag") may fail; there, `require` isn't in the register of the called function.
local function NoteRequired(code, at, place)
    local text, call = util.funcbc(code, at + 1), util.funcbc(code, at + 2)
    if not call or bit.band(text, 0xff) ~= takesText or not calls[bit.band(call, 0xff)] then return end
    if bit.band(util.funcbc(code, at), 0xff00) ~= bit.band(call, 0xff00) then return end
    local name = util.funck(code, -bit.rshift(text, 16) - 1)
    required[name] = required[name] or place .. ":" .. util.funcinfo(code, at).currentline
end

local function Look(code, place)
    local before
    for at = 1, math.huge do
        local step, form = util.funcbc(code, at)
        if not step then break end
        local name = bit.band(form, 0x780) == 0x500 and bit.rshift(step, 16)
        if name and bit.band(form, 0x78) ~= 0 then name = bit.band(name, 0xff) end
        name = name and util.funck(code, -name - 1)
        if name and bit.band(step, 0xff) == reads then
            local after = util.funcbc(code, at + 1)
            local isAsked = before == "type" or (after and bit.band(after, 0xff) <= lastComparison)
            if isAsked then given[name] = true end
            wanted[name] = wanted[name] or place .. ":" .. util.funcinfo(code, at).currentline
            isOpen = isOpen or name == "setfenv" or (name == "_G" and before == "setmetatable")
            if name == "require" then NoteRequired(code, at, place) end
        elseif name then
            Know(name)
            addsModules = addsModules or name == "preload" or name == "loaders"  -- of the table `package`
        end
        before = name
    end
    for at = -1, -math.huge, -1 do
        local inner = util.funck(code, at)
        if not inner then break end
        if type(inner) == "proto" then Look(inner, place) end
        if type(inner) == "table" then
            for key, value in pairs(inner) do Know(tostring(key) .. " " .. tostring(value)) end
            AddToLists(inner)
        end
    end
end

packer = {Know = Know}
function packer.KnowIcon(name) icons[name] = not tonumber(name) end
function packer.Read(text, place)
    scripts[place:lower():gsub("%.lua$", ""):gsub("/", ".")] = true
    local code = loadstring(text)
    if code then Look(code, place) else compiled = compiled .. text end  -- bytecode can't be split into words
    CheckLists(text, place)
end
function packer.Tell()
    addsModules = addsModules or compiled:find("preload", 1, true)
    for name, place in pairs(addsModules and {} or required) do
        if not (scripts[name:gsub("/", "."):lower()] or package.loaded[name] or package.preload[name]) then
            local whole = scripts["lua." .. name:lower()] and (', but there is "lua.%s"'):format(name) or ""
            packer.Warn(('%s: there is no script "%s"%s'):format(place, name, whole))
        end
    end
    for name, place in pairs(isOpen and {} or wanted) do
        local stem = name:gsub("%d+$", "")
        if rawget(_G, name) == nil and not (given[name] or given[stem] or compiled:find(stem, 1, true)) then
            packer.Warn(place .. ": the global variable " .. name .. " is read, but never set")
        end
    end
end)";

void CheckGlobals(const std::vector<BundleSource>& bundles, const std::set<std::string>& ownComponents) {
    ScriptState scripts;
    const ScriptState::Using here(scripts);
    client::BindEngineClasses();
    for (ScriptOffer bind : ScriptOffers()) bind();
    scripts.Run(looker);
    scripts.SetFunction("packer.Warn", [](lua_State* state) {
        LogWarning("{}", lua_tostring(state, 1));
        return 0;
    });
    for (const char* clients : {client::baseScript, client::beatScript}) scripts.Function("packer.Know")(clients);
    for (const std::string& name : ownComponents) scripts.Function("packer.Know")(name);
    ForEachAsset(bundles, [&](const BundleSource&, const PackedAsset& asset) {
        if (asset.kind != "atlas") return;
        for (const SpriteData& sprite : ReadJson<AtlasData>(AsText(asset.bytes), asset.place).sprites)
            scripts.Function("packer.KnowIcon")(sprite.name);
    });
    ForEachAsset(bundles, [&](const BundleSource& bundle, const PackedAsset& asset) {
        if (!IsScript(asset)) return;
        std::string_view text = AsText(asset.bytes);
        if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
        scripts.Function("packer.Read")(std::string(text), PlaceOf(bundle, asset));
    });
    scripts.Function("packer.Tell")();
}

}  // namespace packing
