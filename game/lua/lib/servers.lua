-- The servers of this game. One address is known from the start; what it answers names the others.

local json = require("cjson.safe")

local Timeout = 5 -- seconds

local Servers = {}

local answer
local waiting = {}

-- Calls a function with what the server has said: asset_url, game_host and game_port; with nil if there is no server.
function Servers.Find(f)
  if answer ~= nil then
    return f(answer or nil)
  end
  waiting[#waiting + 1] = f
  if #waiting > 1 then
    return
  end
  UtilHost.RequestGet(GameRoot.GetFixQueryUrl(), function(succeeded, text)
    local data = succeeded and json.decode(text)
    answer = type(data) == "table" and data.param_list or false
    for _, waiter in ipairs(waiting) do
      waiter(answer or nil)
    end
    waiting = {}
  end, Timeout)
end

-- Waits for the address of the folder that has the game's bundles and scripts; nil if there is no server.
function Servers.FindAssets()
  local server
  Servers.Find(function(found) server = found or false end)
  while server == nil do
    Wait.Frame()
  end
  return server and server.asset_url or nil
end

return Servers
