namespace Engine;

/// <summary>How an <see cref="Image"/> fits its sprite into the rectangle.</summary>
[ScriptType("Engine.UI.Image.Type")]
public enum ImageType
{
    /// <summary>Stretched as a whole.</summary>
    Simple = 0,

    /// <summary>The border keeps its size, the rest is stretched.</summary>
    Sliced = 1,

    /// <summary>The border keeps its size, the rest is repeated.</summary>
    Tiled = 2,

    /// <summary>Only a fraction of the sprite is shown.</summary>
    Filled = 3,
}

/// <summary>The shape in which a filled <see cref="Image"/> is revealed.</summary>
[ScriptType("Engine.UI.Image.FillMethod")]
public enum FillMethod { Horizontal = 0, Vertical = 1, Radial90 = 2, Radial180 = 3, Radial360 = 4 }
