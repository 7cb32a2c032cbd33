-- Brings the game up to date with what its server offers, and plays it. Another game can take this file over as it is.
--
--   require("update")("https://example.org/yard/1.0", function() … open the game … end)
--
-- The server's list of scripts names everything that belongs to one release. The list is put in place when all of that is here, so
-- whoever loses the connection goes on with the release that he has. The one before goes only when the game has opened with the new one,
-- and comes back if that fails.

local AssetManager = reflect("Brennik.AssetManager")
local Application, File, Directory = Engine.Application, Std.IO.File, Std.IO.Directory

local ListPath = "LuaAssetBundle/LuaAssetBundle.lua"
local Patience = 15      -- seconds without a byte from the server
local Rounds = 5         -- a new release may appear while one is being fetched
local ProvenAfter = 30   -- seconds of play, for a function that goes on as long as the game

-- The client knows these names: see ScriptUpdate.cs. The state is true while new scripts are tried, and false if this run keeps its own.
local State = "ScriptUpdate"
local function scriptFile(path)
  return Application.PersistentDataFolder .. "/" .. EncryptMgr.GetEncryptPath("BundleCache/LuaAssetBundle/" .. path)
end
local ListFile, PreviousFile = scriptFile("LuaAssetBundle.lua"), scriptFile("previous.lua")

local screen, bar, label

-- Shows how much of the update has arrived, in bytes. Nobody can read the game's texts yet, so there are only numbers.
local function show(received, total)
  if not screen then
    screen = Engine.GameObject.New("Update", Engine.Canvas, Engine.UI.CanvasScaler)
    screen:GetComponent(Engine.Canvas).SortingOrder = 2000
    local scaler = screen:GetComponent(Engine.UI.CanvasScaler)
    scaler.ScaleMode, scaler.ReferenceResolution, scaler.Match = Engine.UI.ScaleMode.ScaleWithScreenSize, Vector2.New(1334, 768), 1
    local function part(class, parent, height, y, color)
      local rect = Engine.GameObject.New("Part", Engine.RectTransform, class).Transform
      rect:SetParent(parent, false)
      rect.SizeDelta, rect.AnchoredPosition = Vector2.New(420, height), Vector2.New(0, y)
      local graphic = rect:GetComponent(class)
      graphic.Color = color
      return rect, graphic
    end
    local frame = part(Engine.UI.Image, screen.Transform, 6, -200, Color.New(1, 1, 1, 0.2))
    bar = part(Engine.UI.Image, frame, 0, 0, Color.New(1, 1, 1, 0.9))
    bar.AnchorMin, bar.SizeDelta = Vector2.New(0, 0), Vector2.New(0, 0)
    local _
    _, label = part(Engine.UI.Text, screen.Transform, 40, -232, Color.New(1, 1, 1, 0.8))
    label.FontSize, label.Alignment = 20, Engine.UI.Alignment.MiddleCenter
  end
  bar.AnchorMax = Vector2.New(total > 0 and received / total or 0, 1)
  label.text = total > 0 and ("%.1f / %.1f MB"):format(received / 1e6, total / 1e6) or ""
end

local function hide()
  if screen then
    Engine.EngineObject.Destroy(screen)
    screen = nil
  end
end

-- Replaces a file as a whole, so that one who is killed meanwhile has the old or the new one. The client empties this folder.
local function store(path, content)
  local folder = Application.PersistentDataFolder .. "/Incoming/"
  local file = folder .. tostring({}):match("%w+$")
  Directory.CreateDirectory(folder)
  Directory.CreateDirectory(Std.IO.Path.GetDirectoryName(path))
  File.WriteAllBytes(file, content)
  File.Move(file, path, true)
end

local function delete(path)
  if File.Exists(path) then
    File.Delete(path)
  end
end

local function fetch(url)
  local request = Engine.Networking.HttpRequest.Get(url):Send()
  local received, last = 0, os.time()
  while not request.IsDone do
    Wait.Frame()
    if request.BytesReceived > received then
      received, last = request.BytesReceived, os.time()
    elseif os.time() - last > Patience then
      request:Dispose()
    elseif os.time() - last > 1 and not screen then
      show(0, 0)
    end
  end
  return request.Error and error(url .. ": " .. request.Error, 0) or request.Data
