-- Settings and progress that are stored on this device.
--
--     memory.name = "Mara"
--     memory.Save()
--     memory.Learn "tale"          -- the player has heard the tale: from now on, memory.Knows "tale" is true
local json = require "cjson.safe"
local file = "valley.json"

local function IsFrom1To(most)
    return function(value) return type(value) == "number" and value % 1 == 0 and value >= 1 and value <= most end
end
local function IsFlag(value) return type(value) == "boolean" end
local fits = {
    name = function(value) return type(value) == "string" end,
    hero = IsFrom1To(#require("base.texts").heroes),
    quality = IsFrom1To(3),
    heat = IsFrom1To(2),
    isSilent = IsFlag,
    known = function(value) return type(value) == "table" end,
}

-- Reads the file. It may be damaged or come from another version, so invalid values count as not set.
local function Read()
    local memory, stored = {}, io.open(FileSystem.GamePath.writablePath .. "/" .. file, "rb")
    if not stored then return memory end
    local values = json.decode(stored:read("*a") or "")
    stored:close()
    if type(values) ~= "table" then return memory end
    for key, Fits in pairs(fits) do
        if Fits(values[key]) then memory[key] = values[key] end
    end
    return memory
end

local memory = Read()
memory.known = memory.known or {}

function memory.Save()
    local values = {}
    for key in pairs(fits) do values[key] = memory[key] end
    local trouble = FileSystem.FileHelper.SaveFileInWritable(file, json.encode(values))
    if trouble then print("the settings can't be saved: " .. trouble) end
end

-- What has been explained to the player. Others may play on the same device, so it is stored with the player's name.
function memory.Knows(what) return memory.known[memory.name .. ": " .. what] ~= nil end
function memory.Learn(what)
    if memory.Knows(what) then return end
    memory.known[memory.name .. ": " .. what] = true
    memory.Save()
end

return memory
