using System.IO.Enumeration;

namespace Packer;

/// <summary>The content of an ".atlas" file.</summary>
[Saved]
internal sealed class AtlasSettings
{
    /// <summary>Names or patterns of images in the atlas file's own folder.</summary>
    public string[] Sprites = ["*"];

    /// <summary>Texels around each sprite that repeat its edge, so that filtering doesn't pick up a neighbour.</summary>
    public int Padding = 2;

    public int MaxSize = 2048;
    public FilterMode Filter = FilterMode.Bilinear;

    public bool Includes(SourceFile image) =>
        Array.Exists(Sprites, pattern => FileSystemName.MatchesSimpleExpression(pattern, Path.GetFileName(image.Name)));
}
