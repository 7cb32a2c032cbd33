using SkiaSharp;

namespace Generator;

/// <summary>The shapes and icons that the game's screens are put together from: all white, so that scripts choose the colours.</summary>
public static class InterfaceFiles
{
    public static void Write(string folder)
    {
        Save("panel", Panels.Filled(64, 20f));
        Save("edge", Panels.Outline(64, 20f, 2f));
        Save("pill", Panels.Filled(64, 32f));
        Save("shadow", Panels.Shadow(128, 20f, 14f));
        foreach (var (name, strokes) in Icons.All)
            Save($"icons/{name}", Icons.Draw(strokes));

        void Save(string name, SKBitmap image) => ImageFiles.Save(Path.Combine(folder, name + ".png"), image);
    }
}
