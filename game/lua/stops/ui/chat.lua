-- A chat with two companions: emoji, names to click, underlined and flashing text.

local Assets = require("lib.assets")
local Emoji = require("stops.ui.emoji")
local View = require("stops.ui.view")
local Widgets = require("ui.widgets")
local EmojiText, Input, UI = EmojiTextSpace.EmojiText, Engine.Input, Engine.UI

local MostMessages, ReplySeconds = 40, 0.8
local LongestName, LongestMessage = 24, 200 -- characters
local BubbleMargin, SpeakerHeight = Vector2.New(26, 14), 26

local Companions = {
  { portrait = "plum", name = "Plum", about = "Lantern maker, level 31", reply = "Come and see my lanterns! [lantern][heart]" },
  { portrait = "crane", name = "Crane", about = "Swordsman, level 58", reply = "Well met, young wanderer. [tea]" },
}
local Plum, Crane = unpack(Companions)

local History = {
  { Plum, "The lanterns are lit! [lantern][lantern] Who is coming to the pond?" },
  { Crane, "After my tea. [tea] Meet me at the <line>moon gate</line>. [wink]" },
  { nil, "On my way! [laugh]" },
  { Plum, "<flash><color=#ffd050>Only tonight:</color></flash> peaches at the market [peach] Click a name to see who we are. [smile]" },
}

local Chat = { Title = "Chat", Icon = "letter", Sprites = { "portraits/plum", "portraits/crane", "portraits/player" } }

local function showCard(chat, companion)
  chat.partner = companion
  chat.view:SetSprite("portrait", "portraits/" .. companion.portrait)
  chat.view:Set({ name = I18N.GetString(companion.name), about = I18N.GetString(companion.about) })
end

local function showMessage(chat, message)
  local view, speaker = message.view, message.speaker
  view:SetSprite("portrait", "portraits/" .. (speaker and speaker.portrait or "player"))
  view:Set({
    speaker = speaker and ("<button><1><line>%s</line></button>"):format(I18N.GetString(speaker.name)) or StringUtil.PlainText(chat.visit.Player:Name(), LongestName),
    text = message.isTyped and StringUtil.PlainText(message.text, LongestMessage, Emoji.Keys) or I18N.GetString(message.text),
    isOwn = speaker == nil,
  })
  local size = view:Find("Text", EmojiText):GetRectSize() + BubbleMargin
  view:Find("Bubble").SizeDelta = size
  view.root:GetComponent(UI.LayoutElement).PreferredHeight = SpeakerHeight + size.y
end

-- The layout knows new heights in the next frame.
local function scrollToEnd(chat)
  chat.visit:Run(function()
    Wait.Frame()
    chat.view:Find("Log", UI.ScrollRect).VerticalNormalizedPosition = 0
  end)
end

-- The speaker is a companion, or nil for the player.
local function add(chat, speaker, text, isTyped)
  local view = View.New(chat.visit, Assets.Now("stops/ui", "message.prefab"):Instantiate(chat.view:Find("Messages")))
  view:Find("Speaker", EmojiText):AddClickListener(function() showCard(chat, speaker) end, 1)
  table.insert(chat.messages, { view = view, speaker = speaker, text = text, isTyped = isTyped })
  showMessage(chat, chat.messages[#chat.messages])
  if #chat.messages > MostMessages then
    Engine.EngineObject.Destroy(table.remove(chat.messages, 1).view.root)
  end
  scrollToEnd(chat)
end

local function fillKeys(view, input)
  for number, key in ipairs(Emoji.Keys) do
    local button = Assets.Now("stops/ui", "emoji-key.prefab"):Instantiate(view:Find("Keys")).Transform
    Widgets.Part(button, "Emoji", UI.RawImage).UvRect = Emoji.Cell(number)
    button:GetComponent(UI.Button):AddClickListener(function() input.text = ("%s[%s]"):format(input.text, key) end)
  end
end

function Chat.Fill(visit, sheet)
  Emoji.Register()
  local view = View.New(visit, sheet)
  local chat, input = { visit = visit, view = view, messages = {}, partner = Plum }, view:Find("Input", UI.InputField)
  fillKeys(view, input)
  for _, line in ipairs(History) do
    add(chat, line[1], line[2])
  end
  visit.Player:Follow(function()
    local isAtEnd = view:Find("Log", UI.ScrollRect).VerticalNormalizedPosition < 0.01
    showCard(chat, chat.partner)
    for _, message in ipairs(chat.messages) do
      showMessage(chat, message)
    end
    if isAtEnd then
      scrollToEnd(chat)
    end
  end)

  local function send()
    add(chat, nil, input.text, true)
    input.text = ""
  end
  view:On("Write", function(draft) view:Set({ hasDraft = draft ~= "" }) end)
  view:On("Send", send)
  view:On("EndEdit", function(draft)
    if draft ~= "" and (Input.WentDown(Engine.Key.Return) or Input.WentDown(Engine.Key.KeypadEnter)) then
      send()
      input:Activate()
    end
  end)
  view:On("Greet", function()
    local partner = chat.partner
    add(chat, nil, "Good evening! [smile]")
    Wait.Seconds(ReplySeconds)
    add(chat, partner, partner.reply)
  end)
end

function Chat.Play(visit, sheet)
  local view = View.New(visit, sheet)
  view:Find("Input", UI.InputField).text = "<size=500>[wow]</size> [unknown] </flash>"
  view:Find("Keys"):GetChild(0):GetComponent(UI.Button).Click:Invoke()
  view:Click("Send")
  view:Click("Greet")
  Wait.Seconds(ReplySeconds + 0.1)
  assert(view:Find("Messages").ChildCount == #History + 3 and not view:Find("Send", UI.Button).Interactable)
end

return Chat
