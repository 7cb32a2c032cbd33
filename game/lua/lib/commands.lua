-- What the developer tools' GM view and script console send to the game, and what they ask it.

local Assets = require("lib.assets")
local Hud = require("screens.hud")
local Reload = require("lib.reload")

local roleLevel = 1

local function join(succeeded, ...)
  local results = {}
  for i = 1, select("#", ...) do
    results[i] = tostring((select(i, ...)))
  end
  return table.concat(results, "    "), succeeded
end

local Commands = {}

-- Runs a line of Lua. Returns the values of an expression or the error message, and whether it succeeded.
function Commands.Evaluate(line)
  local f, message = loadstring("return " .. line, "=console")
  if not f then
    f, message = loadstring(line, "=console")
  end
  if not f then
    return message, false
  end
  return join(pcall(f))
end

local function keys(map)
  local list = {}
  for key in pairs(map) do
    list[#list + 1] = key
  end
  return list
end

function GetMainRoleLevel()
  return roleLevel
end

function GetAllResources()
  return keys(Assets.Loaded)
end

function GetAllGameObject()
  return keys(Assets.Spawned)
end

function GetResLoaderTraceBack(id)
  local entry = Assets.Loaded[id] or Assets.Spawned[id]
  return entry and entry.bundle .. ": " .. entry.name or ""
end

-- The bundles of instances that were destroyed instead of being given back to the pool.
function GetAssetBundleLeak()
  local bundles = {}
  for _, entry in pairs(Assets.Spawned) do
    if is_null(entry.object) then
      bundles[entry.bundle] = true
    end
  end
  return keys(bundles)
end

-- Each takes the rest of the line and may return something to show. The sample's server has no commands, so "/gm" runs here too.
local handlers = {
  InsertLua = Commands.Evaluate,
  ReloadLuaGm = Reload.Files,
}

function handlers.restart()
  GameRoot.Instance:Restart()
end

function handlers.reconnect()
  reflect("Brennik.RuntimeReconnect").Instance:Reconnect()
end

function handlers.resources()
  return ("%d assets, %d instances, %d leaked bundles"):format(#GetAllResources(), #GetAllGameObject(), #GetAssetBundleLeak())
end

function handlers.timescale(scale)
  Engine.Time.Scale = tonumber(scale) or 1
end

function handlers.setrolelevel(level)
  roleLevel = tonumber(level) or roleLevel
  return "Level " .. roleLevel
end

-- A line that doesn't begin with "/gm" or "/cmd" is run as Lua.
function ExecuteGm(line)
  local name, rest = line:match("^/%a+ (%w+)[: ]?(.*)$")
  local answer = "Unknown command: " .. line
  if not name then
    answer = Commands.Evaluate(line)
  elseif handlers[name] then
    answer = handlers[name](rest)
  end
  if answer and answer ~= "" then
    print_log(answer)
    Hud.Say(3, "{0}", answer)
  end
end

function SendInfoToLuaConsole(line)
  local answer = Commands.Evaluate(line)
  if answer ~= "" then
    LuaConsole.SendLuaCmdToHost("  => " .. answer)
  end
end

return Commands
