-- The login window, which asks for the player's name.
--
--     login.onName = function() ... end             -- the name is in memory.name; nil if none was entered
--     login.Say("The server can't be reached")
local memory, base, glass = require "lua.memory", require "base.texts", require "lua.glass"
local update = require "base.update"
local texts = base.login
local login = {}

local music = 100  -- played until a map starts its own music
local title, field, hint, enter, enterText, message = 0, 1, 2, 3, 4, 5

function login:OnOpen(why)
    local window = self.window
    Lua.GameInterface.SoundManager_PlayBgMusic(music)
    window:SetChildText(title, texts.title)
    window:SetChildTMPGradient(title, 2, "sunset")
    window:SetChildText(hint, texts.name)
    window:SetChildText(enterText, texts.enter)
    window:SetChildInputFieldValue(field, memory.name or "")
    login.Say(why or update.IsAllHere() and "" or base.damaged)  -- also clears OnType's message about a long name
    window:SetChildClick(enter, "OnEnter", true)
    -- no automatic focus on touch screens: the on-screen keyboard would hide the window
    if glass.IsTouched() then return end
    window:GetChildGameObject(field):GetComponent("InputField"):ActivateInputField()
end

local longest = 16  -- the longest name that the input field accepts, in letters
function login:OnType()
    local _, letters = self.window:GetChildInputFieldValue(field):gsub("[^\128-\191]", "")
    login.Say(letters == longest and texts.full or "")
end

-- Patterns of all spaces, format characters and blank letters. The server ignores names without any other character.
local invisible = {
    "%s", "\u{85}", "\u{A0}", "\u{AD}", "\u{34F}", "\u{1680}", "\u{2800}", "\u{3000}", "\u{3164}", "\u{FEFF}",
    "\226\128[\128-\143\168-\175]",  -- U+2000 to U+200F, U+2028 to U+202F
    "\226\129[\159-\175]",           -- U+205F to U+206F
    "\239\184[\128-\143]"            -- U+FE00 to U+FE0F
}
local function IsBlank(name)
    for _, pattern in ipairs(invisible) do name = name:gsub(pattern, "") end
    return name == ""
end

function login:OnEnter()
    local name = self.window:GetChildInputFieldValue(field):match("^%s*(.-)%s*$")
    -- disables markup, since other players see the name
    memory.name = not IsBlank(name) and ChatInterface.MakeChatString(name) or nil
    memory.Save()
    login.Say(texts.connecting)
    login.onName()
end

function login.Say(text)
    if login.isOpen and login.window then login.window:SetChildText(message, text) end
end

return login
