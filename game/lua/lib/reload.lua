-- Hot reload: the functions that the developer tools call with the modules whose files have changed. The new code only arrives if
-- the scripts are read from local files, which is an option of the developer login.

local Reload = {}

-- Only modules that say "Reloadable = true" are run again; most others own objects or listeners that would be doubled.
-- The old table takes the new contents, so that everybody who required it sees them.
function Reload.Module(name)
  local old = package.loaded[name]
  if type(old) ~= "table" or not rawget(old, "Reloadable") then
    return
  end
  package.loaded[name] = nil
  local succeeded, new = pcall(require, name)
  package.loaded[name] = old
  if not succeeded then
    return print_error(new)
  end
  for key, value in pairs(new) do
    old[key] = value
  end
  print_log("Reloaded " .. name)
end

-- Takes module names that are each followed by "|".
function Reload.Modules(list)
  for name in list:gmatch("[^|]+") do
    Reload.Module(name)
  end
end

-- Takes full paths with spaces between them.
function Reload.Files(paths)
  for path in paths:gmatch("(.-)%.lua") do
    Reload.Module((path:gsub(".*/[Ll]ua/", ""):gsub("/", ".")))
  end
end

local function tracker()
  return reflect("Brennik.RuntimeReconnect").Instance
end

-- Notes the times of a module's file, so that a quick reconnect sees when it changes.
function Reload.Watch(name)
  tracker():CacheLuaLastWriteTime((name:gsub("%.", "/")))
end

ExecuteHotUpdate = Reload.Module

-- Both keep the client running: they reload what has changed and enter the current stop again.
function ExecuteQuickRestart(modules)
  Reload.Modules(modules)
  local Tour = require("tour")
  Tour.Visit(Tour.Current() and Tour.Current().Name or Tour.Names[1])
end

function ExecuteQuickReconnect()
  ExecuteQuickRestart(tracker():GetHotupdateList())
end

return Reload
