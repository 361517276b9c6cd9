-- The chat: its channels and window, speech bubbles above the speakers, and the saved list of contacts.
--
--     chat.Start()                      -- once, when the game begins
--     chat.Forget()                     -- when the player logs out: the next one may be somebody else
--     chat.TuneVoices()                 -- after the player has switched the sound on or off
--     chat.Say("hello")                 -- to everybody nearby
--     chat.TalkTo(person, "Mara")       -- opens a private chat, as a tap on a name in the chat does
--     chat.Offer(person, "Mara")        -- shows a button for a few seconds that does the same
local texts, entities, json = require "base.texts", require "lua.entities", require "cjson"
local glass = require "lua.glass"
local windows, memory = require "lua.windows", require "lua.memory"
local chat = {}

local system, world, private, near, all = 0, 1, 4, 6, 100
chat.channels = {
    {id = all, name = texts.chat.all, accepts = {system, world, private, near}},
    {id = world, name = texts.chat.world, accepts = {world}, pause = 2},
    {id = near, name = texts.chat.near, accepts = {near}, speaks = true},
    {id = private, name = texts.chat.private, accepts = {private}, icon = "letter", speaks = true},
    {id = system, name = texts.chat.system, accepts = {system}},
}

local function Configure()
    local config, ids, names, shown = {}, {}, {}, {}
    for i, channel in ipairs(chat.channels) do
        config[i] = {
            channel = channel.id, receiveChannelId = channel.accepts, MaxBuf = 40, MaxPrivateChatBuf = 50, isShow = true,
            canSpeak = channel.id ~= system, hasRedpointInChatWin = channel.id ~= all, channelicon = channel.icon or "",
            CanSpeakLength = {80, texts.chat.too_long}, RealSendLength = {300, texts.chat.too_long},
            cdTime = channel.pause or 0, cdTimeStr = texts.chat.wait,
        }
        ids[i], names[i], shown[i] = channel.id, channel.name, 1
    end
    ChatInterface.InitChannelFromLua(json.encode {config = config})
    ChatInterface.SetBottomChannelName(ids, names)
    ChatInterface.InitButtomChanelSetDic(ids, shown)
    local news, hint, growth, gain = 1, 2, 3, 4
    local marquee, ribbon, list = 32, 64, 128  -- where system messages appear in addition to the chat
    ChatInterface.InitSysShowPos({news, hint, growth, gain}, {news, hint, growth, growth},
        {marquee, marquee, ribbon, list}, {true, true, true, false}, {0, 0, 0, 0})
end

-- Sets which channels play their voice messages automatically: none if the player has switched the sound off.
function chat.TuneVoices()
    local ids, plays = {}, {}
    for i, channel in ipairs(chat.channels) do
        ids[i], plays[i] = channel.id, channel.speaks and not memory.isSilent and 1 or 0
    end
    ChatInterface.InitAutoPlaySetting(ids, plays, 0)
end

-- ---- the window: its channels and contacts

local panel, window
local invitation  -- the text in the small panel that invites the player to write; nil once the first line has arrived
local offer  -- the button of chat.Offer, with its contact and the seconds that are left

local function SetText(place, text) panel:Find(place):sceneObject():SetText(text) end

