namespace Engine;

/// <summary>The render state that a pass asks for; see <see cref="RenderState"/> for the numbers.</summary>
internal sealed class PassState
{
    private const byte Zero = 0, One = 1, TargetColor = 2, SourceAlpha = 5, TargetAlpha = 7, OneMinusTargetAlpha = 8, OneMinusSourceAlpha = 10;
    private const int Less = 2, LessEqual = 4;

    public StateValue Cull = 2;
    public StateValue SourceBlend = 1;
    public StateValue DestinationBlend = 0;

    /// <summary>
    /// The factors for alpha, both −1 if the pass names none. A source factor of −1 accumulates coverage, so that the target can be
    /// composited as premultiplied colour.
    /// </summary>
    public StateValue SourceAlphaBlend = -1;
    public StateValue DestinationAlphaBlend = -1;
    public StateValue DepthTest = 4;
    public StateValue DepthWrite = 1;
    public StateValue ColorMask = 15;
    public StateValue StencilReference = 0;
    public StateValue StencilTest = 8;
    public StateValue StencilPass = 0;
    public StateValue StencilRead = 255;
    public StateValue StencilWrite = 255;
    public float DepthSlope;
    public float DepthOffset;

    /// <summary>Whether the pass belongs to something that whatever stands in front of it hides, unlike overlays and silhouettes.</summary>
    public bool IsHiddenByDepth(List<ShaderProperty> properties)
    {
        var id = DepthTest.PropertyId;
        var test = id < 0 ? DepthTest.Constant : (int)(properties.Find(property => property.Id == id)?.Default.AsNumber ?? LessEqual);
        return test is Less or LessEqual;
    }

    /// <summary>Blending that leaves alpha alone would only add the colour to what a smaller target is laid over.</summary>
    public void CoverWhatIsBehind()
    {
        if (SourceAlphaBlend == Zero && DestinationAlphaBlend == One)
            SourceAlphaBlend = -1;
    }

    /// <summary>Whether any state is taken from this property.</summary>
    public bool Reads(int id)
    {
        ReadOnlySpan<StateValue> all =
        [
            Cull, SourceBlend, DestinationBlend, SourceAlphaBlend, DestinationAlphaBlend, DepthTest, DepthWrite, ColorMask,
            StencilReference, StencilTest, StencilPass, StencilRead, StencilWrite,
        ];
        return all.Contains(new StateValue(0, id));
    }

    /// <summary>The state for one draw, with the properties that the pass names looked up.</summary>
    public RenderState Resolve(Shader shader, MaterialState material, PropertySheet? block)
    {
        var state = new RenderState
        {
            Cull = Number(Cull),
            SourceBlend = Number(SourceBlend),
            DestinationBlend = Number(DestinationBlend),
            DepthTest = Number(DepthTest),
            DepthWrite = Number(DepthWrite),
            ColorMask = Number(ColorMask),
            StencilReference = Number(StencilReference),
            StencilTest = Number(StencilTest),
            StencilPass = Number(StencilPass),
            StencilRead = Number(StencilRead),
            StencilWrite = Number(StencilWrite),
            DepthSlope = DepthSlope,
            DepthOffset = DepthOffset,
        };
        (state.SourceAlphaBlend, state.DestinationAlphaBlend) =
            SourceAlphaBlend.Constant >= 0 ? (Number(SourceAlphaBlend), Number(DestinationAlphaBlend))
            : DestinationAlphaBlend.Constant < 0 && IsBrush(state) ? (state.SourceBlend, state.DestinationBlend)
            : CoverageFactors(state);
        return state;

        byte Number(StateValue value) => value.PropertyId < 0
            ? (byte)value.Constant
            : (byte)ShaderValues.Find(value.PropertyId, shader, material, block).AsNumber;
    }

    /// <summary>
    /// Whether alpha is to be blended like the colours. In a texture, that is how games wipe the fog off a map, or cut a round one out of a square:
    /// with no colour of their own, or by the alpha that is there. What adds or multiplies may be a glow or a shadow in a portrait, but fills or
    /// empties a mask if no camera clears the image.
    /// </summary>
    private static bool IsBrush(in RenderState state)
    {
        var target = Targets.CameraTarget;
        return !Display.IsScreen(target) && (state.SourceBlend, state.DestinationBlend) switch
        {
            (Zero, Zero or SourceAlpha or OneMinusSourceAlpha) or (TargetAlpha or OneMinusTargetAlpha, _) or (_, TargetAlpha or OneMinusTargetAlpha) => true,
            (_, OneMinusSourceAlpha) => false,
            _ => target.FirstDraw.KeepsImage,
        };
    }

    /// <summary>Colour that is added to what is behind, or only tints it, covers nothing.</summary>
    private static (byte Source, byte Destination) CoverageFactors(in RenderState state) => (state.SourceBlend, state.DestinationBlend) switch
    {
        (TargetColor, _) => (Zero, One),
        (_, Zero) => (One, Zero),
        (_, OneMinusSourceAlpha) => (One, OneMinusSourceAlpha),
        _ => (Zero, One),
    };
}
