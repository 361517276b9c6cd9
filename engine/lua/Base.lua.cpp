// The base script, which every script state runs first. It defines the vector types, and adapts Lua's own functions to
// the C++ client.
#include "engine/lua/Machine.h"

namespace engine::script {

// Holds Lua text that replaces some of Lua's global functions and returns eight values: five
// vector classes, the callback metatable, DefineClass and KindOfMember, in an order that the code
// running it has to match. The globals LoadModule, IsStackFull, KeysOf and ReportMissing have to
// be set beforehand, since the script stores them in locals or in package.loaders and then clears
// their names. Originals such as load and coroutine.resume are kept in locals before they are
// replaced, so that the replacements can still call them. DefineClass records the parts of a class
// in partsOf, where KindOfMember and derived classes look them up later.
const char* const baseScript = R"lua(
local setmetatable, getmetatable, rawset, load = setmetatable, getmetatable, rawset, load

-- Accepts only source text: the C++ code decides which precompiled code may run.
function loadstring(text, name) return load(text, name, "t") end
local readFile = loadfile
function loadfile(name, mode, env) return readFile(name, "t", env or getfenv(2)) end
function dofile(name) return assert(loadfile(name))() end
_G.load = function(chunk, name, mode, env) return load(chunk, name, "t", env or getfenv(2)) end

-- Modules are only loaded through the C++ code.
package.loaders = {package.loaders[1], LoadModule}
LoadModule = nil

-- Nested resumes use up the native stack, so their depth is limited.
local isStackFull, resume, wrap = IsStackFull, coroutine.resume, coroutine.wrap
IsStackFull = nil
local function Want(kind, value, name)
    if type(value) == kind then return end
    error(("bad argument #1 to '%s' (%s expected, got %s)"):format(name, kind, type(value)), 3)
end
function coroutine.resume(work, ...)
    Want("thread", work, "resume")
    if isStackFull() then return false, "stack overflow" end
    return resume(work, ...)
end
function coroutine.wrap(func)
    Want("function", func, "wrap")
    local go = wrap(func)
    return function(...)
        if isStackFull() then error("stack overflow", 2) end
        return go(...)
    end
end

-- Finalisers may run in any call from C++ code, where nothing could catch their errors.
local newUserdata = newproxy
function newproxy(kind)
    local proxy = newUserdata(kind)
    if kind == true then
        setmetatable(getmetatable(proxy), {__newindex = function(meta, key, value)
            rawset(meta, key, key == "__gc" and function(object) pcall(value, object) end or value)
        end})
    end
    return proxy
end

-- C++ containers can be iterated like tables, and may change during the iteration.
local keysOf, plainPairs, plainIpairs = KeysOf, pairs, ipairs
KeysOf = nil
local function Walk(held)
    local keys, i = keysOf(held), 0
    if not keys then
        return function()
            i = i + 1
            if i <= #held then return i, held[i] end
        end
    end
    return function()
        while i < #keys do
            i = i + 1
            local value = held[keys[i]]
            if value ~= nil then return keys[i], value end
        end
    end
end
function pairs(list)
    if type(list) == "userdata" then return Walk(list) end
    return plainPairs(list)
end
function ipairs(list)
    if type(list) == "userdata" then return Walk(list) end
    return plainIpairs(list)
end

-- Binds a function to its first argument. Callbacks with the same function and argument count as the same listener.
local callback = {__call = function(this, ...) return this[1](this[2], ...) end}
function Callback(func, self) return setmetatable({func, self}, callback) end

local function Vector(name, new)
    local class = {New = new}
    class.__index = class
    _G[name] = setmetatable(class, {__call = function(_, ...) return new(...) end})
    return class
end

local Vector2, Vector3, Vector4, Quaternion, Color
Vector2 = Vector("Vector2", function(x, y) return setmetatable({x = x or 0, y = y or 0}, Vector2) end)
Vector3 = Vector("Vector3", function(x, y, z) return setmetatable({x = x or 0, y = y or 0, z = z or 0}, Vector3) end)
Vector4 = Vector("Vector4", function(x, y, z, w) return setmetatable({x = x or 0, y = y or 0, z = z or 0, w = w or 0}, Vector4) end)
Quaternion = Vector("Quaternion", function(x, y, z, w) return setmetatable({x = x or 0, y = y or 0, z = z or 0, w = w or 1}, Quaternion) end)
Color = Vector("Color", function(r, g, b, a) return setmetatable({r = r or 0, g = g or 0, b = b or 0, a = a or 1}, Color) end)

function Vector2.__add(a, b) return Vector2.New(a.x + b.x, a.y + b.y) end
function Vector2.__sub(a, b) return Vector2.New(a.x - b.x, a.y - b.y) end
function Vector2.__mul(a, f) return Vector2.New(a.x * f, a.y * f) end
function Vector2.__div(a, f) return Vector2.New(a.x / f, a.y / f) end
function Vector2.__unm(a) return Vector2.New(-a.x, -a.y) end
function Vector2.__eq(a, b) return a.x == b.x and a.y == b.y end
function Vector2.__tostring(a) return ("(%g, %g)"):format(a.x, a.y) end
function Vector2:Length() return math.sqrt(self.x * self.x + self.y * self.y) end

function Vector3.__add(a, b) return Vector3.New(a.x + b.x, a.y + b.y, a.z + b.z) end
function Vector3.__sub(a, b) return Vector3.New(a.x - b.x, a.y - b.y, a.z - b.z) end
function Vector3.__mul(a, f) return Vector3.New(a.x * f, a.y * f, a.z * f) end
function Vector3.__div(a, f) return Vector3.New(a.x / f, a.y / f, a.z / f) end
function Vector3.__unm(a) return Vector3.New(-a.x, -a.y, -a.z) end
function Vector3.__eq(a, b) return a.x == b.x and a.y == b.y and a.z == b.z end
function Vector3.__tostring(a) return ("(%g, %g, %g)"):format(a.x, a.y, a.z) end
function Vector3:Length() return math.sqrt(self.x * self.x + self.y * self.y + self.z * self.z) end

local function SameFour(a, b) return a.x == b.x and a.y == b.y and a.z == b.z and a.w == b.w end
local function FourText(a) return ("(%g, %g, %g, %g)"):format(a.x, a.y, a.z, a.w) end
Vector4.__eq, Vector4.__tostring = SameFour, FourText
Quaternion.__eq, Quaternion.__tostring = SameFour, FourText
function Color.__eq(a, b) return a.r == b.r and a.g == b.g and a.b == b.b and a.a == b.a end
function Color.__tostring(c) return ("(%g, %g, %g, %g)"):format(c.r, c.g, c.b, c.a) end

-- Defines a class from the parts that the C++ code passes. Members are looked up among the functions, then the fields, then
-- the same in the base class.
local reportMissing = ReportMissing
ReportMissing = nil
local partsOf = {}
local function Inherit(part, own, base) setmetatable(own, {__index = base and partsOf[base][part]}) end

-- Returns how a class or its bases provide a member, or an empty string if they don't.
local function KindOfMember(class, name)
    local parts = partsOf[class]
    if not parts then return "" end
    if rawget(parts.class, name) then return "operation" end
    if rawget(parts.staticReaders, name) then return "static property " .. (parts.staticWriters[name] and "rw" or "r") end
    if rawget(parts.readers, name) then return "property " .. (parts.writers[name] and "rw" or "r") end
    return KindOfMember(parts.base, name)
end

local function DefineClass(name, base, class, readers, writers, staticReaders, staticWriters, isBound)
    partsOf[class] = {class = class, base = base, readers = readers, writers = writers, staticReaders = staticReaders,
                      staticWriters = staticWriters}
    -- takes precedence over a function of the same name in a base class
    for key in next, readers do class[key] = class[key] or false end
    Inherit("readers", readers, base)
    Inherit("writers", writers, base)
    Inherit("staticWriters", staticWriters, base)

