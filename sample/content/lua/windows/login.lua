-- The first window: who is there?
--
--     login.onName = function() ... end             -- memory.name; none, if he typed none
--     login.Say("The server can't be reached")
local memory, base, glass = require "lua.memory", require "base.texts", require "lua.glass"
local update = require "base.update"
local texts = base.login
local login = {}

local music = 100  -- until a map has its own
local title, field, hint, enter, enterText, message = 0, 1, 2, 3, 4, 5

function login:OnOpen(why)
    local window = self.window
    Lua.GameInterface.SoundManager_PlayBgMusic(music)
    window:SetChildText(title, texts.title)
    window:SetChildTMPGradient(title, 2, "sunset")
    window:SetChildText(hint, texts.name)
    window:SetChildText(enterText, texts.enter)
    window:SetChildInputFieldValue(field, memory.name or "")
    login.Say(why or update.IsAllHere() and "" or base.damaged)  -- a name that just fits is no news
    window:SetChildClick(enter, "OnEnter", true)
    if glass.IsTouched() then return end  -- a phone's keyboard would hide the window
    window:GetChildGameObject(field):GetComponent("InputField"):ActivateInputField()
end

local longest = 16  -- as the field has it
function login:OnType()
    local _, letters = self.window:GetChildInputFieldValue(field):gsub("[^\128-\191]", "")
    login.Say(letters == longest and texts.full or "")
end

function login:OnEnter()
    local name = self.window:GetChildInputFieldValue(field):match("^%s*(.-)%s*$")
    local isBlank = not name:gsub("\u{3000}", ""):find("%S")  -- full-width blanks show no name either
    memory.name = not isBlank and ChatInterface.MakeChatString(name) or nil  -- no markup, as others will read it
    memory.Save()
    login.Say(texts.connecting)
    login.onName()
end

function login.Say(text)
    if login.isOpen and login.window then login.window:SetChildText(message, text) end
end

return login
