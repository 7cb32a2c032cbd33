-- The pages of the menu, in its order. Each has a prefab in stops/ui and a module of its name, with:
--   Title, Icon         what the menu shows; the icon is a sprite of stops/ui/icons
--   Sprites             optional: what the page shows as soon as it opens, other than the sprites of its prefab
--   Fill(visit, sheet)  a coroutine, run when the page is first opened; the sheet is the prefab's instance, 880 by 460 units
--   Play(visit, sheet)  works everything on the open page once
return {
  "character",
  "bag",
  "market",
  "chat",
  "lettering",
  "lottery",
  "help",
  "settings",
}