    local missed = {}
    local function Miss(key)
        if not isBound or key == nil or missed[key] or KindOfMember(class, key) ~= "" then return end
        missed[key] = true
        reportMissing(name, tostring(key))
    end

    local function ReadStatic(_, key)
        local read = staticReaders[key]
        if read then return read() end
        return base and base[key]
    end
    setmetatable(class, {__index = next(staticReaders) and ReadStatic or base})

    local function Read(object, key)
        local found = class[key]
        if found then return found end
        local read = readers[key]
        if read then return read(object) end
        if found == nil then Miss(key) end
        return found
    end
    local function Write(object, key, value)
        local write = writers[key]
        if not write then error(name .. " has no field \"" .. tostring(key) .. "\" that can be written", 2) end
        write(object, value)
    end

    -- The table that scripts access by the class's name.
    local face = {}
    for key, operation in next, class do face[key] = operation or nil end
    local function ReadFace(_, key)
        local found = class[key]
        if found == nil then Miss(key) end
        return found
    end
    local function WriteFace(_, key, value)
        local write = staticWriters[key]
        if not write then error(name .. " has no static field \"" .. tostring(key) .. "\" that can be written", 2) end
        write(nil, value)
    end
    setmetatable(face, {__index = ReadFace, __newindex = WriteFace})
    return class, face, Read, Write
end

return Vector2, Vector3, Vector4, Quaternion, Color, callback, DefineClass, KindOfMember
)lua";

}  // namespace engine::script
