using System.Numerics;

namespace Brennik;

/// <summary>The corner that each of a quad's six vertices in a triangle stream lies on, from (0, 0) at the lower left.</summary>
internal static class QuadCorners
{
    public static readonly Vector2[] OfText = [new(0f, 1f), new(1f, 1f), new(1f, 0f), new(1f, 0f), new(0f, 0f), new(0f, 1f)];

    public static readonly Vector2[] OfImage = [new(0f, 0f), new(0f, 1f), new(1f, 1f), new(1f, 1f), new(1f, 0f), new(0f, 0f)];
}
