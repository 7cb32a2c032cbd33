-- The stops of the tour, in the order of the menu. Each is a folder here with a stop.lua. The game opens with the first.
return {
  "actors",
  "court",
  "lighting",
  "weather",
  "effects",
  "terrain",
  "town",
  "ui",
  "tools",
}