-- Lists the contacts, the latest conversation first.
function chat.ShowContacts()
    local contacts = {}
    for id, contact in pairs(ChatInterface.Instance.mLianXiRenList) do contacts[#contacts + 1] = contact end
    local function Last(contact) return ChatInterface.GetLastChatTime(contact.ActorId, 1) end
    table.sort(contacts, function(a, b) return Last(a) > Last(b) end)
    local partner = tostring(ChatInterface.Instance.actorId)
    for place = 1, 6 do
        local entry, contact = panel:Find("Window/Contacts/Contact" .. place), contacts[place]
        entry:sceneObject():SetActive(contact ~= nil)
        if contact then
            entry:Find("actorId"):sceneObject():SetText(tostring(contact.ActorId))
            entry:Find("Nor/Name"):sceneObject():SetText(ChatInterface.MakeChatString(contact.Name))
            entry:Find("redpoint"):sceneObject():SetActive(contact.HasUnReadMsg)
            entry:Find("curr"):sceneObject():SetActive(tostring(contact.ActorId) == partner)
        end
    end
end

-- Returns whether typed messages go to a single person.
local function HasPartner() return tostring(ChatInterface.Instance.actorId) ~= "0" end

local function ShowHint()
    local hint = texts.chat.type_here
    if window:CurrentChannel() == system then
        hint = texts.chat.only_news
    elseif window:CurrentChannel() == private then
        local name = ChatInterface.MakeChatString(ChatInterface.Instance.actorName)
        hint = HasPartner() and texts.chat.to:format(name) or texts.chat.tap_name
    end
    SetText("Window/Input/Field/Hint", hint)
end

local beforeContacts, offerButton, latestLines = 1, 8, 9  -- indices of the window's elements

-- Shows or hides the latest messages in the small panel, which the open chat window would half cover. Hidden messages
-- don't catch taps.
local function ShowLatestLines(view, areSeen)
    view:SetChildCanvasGroup(latestLines, areSeen and 1 or 0)
    view:GetChildGameObject(latestLines):GetComponent("CanvasGroup").blocksRaycasts = areSeen
end

-- Lets the player continue the text in the input field. Activating the field selects its text, which the next key would
-- replace. The length in bytes may be too large as a position; the caret then stays at the end.
local function Write()
    window.InputField:ActivateInputField()
    window.InputField:SetCaretPosition(#window.InputField.text)
end

-- Lets players with a keyboard type at once. On phones, the keyboard on the screen would cover half of the window.
local function TakeCaret()
    if chat.IsOpen() and not Framework.PlayerInput.isMobileOperate then Write() end
end

-- Called after sending. Keeps the input field active for the next message; otherwise the letters would act as key
-- commands. A text that couldn't be sent is still there: lets the player change it at once, on phones, too.
local function GoOn()
    TakeCaret()
    if window.InputField.text ~= "" then Write() end
end

local View = {}  -- the functions that the window calls
function View:OnChannelChanged(channel)
    if channel == private then
        chat.ShowContacts()
        chat.SaveContacts()  -- the partner's messages count as read now
    end
    window.InputField:SetInteractable(channel ~= system)
    if channel == system then window.InputField:DeactivateInputField() end
    for _, part in ipairs {"Speak", "Input/Send"} do
        panel:Find("Window/" .. part):sceneObject():SetActive(channel ~= system)
    end
    ShowHint()
    TakeCaret()
end
-- Moves the panel of notices, which show for example why a message can't be sent. `times` is 1 to move it beside the
-- open chat window, and -1 to move it back.
local function MoveDeeds(times)
    local deeds = SceneObject.Find("SystemMsgTip/Deeds"):GetComponent("RectTransform")
    deeds.anchoredPosition = deeds.anchoredPosition + Vector2(500, 84) * times
end
local function ComeToFront()
    panel:SetSiblingIndex(1000)  -- in front of the joystick and the other windows
    windows.Came(View)
end
function View:OnEnable()
    ComeToFront()
    for _, name in ipairs {"Shop", "Bag"} do windows.Close(name) end  -- they use the same part of the screen
    ShowLatestLines(self.window, false)
    MoveDeeds(1)
    ChatInterface.chatwinIsHide = false
    local channel = window:CurrentChannel()
    if channel == system then window:SetCurrentChannel(all) end  -- the player can't write in this channel
    -- Shows the messages again, since the partner may have written while the window was closed.
    if channel == private then window:SetCurrentChannelMain(private, true) end
end
function View:OnDisable()
    windows.Went(self)
    ChatInterface.chatwinIsHide = true
    ShowLatestLines(self.window, true)
    MoveDeeds(-1)
    panel:SetSiblingIndex(0)  -- the latest lines belong behind the other windows
end
function View:OnPressDown() window:OnSpeakerPressDown() end
function View:OnPressUp() window:OnSpeakerPressUp() end
function View:OnClose() chat.Close() end
-- Shows or hides the sign that the player's voice is being recorded.
function View:ControlVoiceIcon(isHeard) panel:Find("Window/Recording"):sceneObject():SetActive(isHeard) end

local function OpenPanel()
    local windowsLayer = 5
    panel = CSGUI.CSGUIManager.Instance:GetUICanvas(windowsLayer, ""):Find("Chat")
    window = panel:Find("Window"):sceneObject():GetComponent("ChatWindow")
    for _, channel in ipairs(chat.channels) do
        panel:Find("Window/Channels/" .. channel.id .. "/Text"):sceneObject():SetText(channel.name)
    end
    SetText("Window/Input/Field/Hint", texts.chat.type_here)
    SetText("Window/Input/Send/Text", texts.chat.send)
    SetText("Window/Recording/Text", texts.chat.recording)
    local view = panel:Find("Window"):sceneObject():GetComponent("CSGUIWindowLua")
    View.window = view
    CS.BindWindow(view, View)
    windows.Frame(View, "")  -- the channels take the place of a title
    glass.Fit(view, glass.left)
    view:SetupBriskEvent(false, false, true, true)
    for place = 1, 6 do
        local entry = panel:Find("Window/Contacts/Contact" .. place):sceneObject()
        view:SetChildButtonClick(beforeContacts + place, function() window:OnLianXiRenItemClick(entry) end, true)
    end
    offer = {button = panel:Find("Offer"):sceneObject(), seconds = 0}
    view:SetChildButtonClick(offerButton, function()
        offer.seconds = 0
        offer.button:SetActive(false)
        chat.TalkTo(offer.person, offer.name, offer.level, offer.icon)
    end, true)
    view:SetChildButtonClick(latestLines, chat.Open, true)
    window.InputField.onSubmit:AddListener(function()
        if window:DOSend() == "" then return chat.Close() end  -- pressing Return without a text closes the chat
        GoOn()
    end)
    panel:Find("Window/Input/Send"):sceneObject():GetComponent("Button").onClick:AddListener(GoOn)
    invitation = panel:Find("BottomPanel/Invitation"):sceneObject()
    invitation:SetText(texts.chat.type_here)
    panel:sceneObject():SetActive(true)
    view:sceneObject():SetActive(true)  -- initializes the window, so that it marks new messages while it is closed
    view:sceneObject():SetActive(false)
    ChatInterface.LoadBottomMessage {1, 2, 3}
end

function chat.Watch(seconds)
    -- A click on any part of the window lets the player write on.
    if chat.IsOpen() and sample.Glass.isPressed(window:sceneObject()) and not chat.IsWriting() then TakeCaret() end
    if offer and offer.seconds > 0 then
        offer.seconds = offer.seconds - seconds
        offer.button:SetActive(offer.seconds > 0)
    end
    if not invitation or panel:Find("BottomPanel/View/Lines"):childCount() == 0 then return end
    invitation:SetActive(false)
    invitation = nil
end

local function IsHero(person) return tostring(person) == tostring(ChatInterface.Instance.m_MainPlayerID) end

-- Opens the chat. Returns false if it can't be opened now.
function chat.Open()
    if not windows.MayOpen() then return false end
    windows.ClearMiddle()
    panel:Find("Window"):sceneObject():SetActive(true)
    TakeCaret()
    return true
end

-- Called when the player presses Return: answers an open question, or else opens the chat and its input field.
function WriteInChat()
    if not windows.Answer() and chat.Open() then Write() end
end

function chat.TalkTo(person, name, level, icon)
    -- Otherwise, the player's next text would go to this person, although the chat still shows another talk.
    if not windows.MayOpen() then return end
    -- Set before opening; otherwise the previous partner's messages would count as read.
    ChatInterface.SetPrivateChatActorIdAndName(person, name)
    chat.Open()
    if not ChatInterface.Instance.mLianXiRenList[person] then
        window:AddLianXiRen(1, person, name, level or 1, icon or 0, "", true)
    end
    window:OpenPrivateChannelWidthActorId(tostring(person), name)
end

function chat.Offer(person, name, level, icon)
    if not offer then return end
    offer.person, offer.name, offer.level, offer.icon, offer.seconds = person, name, level, icon, 6
    SetText("Offer/Text", texts.chat.talk_to:format(ChatInterface.MakeChatString(name)))
    offer.button:SetActive(true)
end

function chat.IsOpen() return panel ~= nil and panel:Find("Window"):sceneObject():activeSelf() end

-- Returns whether the next letters go to the chat.
function chat.IsWriting() return chat.IsOpen() and Lua.UIHelper.GetFocusOn() == window.InputField:sceneObject() end

function chat.Close() panel:Find("Window"):sceneObject():SetActive(false) end

-- Called when the shop opens by itself in the same place. Closes the chat, unless the player is typing or in a private
-- chat: then it moves to the front.
function chat.MakeRoom()
    if not chat.IsOpen() then return end
    local isBusy = chat.IsWriting() or window.InputField.text ~= "" or HasPartner()
    if isBusy then ComeToFront() else chat.Close() end
end

-- ---- events from the client's chat service

ChatEvents = {}

-- Shows the text of a message above the speaker. Voice messages begin with a tag, which is removed. The pattern is
-- anchored, since searching for it everywhere would be slow in some texts that players send.
local function Bubble(person, text)
    entities.Say(person, (text:gsub("^<v_o_i_c_e[^>]*>", "")), 5)
end

function ChatEvents:OnPublicReceive(worked, channel, flag, person, name, text, server, isOld)
    if isOld then return end
    Bubble(person, text)
end
function ChatEvents:OnActorClick(name, person, level, icon)
    if not IsHero(person) then chat.TalkTo(person, name, level, icon) end
end
local letterArrives = 62
function ChatEvents:OnPirvateReceive(worked, person, name, text)
    if not IsHero(person) then Lua.GameInterface.SoundManager_PlayEffect(letterArrives, false, 0, 0) end
    Bubble(person, text)
    chat.SaveContacts()
    chat.ShowContacts()
end

function chat.SaveContacts()
    local service, records = ChatInterface.Instance, {}
    local hero = tostring(service.m_MainPlayerID)
    for id, contact in pairs(service.mLianXiRenList) do
        local seconds = math.max(ChatInterface.GetLastChatTime(id, 1), 0)
        records[#records + 1] = table.concat({contact.Job, tostring(id), (contact.Name:gsub(";", ",")), contact.Level,
            os.date("!%Y/%m/%d %H:%M:%S", seconds), contact.HasUnReadMsg and "True" or "False", contact.Icon,
            (contact.ExtendJson:gsub(";", ",")), contact.InForseShow and "True" or "False"}, "-")
    end
    local trouble = FileSystem.FileHelper.SaveFileInWritable("userData/" .. hero .. "/LianXiRen/LianXiRen", table.concat(records, ";"))
    if trouble then print("the contacts can't be saved: " .. trouble) end
end

function chat.Say(text) return ChatInterface.Req_SendPublicMsg(near, text) end

-- Registers the emoticons "#1" to "#7": each is an animation of six pictures from the sprite sheet of the chat's text.
local function SetFaces()
    local names, first, last, sheets, sizes, words, speeds = {}, {}, {}, {}, {}, {}, {}
    for face = 1, 7 do
        names[face], first[face], last[face] = tostring(face), face * 6 - 6, face * 6 - 1
        sheets[face], sizes[face], words[face], speeds[face] = "", 24, "", 8
    end
    ChatInterface.RegisterChatBiaoQingAnimation(names, first, last, sheets, sizes, words, speeds)
end

local function SetState(step) Lua.GameInterface.CallScriptGameState("ChatInterface", step, "") end

function chat.Forget()
    if not panel then return end
    window:SetCurrentChannel(all)  -- the private channel would have no partner
    window.InputField:DeactivateInputField()  -- adds what an input method is still composing
    window.InputField:SetText("")
    SetState("ScriptLeaveGameState")
    SetState("ScriptEnterGameState")
    panel:Find("BottomPanel"):sceneObject():GetComponent("CSGUI.CSGUIChatBoxList"):Clear()
    Lua.MessageInterface.SendMessage(GlobalEventType.EVT_Rrefresh_ChatBox)
end

function chat.Start()
    Configure()
    chat.TuneVoices()
    SetFaces()
    Lua.GameInterface.InitGCloudVoice()
    ChatInterface.BindLua("ChatEvents")
    SetState("ScriptEnterGameState")
    OpenPanel()
end

return chat
