-- A scratch card, and a tutorial that explains it with a spotlight.

local Assets = require("lib.assets")
local Tables = require("stops.ui.tables")
local Texts = require("lib.texts")
local Widgets = require("ui.widgets")

local Prizes = { 88, 8, 520, 66, 168 }
local RevealSpeed = 6

-- Each step names a widget of the sheet.
local Steps = {
  { target = "Cover", text = "Rub the foil away with the mouse." },
  { target = "Reveal", text = "In a hurry? This shows the prize at once." },
  { target = "Purse", text = "What you win goes into your purse." },
}

local Lottery = { Title = "Lottery", Icon = "ticket" }

local function addGuide(visit, page)
  local screen = visit:Own(Assets.Now("stops/ui", "guide.prefab"):Instantiate(Widgets.canvas.Transform))
  local guide = Tables.Open(visit, screen.Transform)
  local mask, number = screen:GetComponent(GuideMask), 0
  mask.cam, mask.rootRect = Widgets.canvas.WorldCamera, screen.Transform

  local function advance()
    number = (number + 1) % (#Steps + 1)
    screen:SetActive(number > 0)
    if number > 0 then
      Texts.Show(guide:Find("Text", Engine.UI.Text), Steps[number].text)
      Texts.Show(guide:Find("Count", Engine.UI.Text), "{0} of {1}: click to go on", number, #Steps)
      mask.uiRect = page:Find(Steps[number].target)
      mask:DoChangeEffect()
    end
  end
  screen:SetActive(false)
  page:On("Explain", advance)
  guide:On("Next", advance)
end

function Lottery.Fill(visit, sheet)
  local tables = Tables.Open(visit, sheet)
  local card, drawn = tables:Find("Cover", EraseHandler), 0
  local function drawCard()
    drawn = drawn + 1
    card:ResetShow()
    tables:Set("number", drawn)
    tables:Set("prize", Prizes[(drawn - 1) % #Prizes + 1])
    tables:Set("isRevealed", false)
  end
  card.mainCamera = Widgets.canvas.WorldCamera
  card.eraseFinishEvent = function()
    tables:Set("purse", tables:Get("purse") + tables:Get("prize"))
    tables:Set("isRevealed", true)
  end
  tables:Set("purse", 0)
  drawCard()
  tables:On("Reveal", function() card:FixErase(RevealSpeed) end)
  tables:On("Draw", drawCard)
  addGuide(visit, tables)
end

-- Rubs the card in rows, as a pointer would.
local function scratch(card)
  local rect, pointer = card.Transform.Rect, Engine.EventSystems.PointerEventData.New()
  for y = rect.Y + 20, rect.Y + rect.Height, 40 do
    for x = rect.X + 10, rect.X + rect.Width, 30 do
      local point = card.mainCamera:WorldToScreen(card.Transform:PointToWorld(Vector3.New(x, y, 0)))
      pointer.Position = Vector2.New(point.x, point.y)
      card:OnDrag(pointer)
    end
    Wait.Frame()
  end
end

function Lottery.Play(visit, sheet)
  local tables = Tables.Of(visit, sheet)
  local purse = tables:Get("purse") + tables:Get("prize")
  scratch(tables:Find("Cover", EraseHandler))
  assert(tables:Get("isRevealed") and tables:Get("purse") == purse, "a scratched card pays once")
  tables:Click("Draw")
  tables:Click("Reveal")
  while not tables:Get("isRevealed") do
    Wait.Frame()
  end
  tables:Click("Draw")

  tables:Click("Explain")
  local guide = Tables.Of(visit, GuideMask.Instance.Transform)
  for _ = 1, #Steps do
    Wait.Seconds(0.3)
    guide:Click("Next")
  end
  assert(not GuideMask.Instance.GameObject.ActiveSelf)
end

return Lottery
