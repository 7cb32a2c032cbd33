using System.Numerics;

namespace Engine;

/// <summary>A region of a texture that UI images show, with optional nine-slice borders.</summary>
[ScriptType("Engine.Sprite")]
public sealed class Sprite : EngineObject
{
    private const float DefaultPixelsPerUnit = 100f;

    /// <param name="texture">The texture that contains the sprite.</param>
    /// <param name="rect">The region of the texture, in texels from the bottom left.</param>
    /// <param name="border">The nine-slice borders at the left, bottom, right and top, in texels.</param>
    /// <param name="pivot">The pivot as a fraction of the size; the centre by default.</param>
    /// <param name="pixelsPerUnit">How many texels make one unit of length.</param>
    [ScriptMember]
    public Sprite(Texture2D texture, Rect rect, Vector4 border = default, Vector2? pivot = null, float pixelsPerUnit = DefaultPixelsPerUnit)
    {
        Name = texture.Name;
        Texture = texture;
        Rect = rect;
        Border = border;
        Pivot = pivot ?? new Vector2(0.5f);
        PixelsPerUnit = pixelsPerUnit;
        OuterUv = new Vector4(
            rect.X / texture.Width, rect.Y / texture.Height, (rect.X + rect.Width) / texture.Width, (rect.Y + rect.Height) / texture.Height);
        InnerUv = OuterUv + new Vector4(
            border.X / texture.Width, border.Y / texture.Height, -border.Z / texture.Width, -border.W / texture.Height);
        var (low, high) = (-rect.Size * Pivot / pixelsPerUnit, rect.Size * (Vector2.One - Pivot) / pixelsPerUnit);
        Vertices = [low, new Vector2(low.X, high.Y), high, new Vector2(high.X, low.Y)];
        Uv = [new Vector2(OuterUv.X, OuterUv.Y), new Vector2(OuterUv.X, OuterUv.W), new Vector2(OuterUv.Z, OuterUv.W), new Vector2(OuterUv.Z, OuterUv.Y)];
    }

    [ScriptMember] public Texture2D Texture { get; }

    [ScriptMember] public Rect Rect { get; }

    /// <summary>Left, bottom, right, top.</summary>
    [ScriptMember] public Vector4 Border { get; }

    [ScriptMember] public Vector2 Pivot { get; }

    [ScriptMember] public float PixelsPerUnit { get; }

    /// <summary>The texture coordinates of the whole sprite: u and v of its lower left corner, then of its upper right one.</summary>
    public Vector4 OuterUv { get; }

    /// <summary>The texture coordinates of the part inside the border.</summary>
    public Vector4 InnerUv { get; }

    /// <summary>The corners of the sprite relative to the pivot, in units.</summary>
    public Vector2[] Vertices { get; }

    /// <summary>Indices into <see cref="Vertices"/>, three for a triangle.</summary>
    public int[] Triangles { get; } = [0, 1, 2, 0, 2, 3];

    /// <summary>A texture coordinate for each vertex.</summary>
    public Vector2[] Uv { get; }

    internal static bool IsValidScale(float pixelsPerUnit) => pixelsPerUnit > 0f && float.IsNormal(pixelsPerUnit);
}
