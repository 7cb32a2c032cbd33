-- The court at night, with a switch for each post effect and render feature, under the pipeline and on the built-in camera path.

local DepthView = require("screens.depthview")
local Night = require("stops.effects.night")
local Pages = require("stops.effects.switches")
local Quality = require("lib.quality")
local Walker = require("tour.walker")

local Stop = { Title = "Effects" }

local Paths = { "Pipeline", "Built-in" }
local Views = { "By the pond", "On the path" }

-- Position, pitch and yaw.
local Viewpoints = {
  ["By the pond"] = { 7.9, 1.3, -0.6, 0.5, -27 },
  ["On the path"] = { 0.3, 1.6, -1.4, 2, 0 },
}

-- A row of buttons. Returns a function that chooses an option by its name, unless it is chosen already.
local function addChoice(panel, options, apply)
  local chosen, show
  local function choose(number)
    chosen = number
    show(number)
    apply(options[number])
  end
  show = panel:Choice(nil, options, 1, choose)
  choose(1)
  return function(name)
    for number, option in ipairs(options) do
      if option == name and number ~= chosen then
        choose(number)
      end
    end
  end
end

function Stop.Enter(visit)
  local panel, pipeline, settings = visit.Panel, Quality.Pipeline(), Engine.QualitySettings
  visit:Set(pipeline.quality, "isHDR", true)
  visit:OnLeave(function() settings.RenderPipeline = pipeline end)
  local root = Night.Fall(visit)
  local setView = Walker.Start(visit)

  local cameraPath
  local function applyPath()
    settings.RenderPipeline = cameraPath == "Pipeline" and pipeline or nil
    DepthView.Restore()
  end
  local choosePath = addChoice(panel, Paths, function(chosen)
    cameraPath = chosen
    applyPath()
    for _, path in ipairs(Paths) do
      root:Find(path).GameObject:SetActive(path == chosen)
    end
  end)
  -- A quality level brings its pipeline back.
  visit:FollowQuality(applyPath)
  visit.ChooseView = addChoice(panel, Views, function(view)
    local x, y, z, pitch, yaw = unpack(Viewpoints[view])
    setView(Vector3.New(x, y, z), pitch, yaw)
  end)

  -- The toggles by page and label, such as "Lens/Heat haze". Each goes to the path and the viewpoint from which it can be seen.
  visit.Switches = {}
  for _, page in ipairs(Pages) do
    panel:Page(page.title)
    for _, effect in ipairs(page) do
      local label, switch, isOn = effect[1], effect[2], effect.on == true
      switch(root, isOn)
      visit.Switches[page.title .. "/" .. label] = panel:Switch(label, isOn, function(on)
        choosePath(page.path)
        visit.ChooseView(effect.view)
        switch(root, on)
      end)
    end
  end
end

-- All effects at once: first the pipeline's, then those of the built-in path.
function Stop.Play(visit)
  for _, page in ipairs(Pages) do
    for _, effect in ipairs(page) do
      visit.Switches[page.title .. "/" .. effect[1]].IsOn = true
    end
    visit.Panel:Hold()
  end
end

return Stop
