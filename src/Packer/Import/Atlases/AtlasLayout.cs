using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Packer;

/// <summary>The packed image of an atlas and where its sprites lie. It is computed once, for the atlas and all its sprites.</summary>
internal sealed class AtlasLayout
{
    private const int MaxPadding = 64;

    private static readonly ConditionalWeakTable<SourceFile, Lazy<AtlasLayout>> Known = [];

    private AtlasLayout(SourceFile atlas, BundleInputs inputs)
    {
        Settings = ReadSettings(atlas, inputs);
        var members = inputs.FilesBeside(atlas).Where(file => Importers.For(file) is TextureImporter && Settings.Includes(file)).ToArray();
        if (members.Length == 0)
            throw new PackException($"{atlas.FullPath}: no image in its folder matches its sprites");
        var images = Array.ConvertAll(members, static member => TextureImporter.Decode(member, isPicture: true));
        Array.ForEach(images, TextureImporter.SpreadColors);
        var padding = Math.Clamp(Settings.Padding, 0, MaxPadding);
        var maxSize = Math.Min(Settings.MaxSize, TextureImporter.MaxSize);
        var (width, height, positions) = ShelfPacker.Pack([.. images.Select(image => (image.Width + 2 * padding, image.Height + 2 * padding))], maxSize)
            ?? throw new PackException($"{atlas.FullPath}: its {members.Length} sprites don't fit into {maxSize} × {maxSize} texels");
        Image = new ImageData(width, height, new byte[width * height * 4]);
        for (var i = 0; i < members.Length; i++)
        {
            var (x, y) = (positions[i].X + padding, positions[i].Y + padding);
            Paste(images[i], x, y, padding);
            Rects.Add(members[i], new Rect(x, y, images[i].Width, images[i].Height));
        }
    }

    public AtlasSettings Settings { get; }

    public ImageData Image { get; }

    public OrderedDictionary<SourceFile, Rect> Rects { get; } = [];

    public static AtlasLayout Of(SourceFile atlas, BundleInputs inputs)
    {
        foreach (var file in inputs.FilesBeside(atlas).Where(static file => Importers.For(file) is AtlasImporter or TextureImporter))
            inputs.DependOn(file.FullPath);
        return Known.GetValue(atlas, _ => new(() => new AtlasLayout(atlas, inputs))).Value;
    }

    /// <summary>The first atlas file beside an image that lists it, or null.</summary>
    public static SourceFile? FindAtlasOf(SourceFile image, BundleInputs inputs) =>
        inputs.FilesBeside(image).FirstOrDefault(file => Importers.For(file) is AtlasImporter && ReadSettings(file, inputs).Includes(image));

    private static AtlasSettings ReadSettings(SourceFile atlas, BundleInputs inputs)
    {
        inputs.DependOn(atlas.FullPath);
        var settings = new AtlasSettings();
        var problems = SettingsContext.Open(atlas, out var reader);
        SavedType.Of(typeof(AtlasSettings)).Read(reader, settings, problems);
        return settings;
    }

    private void Paste(ImageData sprite, int left, int bottom, int padding)
    {
        var source = MemoryMarshal.Cast<byte, Color32>(sprite.Rgba.AsSpan());
        var target = MemoryMarshal.Cast<byte, Color32>(Image.Rgba.AsSpan());
        for (var y = -padding; y < sprite.Height + padding; y++)
        {
            var row = source.Slice(Math.Clamp(y, 0, sprite.Height - 1) * sprite.Width, sprite.Width);
            for (var x = -padding; x < sprite.Width + padding; x++)
                target[(bottom + y) * Image.Width + left + x] = row[Math.Clamp(x, 0, sprite.Width - 1)];
        }
    }
}
