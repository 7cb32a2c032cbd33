using SkiaSharp;

namespace Generator;

/// <summary>The images of the tour's UI stop. The packer makes one atlas of everything in the folder "icons".</summary>
public static class UiStopFiles
{
    private const int IconSize = 96, PortraitSize = 160, EmojiSize = 64, DiscSize = 160;

    public static void Write(string folder)
    {
        foreach (var (name, icon) in ItemIcons.All)
            Save($"icons/{name}", icon.Render(IconSize));
        foreach (var (name, portrait) in Portraits.All)
            Save($"portraits/{name}", portrait.Render(PortraitSize));
        // Portraits come in several sizes, so their ring needs the mipmaps that an atlas lacks.
        Save("portraits/ring", Panels.Outline(PortraitSize, PortraitSize / 2f, 6f));
        Save("emoji", Drawing.Sheet(Emoji.All, Emoji.Columns, EmojiSize));

        // White shapes that prefabs tint. They share the icons' atlas, so that a cell's ground, icon and frame are one draw call.
        Save("icons/slot", Panels.Filled(48, 16f));
        Save("icons/frame", Panels.Outline(48, 16f, 4f));
        Save("icons/disc", Panels.Filled(DiscSize, DiscSize / 2f));
        Save("icons/ring", Panels.Outline(DiscSize, DiscSize / 2f, 6f));
        Save("icons/glow", Panels.Shadow(96, 24f, 12f));
        Save("icons/arrow", Icons.Draw("M6 9 L12 15 L18 9"));

        void Save(string name, SKBitmap image) => ImageFiles.Save(Path.Combine(folder, name + ".png"), image);
    }
}
