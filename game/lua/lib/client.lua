-- The functions that the client calls by their names, and what scripts can hang on them.

local Client = {}

local stopping = {}

-- Runs a function before the game stops, the last one first.
function Client.OnStop(f)
  stopping[#stopping + 1] = f
end

function GameStop()
  for i = #stopping, 1, -1 do
    local fine, message = xpcall(stopping[i], debug.traceback)
    if not fine then
      print_error(message)
    end
  end
end

function GameClearCacheRestart()
  reflect("Brennik.AssetManager").ClearCache()
  GameRoot.Instance:Restart()
end

function Collectgarbage(how)
  return collectgarbage(how)
end

function GetDebugTrackback()
  return ("%.0f KB of script memory"):format(collectgarbage("count"))
end

return Client
