-- The texts that players read, in the system's language: Chinese or English.
local chinese = {
    ready = "即将进入游戏",
    checking = "正在检查更新",
    updating = "正在更新",
    disk_full = "存储空间不足, 请清理出空间",
    no_update_server = "连接不上更新服务器",
    update_broke_off = "更新没有完成",
    retrying = ", 正在重试...",
    damaged = "部分文件损坏, 联网后自动修复",
    old_program = "游戏程序版本过旧, 请安装新版本",
    traveller = "云游者",
    child = "小豆",
    found_me = "找到我了吗?",
    hello = "你好",
    whisper = "悄悄告诉你, 我是新来的。",
    connection_lost = "与服务器的连接断开了, 正在重连...",
    server_silent = "服务器没有回应, 正在重连...",
    server_away = "连接不上服务器, 正在重试...",
    connected = "已连接",
    new_release = "山谷有了新版本, 请重新启动游戏",
    taken_over = "有人正在别处用你的名字游戏",
    no_hero = "山谷迟迟没有送来你的角色，重新进入吗?",
    no_way = "无法到达: ", map = "查看地图: ",
    how_to_walk = "W A S D 或按住画面行走, 右键转动视角",
    how_to_walk_by_touch = "左下圆盘行走, 滑动转动视角, 双指缩放",
    elder_waits = "长老 Ming 在井边等你",
    village = "村庄",
    meadow = "池塘草地", train = "环湖小火车",
    smith = "铁匠 Bram", elder = "长老 Ming",
    slime = "史莱姆", boar = "野猪", golem = "苔石巨人", fox = "小狐", egg = "史莱姆蛋",
    coins = "铜钱", jelly = "史莱姆凝胶", tusk = "野猪獠牙", heart = "苔石之心", picked_up = "获得 ",
    skip = "跳过",
    tale = "长老: 那时这里还没有房子, 一位云游者遇见了苔石巨人……",
    tale_end = "长老: 它睡在南边大门外的草地上。变强之前, 别吵醒它。",
    story = {GolemWakes = {"是谁……惊醒了沉睡的苔石?", "小小的脚步声……雾再浓, 我也听得见。"}},
    chant = {gathers = "聚力", chants = "吟唱"},
    marked_places = {"池水清澈见底", "荆棘时开时合, 不通时请绕行"},
    fallen = "你倒下了, 将在你来到这里的地方站起来: %d",
    how_to_fight = "空格攻击, 1-4 施放技能, Tab 自动战斗",
    how_to_fight_by_touch = "点剑攻击, 点圆标施放技能, 点“自动”自动战斗",
    login = {title = "山谷的傍晚", name = "你叫什么名字?", enter = "进入山谷", connecting = "正在连接...",
        full = "名字不能再长了"},
    heroes = {title = "今晚你是谁?", enter = "出发", {name = "骑士", story = "盔甲厚实，受得住苔石巨人的一拳。"},
        {name = "游侠", story = "手持长矛，脚步最快。"}, {name = "法师", story = "经不起打，下手却最重。"}},
    settings = {title = "设置", quality = "画面", tiers = {"精美", "均衡", "流畅"}, sound = "声音", on = "开", off = "关", leave = "离开山谷", save_power = "省电", more = "选择..."},
    goodbye = {question = "天还没有黑，现在就要走吗?", stay = "再留一会", leave = "走了", again = "再试一次"},
    shop = {welcome = "看看吧，都是今天打的! 我也收你行囊里的东西。", answers = {[0] = "买到了%s", "铜钱不够", "这里没有人做这个买卖", "卖掉了%s", "%s: 舒服多了",
        "你现在很精神", "你没有%s"}},
    wares = {potion = "红药水", bread = "热面包", shield = "橡木盾", sword = "铁剑", herb = "山草药"},
    bag = {title = "行囊", guide = "你的东西都在行囊里", usages = {"使用", "穿上", "脱下"}, worn = "已穿上", sell = "卖 %d"}, alone = "自动",
    things = {
        wait = "稍等...",
        uses = {[2001] = "铁匠会买。", [2002] = "铁匠会买。", [2003] = "很值钱。", [3001] = "受伤时喝。", [3002] = "饿了就吃。",
            [3003] = "更经打。", [3004] = "下手更重。", [3005] = "治好重伤。"},
        keepsake = " (纪念品)",
        keepsakes = {{"家里来的信", "每个字你都记得。"}, {"池塘边的石子", "握在手里有些温热。"}, {"压干的花", "闻起来像雨后的草地。"},
            {"小木剑", "柄上刻着一个小小的名字: 你的。"}},
    },
    status = {deeds = "经验 %d / %d"},
    farewell = {title = "山谷安静了", story = "苔石巨人又睡着了，草地安静下来。谢谢你，%s。",
        evening = "今晚: %d 分钟, 击败 %d 只野兽, %d 级", next = "它还会醒来。在那之前，坐小火车绕绕湖，把战利品卖给铁匠，或者改天再来: 一切都会留着。",
        stay = "再留一会", leave = "晚安"},
    heat = {[0] = "省电", [2] = "处理器温度", [3] = "画面内容", [4] = "可见距离"},
    buffs = {{"山谷的祝福", "力量 +{0}"}, {"新鲜面包", "每 {1} 秒恢复 {0} 点生命"}},
    interface = {
        ["1"] = "没有可用的麦克风",  -- the voice service's error 1
        cant_walk = "你现在动不了", boss_title = "草地的守护者", s_tip_weishezhi = "无名",
        cooldown_backward_sec = "{0:F0}", cooldown_backward_min = "{0:F0} 分", cooldown_backward_hour = "{0:F0} 时",
        cooldown_backward_day = "{0:F0} 天",
        buff_layer_count_fmt = "{0} 层", skillUse_NoHP = "生命不足", skillUse_NoMP = "法力不足", skillUse_CoolDown = "技能冷却中",
        skillUse_Disabled = "现在无法施放", skillUse_SwitchWeapon = "正在切换武器", skillUse_Dead = "你已倒下",
        skillUse_BlockByPrevious = "上一个技能还没有结束", skillUse_cantUse = "无法使用", skillUse_cantMove = "现在无法移动",
        eMonster_HUDName = "{0} Lv.{1}",
        relation_0 = "陌生人", chat_recvTime_new = "{0} <color=#8a7d5c>({1})</color>", chat_recvTime_format = "M月d日 HH:mm",
        ["ChatSystem.NewMessage"] = "{0} 条新消息", ["ChatSystem.RecvOfflineMsg"] = "对方不在线, 上线后可以看到",
    },
    notices = {
        welcome = "欢迎来到山谷, 村里的人都在等你", beasts = "池塘草地上的野兽越来越多了, 结伴而行更安全", arrived = "你来到了%s", beware = "当心!",
        leaps = "巨人要跳过来了, 快离开红圈!",
        power = "战力 +", pets_power = "小狐 +",
        defeated = "击败了%s", level = "%d 级 <sprite anim=2>", rises = "升级!", cools_down = "技能冷却中",
        cant_move = "现在无法移动", no_target = "没有可以攻击的目标", cant_use = "现在无法施放", too_far = "目标太远",
    },
    chat = {
        all = "全部", world = "世界", near = "附近", private = "私聊", system = "系统", too_long = "话太长了, 最多 80 个字",
        wait = "请等待 {0} 秒", type_here = "说点什么", recording = "正在录音……松开发送", only_news = "这里只有系统消息", send = "发送",
        tap_name = "点一个名字或身边的人", to = "对%s说", talk_to = "和%s私聊",
    },
}
local english = {
    ready = "Entering the valley",
    checking = "Looking for updates",
    updating = "Updating the valley",
    disk_full = "The disk is full, please make some room",
    no_update_server = "The update server can't be reached",
    update_broke_off = "The update was interrupted",
    retrying = ", trying again...",
    damaged = "Some files are damaged: go online to repair them",
    old_program = "This program is too old for the valley. Please install the new one",
    traveller = "Traveller",
    child = "Bean",
    found_me = "Did you find me?",
    hello = "Hello",
    whisper = "Between you and me: I am new here.",
    connection_lost = "The connection was lost, trying again...",
    server_silent = "The server doesn't answer, trying again...",
    server_away = "The server can't be reached, trying again...",
    connected = "Connected",
    new_release = "The valley has changed. Please start the game again",
    taken_over = "Your name is used elsewhere now",
    no_hero = "Your hero couldn't be loaded. Enter the valley again?",
    no_way = "Can't get there: ", map = "Look at the map: ",
    how_to_walk = "W A S D or mouse: walk. Right button: look",
    how_to_walk_by_touch = "Ring: walk. Swipe: look. Two fingers: zoom",
    elder_waits = "Elder Ming waits for you at the well",
    village = "The village",
    meadow = "The pond meadow", train = "The pond train",
    smith = "Bram the smith", elder = "Elder Ming",
    slime = "Slime", boar = "Boar", golem = "Mossy golem", fox = "Little fox", egg = "Slime egg",
    coins = "Coins", jelly = "Slime jelly", tusk = "Boar's tusk", heart = "Heart of moss", picked_up = "Picked up ",
    skip = "Skip",
    tale = "The elder: no house stood here when a wanderer met the mossy golem...",
    tale_end = "The elder: it sleeps beyond the south gate. Grow strong before you wake it.",
    story = {GolemWakes = {"Who wakes the mossy stone?", "Small feet, somewhere in the mist. I hear you."}},
    chant = {gathers = "Gathering strength", chants = "Chanting"},
    marked_places = {"The water is clear to the ground", "The thorns come and go; go round while they stand"},
    fallen = "You fell. Back where you arrived in %d s",
    how_to_fight = "Space: attack. 1 to 4: skills. Tab: automatic",
    how_to_fight_by_touch = "Sword: attack. Icons: skills. Auto: automatic",
    login = {title = "An evening in the valley", name = "What is your name?", enter = "Enter the valley",
        connecting = "Connecting...", full = "The name can't be longer"},
    heroes = {title = "Who are you tonight?", enter = "Let's go", {name = "Knight", story = "Thick armour. Stands a golem's fist."},
        {name = "Ranger", story = "Carries a spear. Nobody is faster on foot."}, {name = "Mage", story = "Easily hurt, and hits the hardest."}},
    settings = {title = "Settings", quality = "Picture", tiers = {"Finest", "Balanced", "Quickest"}, sound = "Sound", on = "On",
        off = "Off", leave = "Leave the valley", save_power = "Saving power", more = "Choose..."},
    goodbye = {question = "The sun is still up. Leave already?", stay = "Stay a while", leave = "Leave", again = "Try again"},
    shop = {welcome = "All made today! I buy, too: look into your bag.", answers = {[0] = "Yours now: %s", "You can't afford that",
        "Nobody here deals in that", "Sold: %s", "%s: that did you good", "You are well already", "You have none: %s"}},
    wares = {potion = "Red potion", bread = "Warm bread", shield = "Oak shield", sword = "Iron sword", herb = "Mountain herbs"},
    bag = {title = "Your things", guide = "What you own is in your bag", usages = {"Use", "Wear", "Take off"}, worn = "worn", sell = "Sell: %d"}, alone = "Auto",
    things = {
        wait = "One moment...",
        uses = {[2001] = "The smith buys it.", [2002] = "The smith buys it.", [2003] = "Worth a lot.", [3001] = "For when you are hurt.",
            [3002] = "For when you are hungry.", [3003] = "Lets you stand more.", [3004] = "Strikes harder.", [3005] = "Heals bad wounds."},
        keepsake = " (a keepsake)",
        keepsakes = {{"Letter from home", "You know every word of it."}, {"Pebble from the pond", "A little warm to the touch."},
            {"Pressed flower", "It smells of grass after the rain."},
            {"Wooden sword", "A small name is carved into it: yours."}},
    },
    status = {deeds = "Experience %d / %d"},
    farewell = {title = "The valley is at peace", story = "The mossy golem sleeps again, and the meadow is quiet. Thank you, %s.",
        evening = "This evening: %d min, beasts defeated: %d, level %d",
        next = "It will wake again. Until then, ride the train round the pond, sell the smith what you found, or come back another day: all that is yours is kept.",
        stay = "Stay a while", leave = "Good night"},
    heat = {[0] = "Saving power", [2] = "Processor", [3] = "How much is drawn", [4] = "View distance"},
    buffs = {{"The valley's blessing", "Strength +{0}"}, {"Fresh bread", "{0} health every {1} seconds"}},
    interface = {
        ["回+{0}"] = "+{0}", ["越战越勇"] = "Second Wind", ["暴"] = "Critical ", ["请先选择您要发送私聊的好友哦~"] = "Choose a friend to talk to first",
        ["录音时间过短"] = "The recording was too short", ["每个语音最大只允许录20秒"] = "A voice message lasts 20 seconds at most",
        ["没有识别到结果"] = "No speech was recognized", ["语音功能初始化失败"] = "Voice messages don't work here",
        ["语音功能Apply Key申请失败"] = "Voice messages aren't ready", ["语音录制失败"] = "The recording failed",
        ["上一个语音还在处理中，请稍后再试"] = "The last message is still on its way",
        ["语音文件开始上传失败"] = "The message could not be sent", ["语音文件上传失败"] = "The message could not be sent",
        ["语音文件翻译失败"] = "No speech was recognized", ["语音开始下载失败"] = "The message can't be fetched",
        ["音频文件下载失败"] = "The message can't be fetched", ["语音播放失败"] = "The message can't be played",
        ["播放结束错误"] = "Playback was interrupted",
        ["您还能够输入{0}个字"] = "{0} letters left", ["<color=#ff0000>您的输入到达了上限</color>"] = "<color=#ff0000>The text can't be longer</color>",
        ["<color=#e92c2c>对方已离线，下次登录可看到该留言</color>"] = "<color=#e92c2c>Offline now; will read it later</color>",
        ["背包已经满了无法拾取，请清理背包"] = "Your bag is full: make some room",
        ["该掉落属于其他玩家，{0}秒后可拾取"] = "It belongs to somebody else for {0} s",
        ["此接口只支持Windows PC"] = "This only works on Windows",
        ["1"] = "There is no microphone",  -- the voice service's error 1
        cant_walk = "You can't walk now", boss_title = "Keeper of the meadow", s_tip_weishezhi = "Nameless",
        cooldown_backward_sec = "{0:F0}", cooldown_backward_min = "{0:F0} min", cooldown_backward_hour = "{0:F0} h",
        cooldown_backward_day = "{0:F0} d",
        buff_layer_count_fmt = "x{0}", skillUse_NoHP = "Too little health", skillUse_NoMP = "Too little mana", skillUse_CoolDown = "Not ready yet",
        skillUse_Disabled = "Can't be cast now", skillUse_SwitchWeapon = "Changing weapons", skillUse_Dead = "You have fallen",
        skillUse_BlockByPrevious = "Still casting a skill", skillUse_cantUse = "That can't be used",
        skillUse_cantMove = "You can't move now",
        eMonster_HUDName = "{0} Lv.{1}",
        relation_0 = "A stranger", chat_recvTime_new = "{0} <color=#8a7d5c>({1})</color>", chat_recvTime_format = "d/M HH:mm",
        ["ChatSystem.NewMessage"] = "New messages: {0}", ["ChatSystem.RecvOfflineMsg"] = "Offline now; will read it later",
    },
    notices = {
        welcome = "Welcome to the valley, the village has been waiting for you",
        beasts = "More and more beasts roam the meadow: better go in company", arrived = "You have come to %s", beware = "Beware!",
        leaps = "The giant leaps: leave the red ring!",
        power = "Power +", pets_power = "Fox +",
        defeated = "%s is defeated", level = "Level %d <sprite anim=2>", rises = "Level up!",
        cools_down = "Not ready yet", cant_move = "You can't move now", no_target = "Nobody is near enough to strike",
        cant_use = "Can't be cast now", too_far = "Too far away",
    },
    chat = {
        all = "All", world = "World", near = "Nearby", private = "Private", system = "News", too_long = "Too long: 80 letters at most",
        wait = "Please wait {0} s", type_here = "Say something", recording = "Recording. Let go to send", only_news = "You can't write here", send = "Send",
        tap_name = "Tap a name, or somebody near", to = "To %s", talk_to = "Talk to %s",
    },
}

