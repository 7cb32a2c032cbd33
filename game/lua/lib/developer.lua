-- Shows the client's developer tools, which draw only while scripts call them in the GUI pass.

require("lib.commands")
local Curtain = require("screens.curtain")

local manager = Brennik.Singleton_RuntimeGUIMgr.Instance

-- The tools stay forced open across restarts, so the cache remembers whether they were hidden again.
local HiddenKey = "developer_tools_hidden"

local Developer = { Manager = manager, IsShown = false }

-- The immediate GUI lies above everything, also above the curtain.
local function draw()
  if not Curtain.IsClosed() then
    manager:OnGUI()
  end
end

function Developer.Show(isShown)
  if isShown and not manager:IsGUIOpening() then
    manager:ForceOpenGUI()
    manager:Init()
  end
  if isShown and not Developer.IsShown then
    Engine.Gui.Pass = Engine.Gui.Pass + draw
  elseif Developer.IsShown and not isShown then
    Engine.Gui.Pass = Engine.Gui.Pass - draw
    reflect("Brennik.RuntimeViewMgr").Instance:CloseAll()
    manager:GetGUIBlock():HideRect()
  end
  Developer.IsShown = isShown
  UtilHost.CacheData(HiddenKey, not isShown)
end

function Developer.Start()
  if manager:IsGUIOpening() then
    Developer.Show(not UtilHost.GetCacheData(HiddenKey))
  end
end

return Developer
