-- Talk with all who visit the court at the same time, by way of the game server.

local Client = require("lib.client")
local Servers = require("lib.servers")
local Texts = require("lib.texts")
local Widgets = require("ui.widgets")
local UI = Engine.UI

local MostLines = 6
local Longest = 300 -- bytes of a line that others have sent

local Chat = {}

local client

local names = { "Crane", "Plum", "Bamboo", "Carp", "Moon", "Cloud", "Pine", "Lotus" }

function Chat.Start()
  local chat = Widgets.New("chat")
  local text = Widgets.Part(chat, "Lines/Text", UI.Text)
  local name = I18N.GetString(names[math.random(#names)])
  local lines = {}

  local function add(line)
    lines[#lines + 1] = line
    if #lines > MostLines then
      table.remove(lines, 1)
    end
    text.text = table.concat(lines, "\n")
    chat:Find("Lines").GameObject:SetActive(true)
  end

  -- Says a line; it is shown when the server sends it to everybody.
  function Chat.Say(line)
    if client then
      client:SendMsg(name .. ": " .. line)
    end
  end

  local input = Widgets.Input(chat, "Say something …", Chat.Say)
  local hint = Widgets.Part(input.Transform, "Hint", UI.Text)
  input.Interactable = false

  local function close()
    client = nil
    input.Interactable = false
    Texts.Show(hint, "Nobody to talk to: no server")
  end

  Servers.Find(function(server)
    if not (server and server.game_port) then
      return close()
    end
    local connection = NetClient.New()
    connection:ListenMessage(function(message)
      add(message:sub(1, Longest))
    end)
    connection:ListenDisconnect(close)
    connection:Connect(server.game_host, server.game_port, function(isConnected)
      if not isConnected then
        return close()
      end
      client = connection
      connection:StartReceive()
      input.Interactable = true
    end)
    Client.OnStop(function() connection:Disconnect() end)
  end)
end

return Chat
