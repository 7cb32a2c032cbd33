namespace Engine;

/// <summary>How content is aligned inside its rectangle. Prefabs store the numeric values.</summary>
[ScriptType("Engine.UI.Alignment")]
public enum Alignment
{
    UpperLeft = 0, UpperCenter = 1, UpperRight = 2,
    MiddleLeft = 3, MiddleCenter = 4, MiddleRight = 5,
    LowerLeft = 6, LowerCenter = 7, LowerRight = 8,
}

/// <summary>Splits an alignment into its two axes.</summary>
public static class Alignments
{
    /// <summary>0 for the left, 1 for the right.</summary>
    public static float HorizontalFraction(this Alignment alignment) => (int)alignment % 3 * 0.5f;

    /// <summary>0 for the top, 1 for the bottom.</summary>
    public static float VerticalFraction(this Alignment alignment) => (int)alignment / 3 * 0.5f;
}
