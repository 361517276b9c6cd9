-- Settings and progress that are stored on this device.
--
--     memory.name = "Mara"
--     memory.Save()
local json = require "cjson.safe"
local file = "valley.json"

local function IsFrom1To(most)
    return function(value) return type(value) == "number" and value % 1 == 0 and value >= 1 and value <= most end
end
local function IsFlag(value) return type(value) == "boolean" end
local fits = {
    name = function(value) return type(value) == "string" end,
    hero = IsFrom1To(3),
    quality = IsFrom1To(3),
    heat = IsFrom1To(2),
    isSilent = IsFlag,
    knowsBag = IsFlag,
    knowsTale = IsFlag,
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

function memory.Save()
    local values = {}
    for key in pairs(fits) do values[key] = memory[key] end
    local trouble = FileSystem.FileHelper.SaveFileInWritable(file, json.encode(values))
    if trouble then print("the settings can't be saved: " .. trouble) end
end

return memory