end

-- The lists are read, never run: whether one may be trusted is only known when the client starts with it.
local function manifestOf(list)
  return list:match('\n  manifest = "([^"/]+%-%x+)"')
end

local function sizesIn(list, field)
  local sizes = {}
  for name, size in (list:match("\n  " .. field .. " = (%b{})") or ""):gmatch('%["([^"]+)"%] = (%d+)') do
    sizes[name] = tonumber(size)
  end
  return sizes
end

-- The same content may be signed several times.
local function withoutSignature(list)
  return (list:gsub("%-%- signature [^\n]*\n$", ""))
end

-- The list of the running scripts, and whether they are the package's. Another client may have replaced the file since they started, so
-- the program has kept it; those of earlier builds haven't.
local function ownList()
  local downloaded = ScriptList
  if downloaded == nil then
    downloaded = File.Exists(ListFile) and File.ReadAllBytes(ListFile)
  end
  if downloaded then
    return downloaded, false
  end
  local packaged = "AssetBundle/" .. ListPath
  return EncryptMgr.IsEncryptAsset() and EncryptMgr.ReadEncryptFile(Application.StreamingAssetsFolder .. "/" .. packaged)
    or StreamingAssets.ReadAllText(packaged), true
end

-- Loads the manifest that belongs to the running scripts, and lets LoadLocalManifest("AssetBundle") find the same one. Returns its name.
local function useOwnManifest()
  local folder = AssetManager.CachePath .. "/"
  local list, isPackaged = ownList()
  local manifest = manifestOf(list)
  local name = manifest and manifest:match("^(.+)%-") or "AssetBundle"
  local load = manifest and File.Exists(folder .. manifest) and AssetManager.LoadLocalManifest(manifest)
  if load then
    store(folder .. name, File.ReadAllBytes(folder .. manifest))
  elseif isPackaged then
    delete(folder .. name) -- the package has its own
  end
  Wait.For(load or AssetManager.LoadLocalManifest(name))
  return (load or isPackaged) and manifest
end

