-- The developer tools, opened over the running court.

local Assets = require("lib.assets")
local Developer = require("lib.developer")
local Greeting = require("stops.tools.greeting")
local Hud = require("screens.hud")
local Reload = require("lib.reload")
local Servers = require("lib.servers")
local Walker = require("tour.walker")
local Widgets = require("ui.widgets")

local manager = Developer.Manager
local views = reflect("Brennik.RuntimeViewMgr").Instance

local Stop = { Title = "Developer tools" }

local function bench()
  return reflect("Brennik.DiagnosticsSystem").Instance
end

local function closeWindows()
  views:CloseAll()
  manager:GetDebugGUI().IsExpanded = false
  if bench() then
    bench().ShowWorkbench = false
  end
end

-- A button that shows one window in place of the others.
local function opener(label, open)
  return { label, function()
    closeWindows()
    open()
  end }
end

local function view(label, name)
  return opener(label, function() views:OpenView(name) end)
end

local function page(label, path)
  return opener(label, function() manager:GetDebugGUI():ShowPage(path) end)
end

local function tab(name)
  return opener(name, function() bench():ShowTab(name) end)
end

-- Logging in restarts the game with the scripts that the login has downloaded.
local function showLogin()
  manager:ShowLoginWindow(function() GameRoot.Instance:Restart() end)
  Wait.Seconds(0.5)
end

local function recordLoads()
  manager:ShowResourceRecorderWindow()
  reflect("Brennik.ResourceRecorderRuntimeGUI").Start()
  for _, name in ipairs({ "crimson-lantern", "jade-lantern", "violet-lantern" }) do
    Assets.Load("props", name .. ".prefab", Engine.GameObject)
  end
end

local function addWindows(panel)
  panel:Page("Windows")
  panel:Buttons(opener("Login", showLogin), view("GM commands", "GM调试"))
  panel:Buttons(view("Tool box", "工具栏"), view("Scene viewer", "场景编辑"))
  panel:Buttons(page("Log console", "日志"), page("Script console", "其他/Lua控制台"))
  panel:Buttons(page("Window scale", "其他/设置"), opener("Recorder", recordLoads))
  if bench() then
    panel:Note("The diagnostics bench also opens with F9, or three quick clicks in the upper right corner.")
    panel:Buttons(tab("Generic"), tab("FPS"))
    panel:Buttons(tab("Memory"), tab("Log"))
  end
  panel:Button("Close all", closeWindows)
end

local function addFrameRate(visit)
  local line, badge = Widgets.Badge(Vector2.New(0.5, 1), Vector2.New())
  line.text = "…"    -- the counter writes its first line after a second
  local counter = badge:AddComponent(ShowFPS)
  counter.text = line
  visit:EachFrame(function() counter.Enabled = not Hud.AreCountersPaused end)
  return visit:Own(badge)
end

local function addOverlays(visit, panel)
  local frameRate = addFrameRate(visit)
  local statistics = Engine.GameObject.New("Statistics"):AddComponent(reflect("Brennik.Statistics"))
  statistics:WatchGameScripts()
  statistics.Enabled = false
  local triangles = reflect("SrpEngine.Analyze.RendererProfilerMgr").Instance
  visit:Set(triangles, "OpenScreenTile", false)
  local monitor = reflect("Brennik.LuaMonitor")
  visit:OnLeave(monitor.Stop)

  -- It moves an object that the camera follows late in the frame, because the walker keeps moving the camera too.
  local eye = Engine.Camera.Main
  local flier = Engine.GameObject.New("Fly camera"):AddComponent(reflect("SrpEngine.Analyze.FlyCamera"))
  flier.mainSpeed, flier.shiftAdd, flier.Enabled = 5, 10, false
  local function fly(on)
    flier.Enabled = on
    flier.Transform.Position, flier.Transform.Rotation = eye.Transform.Position, eye.Transform.Rotation
  end
  visit:EachFrame(function()
    if flier.Enabled then
      eye.Transform.Position, eye.Transform.Rotation = flier.Transform.Position, flier.Transform.Rotation
    end
  end, LateUpdateBeat)

  panel:Page("Overlays")
  panel:Switch("Frame rate and memory", true, function(on) frameRate:SetActive(on) end)
  visit:Set(DownloadBufferMgr, "IsDebug", false)
  panel:Switch("Download figures", false, function(on) DownloadBufferMgr.IsDebug = on end)
  panel:Switch("Lua heap", false, function(on) statistics.Enabled = on end)
  panel:Switch("Terrain triangles (F7)", false, function(on) triangles.OpenScreenTile = on end)
  panel:Note("The court has no terrain. Try F7 in the hills, with the grass on the CPU.")
  panel:Switch("Lua call monitor", false, function(on) (on and monitor.Start or monitor.Stop)() end)
  panel:Switch("Fly camera", false, fly)
  panel:Note("The fly camera moves with W A S D while the left button is held.")
end

local function addReload(visit, panel)
  local hotUpdate = reflect("Brennik.DeveloperHotupdate")
  hotUpdate.CacheAllFileModifyTime()
  Reload.Watch("stops.tools.greeting")

  panel:Page("Reload")
  local note, text = panel:Note("")
  visit:EachFrame(function()
    if text ~= Greeting.Text then
      text = Greeting.Text
      note.text = text
    end
  end)
  panel:Button("Hot update", hotUpdate.StartHotupdate)
  panel:Note("Edits arrive after a login with 开发者模式 and 使用本地Lua. The GM view has the quick reconnect.")
end

function Stop.Enter(visit)
  local wasShown = Developer.IsShown
  Developer.Show(true)
  visit:OnLeave(function()
    closeWindows()
    Developer.Show(wasShown)
  end)

  -- The scene viewer replaces the court, which ends the visit.
  local eye = Engine.Camera.Main
  visit:EachFrame(function()
    if is_null(eye) then
      visit:Leave()
    end
  end)

  -- The scene viewer normally gets its server from the login.
  Servers.Find(function(server)
    reflect("Brennik.RuntimeGUIResMgr").Instance:SetUpdateUrl(server and server.update_url or "")
  end)
  Walker.Start(visit)
  addWindows(visit.Panel)
  addOverlays(visit, visit.Panel)
  addReload(visit, visit.Panel)
end

function Stop.Play()
  ExecuteGm("/gm setrolelevel:30")
  assert(GetMainRoleLevel() == 30)
  ExecuteGm("/cmd resources")
  SendInfoToLuaConsole("6 * 7")
  assert(LuaConsole.szContent:find("=> 42"))
  ExecuteHotUpdate("stops.tools.greeting")
  assert(reflect("Brennik.RuntimeGUIResMgr").Instance:LoadPrefab("festival", "sky-lantern.prefab"))
  reflect("Brennik.RuntimeGUIResMgr").Instance:LoadScene("F1_BS_StormTower_Main")
  repeat
    Wait.Frame()
    local main = Engine.GameObject.Find("Main")
  until main and main:GetComponent(reflect("Brennik.RuntimeSceneDriver"))
end

function Stop.Pose()
  Wait.Seconds(1)
  recordLoads()
  views:OpenView("GM调试")
end

return Stop