-- Returns what string.format fills in, in this order: "ds" for "%d minutes, %s".
local function Gaps(text)
    local kinds = ""
    for kind in tostring(text):gmatch "%%[%d.]*(%a)" do kinds = kinds .. kind end
    return kinds
end

-- Reports texts that exist in one language only or have other placeholders there, and shows them in the other language.
-- From then on, also reports names that scripts look up in vain. Numbers may be missing, such as those of buffs without a
-- text. Where the client looks up a text by its Chinese original, no Chinese text is needed.
local function IsOriginal(key) return tostring(key):find("[\128-\255]") end
local function Complete(texts, language, others, place)
    for key, other in pairs(others) do
        local text = texts[key]
        if text == nil and not (language == "Chinese" and IsOriginal(key)) then
            print("base/texts.lua: there is no " .. language .. " text for " .. place .. key)
            texts[key] = other
        elseif type(text) == "table" and type(other) == "table" then
            Complete(text, language, other, place .. key .. ".")
        elseif text and Gaps(text) ~= Gaps(other) then
            print("base/texts.lua: the " .. language .. " text for " .. place .. key .. " has other placeholders than: " .. other)
            texts[key] = other
        end
    end
    setmetatable(texts, {__index = function(_, key)
        if type(key) == "string" and not IsOriginal(key) then print("base/texts.lua has no text " .. place .. key) end
    end})
end
Complete(english, "English", chinese, "")
Complete(chinese, "Chinese", english, "")

-- Programs that were installed earlier read this file, too. They don't have the function, and find the language like this.
local function Told(name) return (os.getenv(name) or ""):match(".+") end
local language = SystemLanguage and SystemLanguage() or Told("LC_ALL") or Told("LANG") or "zh"
return language:find("^zh") and chinese or english