-- The downloaded bundles, of whatever version: name, hash and path of each.
local function downloads()
  local found, folder = {}, AssetManager.CachePath .. "/"
  for _, path in iter(Directory.GetFiles(folder, "*", Std.IO.SearchOption.AllDirectories)) do
    local name, hash = path:sub(#folder + 1):match("^(.+)%-(%x+)$")
    if name and #hash == 32 then
      found[#found + 1] = { name = name, hash = hash, path = path }
    end
  end
  return found
end

local function fetchScripts(address, list)
  for name, hash in list:gmatch('%["(lua/[^"]+)"%] = {%s+hash = "(%x+)"') do
    local path = name .. "-" .. hash
    local file = scriptFile(path)
    assert(not path:find("..", 1, true), path)
    if not File.Exists(file) and not StreamingAssets.Existed("AssetBundle/LuaAssetBundle/" .. path) then
      store(file, fetch(address .. "/LuaAssetBundle/" .. path))
      local bundle = Engine.Bundle.Open(file)
      if not bundle then
        File.Delete(file)
        error(path .. " is no bundle", 0)
      end
      bundle:Close(true)
    end
  end
end

-- Fetches the bundles that come with the game, and of those that players download when they want them what they have already.
local function fetchAssets(list)
  local sizes, optional = sizesIn(list, "packaged"), sizesIn(list, "download")
  for _, download in ipairs(downloads()) do
    sizes[download.name] = sizes[download.name] or optional[download.name]
  end
  local updates, total = {}, 0
  for name, size in pairs(sizes) do
    if not AssetManager.IsVersionCached(name) then
      updates[AssetManager.UpdateBundle(name)] = size
      total = total + size
    end
  end
  local isWaiting = total > 0
  while isWaiting do
    local received = 0
    isWaiting = false
    for update, size in pairs(updates) do
      received = received + size * update.Progress
      isWaiting = isWaiting or update.StillWaiting
    end
    show(received, total)
    Wait.Frame()
  end
  for update in pairs(updates) do
    if update.Error then
      error(update.Error, 0)
    end
  end
end

local function fetchRelease(address, list, ownManifest)
  fetchScripts(address, list)
  local manifest = manifestOf(list)
  if manifest then
    if manifest ~= ownManifest then
      local load = File.Exists(AssetManager.CachePath .. "/" .. manifest) and AssetManager.LoadLocalManifest(manifest)
        or AssetManager.LoadRemoteManifest(manifest)
      Wait.For(load)
      if load.Error then
        error(load.Error, 0)
      end
    end
    fetchAssets(list)
  end
end

-- Starts the game again with new scripts.
local function install(list)
  if not File.Exists(PreviousFile) then
    local own, isPackaged = ownList()
    store(PreviousFile, isPackaged and "" or own)
  end
  store(ListFile, list)
  UtilHost.CacheData(State, true)
  GameRoot.Instance:Restart()
  Wait.EndOfFrame() -- for good
end

local function bringUpToDate(address)
  local ownManifest = useOwnManifest()
  if type(address) == "function" then
    address = address()
  end
  if not address then
    return
  end
  AssetManager.DownloadingURL = address
  if UtilHost.GetCacheData(State) ~= nil then
    return
  end
  local last
  for _ = 1, Rounds do
    local isThere, list = pcall(fetch, address .. "/" .. ListPath)
    -- Without a network the game goes on, and so it does behind the login page of a hotel, or if this release couldn't be fetched just now.
    if not isThere or not withoutSignature(list):find("^return {%s+bundleInfos = .*\n}\n$") or list == last then
      break
    end
    last = list
    local isComplete, problem = pcall(fetchRelease, address, list, ownManifest)
    if isComplete and withoutSignature(list) == withoutSignature(ownList()) then
      return
    elseif isComplete then
      install(list)
    end
    print_error("The update didn't arrive: " .. tostring(problem))
    ownManifest = useOwnManifest()
  end
end

-- The game has opened, so nothing needs the release before any more.
local function forgetPrevious()
  local list, isPackaged = ownList()
  local isReplaced = File.Exists(ListFile) == isPackaged or not isPackaged and File.ReadAllBytes(ListFile) ~= list
  if isReplaced or UtilHost.GetCacheData(State) == false then
    return
  end
  UtilHost.DelCacheData(State)
  delete(PreviousFile)
  local manifest = manifestOf(list) or ""
  for _, download in ipairs(downloads()) do
    local current = AssetManager.Manifest:GetHash(download.name)
    local isNeeded = current:ToString() == download.hash or download.name .. "-" .. download.hash == manifest
      or current.IsValid and not AssetManager.IsVersionCached(download.name) -- its successor hasn't come yet
    if not isNeeded then
      File.Delete(download.path)
    end
  end
  for _, folder in ipairs({ scriptFile("lua"), Application.PersistentDataFolder .. "/" .. EncryptMgr.GetEncryptPath("DecryptLuaCache") }) do
    for _, path in iter(Directory.Exists(folder) and Directory.GetFiles(folder, "*", Std.IO.SearchOption.AllDirectories) or {}) do
      local hash = path:match("%-(%x+)$")
      if not (hash and list:find(hash, 1, true)) then
        File.Delete(path)
      end
    end
  end
end

-- Takes the address of the server's folder, or a function that finds it, and a function that opens the game. In a coroutine the second one
-- can be left out: the game is up to date then, as far as possible, when this returns.
return function(address, play)
  local function run()
    local isFine, problem = pcall(bringUpToDate, address)
    if not isFine then
      print_error("The game plays as it is: " .. tostring(problem))
    end
    hide()
    Wait.Run(function()
      Wait.Seconds(ProvenAfter)
      forgetPrevious()
    end)
    local hasOpened, message = xpcall(play or function() end, debug.traceback)
    if hasOpened then
      return forgetPrevious()
    end
    print_error(message)
    if UtilHost.GetCacheData(State) == true then
      UtilHost.CacheData(State, false)
      GameRoot.Instance:Restart()
    end
  end
  if coroutine.isyieldable() then
    run()
  else
    Wait.Run(run)
  end
end
