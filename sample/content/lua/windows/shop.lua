-- The wares of a villager. The server decides whether the hero can buy them.
--
--     shop.Offer("Bram", 0, {{thing = 3001, price = 20}})  -- opens the shop of Bram: the hero stands near him
--     shop.Offer("Bram", 1, {{thing = 3001, price = 20}})  -- the same, but the hero has asked Bram: closes other windows
--     shop.Offer()                                         -- closes the shop, for example when the hero has walked on
local windows, things, base = require "lua.windows", require "lua.things", require "base.texts"
local chat, bag = require "lua.chat", require "lua.windows.bag"
local messages = require "lua.messages"
local texts = base.shop
local shop = {}

-- Indices of the window's elements. From `rows` on, there are five for each ware: row, icon, name, price, button.
local coins, message, rows, maxRows = 2, 3, 4, 5
local seller, wares

function shop.Offer(name, asked, goods)
    -- A player who reads one of these windows isn't disturbed, and can still ask for the wares by a tap on the seller.
    local isReading = windows.IsOpen("AreaMap") or windows.IsOpen("Settings") or windows.IsOpen("Portrait")
    if goods and asked == 0 and isReading then return end
    seller, wares = name, goods
    if not wares then return windows.Close("Shop") end
    if asked == 1 and windows.MayOpen() then
        -- Closes even a private chat, since the player has asked for the wares. But he may write while the hero walks to the
        -- seller: then the next letters would act as key commands.
        if not chat.IsWriting() then chat.Close() end
        windows.ClearMiddle()
    end
    if shop.isOpen and shop.window then shop:OnOpen() else windows.Ask("Shop") end
end

function shop:OnOpen()
    chat.MakeRoom()
    local window = self.window
    windows.Frame(self, seller)
    window:SetChildSizeDelta(0, -200, 34)  -- ends the title before the coins
    window:SetChildText(message, texts.welcome)
    for i = 1, maxRows do
        local row, ware = rows + 5 * (i - 1), wares[i]
        window:SetChildActive(row, ware ~= nil)
        if ware then
            window:SetChildIcon(row + 1, things.IconOf(ware.thing), false, true)
            window:SetChildText(row + 2, things.NameOf(ware.thing))
            window:SetChildText(row + 3, tostring(ware.price))
            window:SetChildClick(row + 4, "OnBuy" .. i, true)
        end
    end
    shop.ShowCoins()
end

function shop:OnClose() windows.Close("Shop") end
local function Say(text)
    if shop.window then shop.window:SetChildText(message, text) end
end
for i = 1, maxRows do
    shop["OnBuy" .. i] = function() things.Ask(messages.Buy, wares[i].thing, Say) end
end

-- Shows the icon of a ware in colour, or in gray if the hero can't afford it.
local function Colour(icon, canPay)
    Lua.ReflectionInterface.InvokeMethod("SetGraphicMaterialProperty", "SetMaterial", 4 + 16,
        icon:GetComponent("SetGraphicMaterialProperty"), {"string", canPay and "" or "Grey"})
end

function shop.ShowCoins()
    local window = shop.isOpen and shop.window
    if not window then return end
    window:SetChildText(coins, Lua.UIHelper.FormatToThousands(things.coins))
    for i = 1, math.min(#wares, maxRows) do
        Colour(window:GetChildGameObject(rows + 5 * (i - 1) + 1), wares[i].price <= things.coins)
    end
end

-- the sound of a trade, and the server's results that mean "bought" and "sold"
local coinsRing, changesHands = 61, {[0] = true, [3] = true}

-- Shows the result of a request: in the shop, in the bag, or as a notice if neither is open.
function shop.Answer(thing, answer)
    things.Answered()
    if changesHands[answer] then Lua.GameInterface.SoundManager_PlayEffect(coinsRing, false, 0, 0) end
    local text = texts.answers[answer]:format(things.NameOf(thing))
    if shop.window then return Say(text) end
    if bag.window then return bag.Say(text) end
    Lua.GameInterface.SendSystemNotify(text)
end

return shop
