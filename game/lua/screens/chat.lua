-- Talk with all who visit the court at the same time, by way of the game server.

local Client = require("lib.client")
local Servers = require("lib.servers")
local Texts = require("lib.texts")
local Widgets = require("ui.widgets")
local UI = Engine.UI

local MostLines = 6
local Longest = 100     -- characters of a line
local ShownSeconds = 20 -- after the latest line
local RetrySeconds = 5

local Chat = {}

local client
local lines = {}

local names = { "Crane", "Plum", "Bamboo", "Carp", "Moon", "Cloud", "Pine", "Lotus" }

-- Runs until the connection is lost, or can't be made.
local function talk(server, receive, welcome)
  local connection, isOver = NetClient.New(), false
  connection:ListenMessage(receive)
  connection:ListenDisconnect(function() isOver = true end)
  connection:Connect(server.game_host, server.game_port, function(isConnected)
    isOver = not isConnected
    if isConnected then
      client = connection
      connection:StartReceive()
      connection:SetKeepAlive(1, 10000, 2000) -- or nobody notices for a quarter of an hour that the network has changed
      welcome()
    end
  end)
  while not isOver do
    Wait.Seconds(1)
  end
  client = nil
end

function Chat.Start()
  local chat = Widgets.New("chat")
  Widgets.MoveWhenUpright(chat, 0, 74)
  local board = chat:Find("Lines")
  local name = I18N.GetString(names[math.random(#names)])

  -- Others may send more than the field below takes, and several lines that seem to come from several speakers.
  local function add(line)
    lines[#lines + 1] = StringUtil.PlainText(line, Longest)
    if #lines > MostLines then
      table.remove(lines, 1)
    end
    Widgets.Part(board, "Text", UI.Text).text = table.concat(lines, "\n")
    board.GameObject:SetActive(true)
    Widgets.ShowFor(ShownSeconds, board)
  end

  -- Says a line; it is shown when the server sends it to everybody.
  function Chat.Say(line)
    if client then
      client:SendMsg(name .. ": " .. line)
    end
  end

  local input = Widgets.Input(chat, "Say something …", Chat.Say)
  local hint = Widgets.Part(input.Transform, "Hint", UI.Text)
  input.CharacterLimit = Longest - #"Bamboo: "

  local function setOpen(isOpen, text)
    input.Interactable = isOpen
    Texts.Show(hint, text)
  end
  setOpen(false, "Say something …")

  Servers.Find(function(server)
    if not (server and server.game_port) then
      return setOpen(false, "Nobody to talk to: no server")
    end
    Wait.Run(function()
      while true do
        talk(server, add, function() setOpen(true, "Say something …") end)
        setOpen(false, "Connection lost. Trying again …")
        Wait.Seconds(RetrySeconds)
      end
    end)
  end)
  Client.OnStop(function()
    if client then
      client:Disconnect()
    end
  end)
end

return Chat
