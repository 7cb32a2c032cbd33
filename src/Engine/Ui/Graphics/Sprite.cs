using System.Numerics;

namespace Engine;

/// <summary>A part of a texture that is shown as a picture.</summary>
[ScriptType("Engine.Sprite")]
public sealed class Sprite : EngineObject
{
    /// <summary>Sprites with this many pixels per unit are shown pixel by pixel on a canvas with scale 1.</summary>
    internal const float CanvasPixelsPerUnit = 100f;

    /// <param name="texture">The texture that holds the picture.</param>
    /// <param name="area">The picture's place in it, in texels from the lower left.</param>
    /// <param name="border">Left, bottom, right and top edges that keep their size when the sprite is stretched, in texels.</param>
    /// <param name="pixelsPerUnit">How many texels are one unit long.</param>
    public Sprite(Texture2D texture, Rect area, Vector4 border = default, float pixelsPerUnit = CanvasPixelsPerUnit)
    {
        Texture = texture;
        Area = area;
        Border = border;
        PixelsPerUnit = pixelsPerUnit > 0f ? pixelsPerUnit : CanvasPixelsPerUnit;
        Name = texture.Name;
        var half = area.Size * (0.5f / PixelsPerUnit);
        Vertices = [-half, new Vector2(-half.X, half.Y), half, new Vector2(half.X, -half.Y)];
        Triangles = [0, 1, 2, 2, 3, 0];
        var uv = OuterUv;
        Uv = [new Vector2(uv.X, uv.Y), new Vector2(uv.X, uv.W), new Vector2(uv.Z, uv.W), new Vector2(uv.Z, uv.Y)];
    }

    /// <summary>The whole texture.</summary>
    public Sprite(Texture2D texture)
        : this(texture, new Rect(0f, 0f, texture.Width, texture.Height))
    {
    }

    [ScriptMember]
    public Texture2D Texture { get; }

    /// <summary>In texels from the lower left of the texture.</summary>
    public Rect Area { get; }

    /// <summary>Left, bottom, right, top, in texels.</summary>
    public Vector4 Border { get; }

    public float PixelsPerUnit { get; }

    /// <summary>Lower left and upper right corner of the picture in the texture.</summary>
    public Vector4 OuterUv => new Vector4(Area.Min, Area.Max.X, Area.Max.Y) / TextureSize;

    /// <summary>The same for the part inside the border.</summary>
    public Vector4 InnerUv =>
        new Vector4(Area.X + Border.X, Area.Y + Border.Y, Area.Max.X - Border.Z, Area.Max.Y - Border.W) / TextureSize;

    /// <summary>The outline's points in units from the middle; a rectangle unless the sprite was cut out more closely.</summary>
    public Vector2[] Vertices { get; init; }

    public int[] Triangles { get; init; }

    public Vector2[] Uv { get; init; }

    private Vector4 TextureSize => new(Texture.Width, Texture.Height, Texture.Width, Texture.Height);
}
