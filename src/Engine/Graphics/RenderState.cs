namespace Engine;

/// <summary>The fixed-function state of a draw, in the numeric codes that materials store.</summary>
internal record struct RenderState
{
    /// <summary>0 draws both sides, 1 culls front faces, 2 back faces.</summary>
    public byte Cull;

    /// <summary>0 zero, 1 one, 2 destination colour, 3 source colour, 4 one − destination colour, 5 source alpha, 6 one − source colour,
    /// 7 destination alpha, 8 one − destination alpha, 9 source alpha saturated, 10 one − source alpha.</summary>
    public byte SourceBlend;
    public byte DestinationBlend;
    public byte SourceAlphaBlend;
    public byte DestinationAlphaBlend;

    /// <summary>0 off, 1 never, 2 less, 3 equal, 4 less or equal, 5 greater, 6 not equal, 7 greater or equal, 8 always.</summary>
    public byte DepthTest;
    public byte DepthWrite;

    /// <summary>8 red, 4 green, 2 blue, 1 alpha.</summary>
    public byte ColorMask;

    public byte StencilReference;

    /// <summary>The same numbers as <see cref="DepthTest"/>.</summary>
    public byte StencilTest;

    /// <summary>0 keep, 1 zero, 2 replace, 3 increment, 4 decrement, 5 invert, 6 and 7 increment and decrement with wrapping.</summary>
    public byte StencilPass;
    public byte StencilRead;
    public byte StencilWrite;

    public float DepthSlope;
    public float DepthOffset;
}
