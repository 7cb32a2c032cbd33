using Generator;

// Makes the textures, models and sounds of Lantern Court. Run by hand, from the root of the repository:
//   dotnet run --project game/generator [textures] [models] [sounds] [ui] [festival] [keepsakes] [lighting] [weather] [terrain] [town] [figure] [effects] [screens]
if (!File.Exists("game/pack.json"))
{
    Console.Error.WriteLine("Run this in the folder that holds the folder game.");
    return 1;
}

var all = args.Length == 0;
if (all || args.Contains("textures")) TextureFiles.Write("game/textures");
if (all || args.Contains("models")) ModelFiles.Write("game/models");
if (all || args.Contains("sounds")) SoundFiles.Write("game/sounds");
if (all || args.Contains("ui")) InterfaceFiles.Write("game/ui");
if (all || args.Contains("festival")) FestivalFiles.Write("game/festival");
if (all || args.Contains("keepsakes")) KeepsakeFiles.Write("game/stops/ui/art");
if (all || args.Contains("lighting")) LightingStopFiles.Write("game/stops/lighting");
if (all || args.Contains("effects")) EffectsStopFiles.Write("game/stops/effects");
if (all || args.Contains("figure")) FigureFiles.Write("game/figure");
if (all || args.Contains("terrain")) HillsFiles.Write("game/stops/terrain");
if (all || args.Contains("town")) TownFiles.Write("game/stops/town");
if (all || args.Contains("weather")) WeatherStopFiles.Write("game/stops/weather");
if (all || args.Contains("screens")) UiStopFiles.Write("game/stops/ui");
return 0;
