using System.Numerics;

namespace Brennik;

/// <summary>Fog that thickens downwards, for the camera on its object. An <see cref="AreaAtmosphere"/> blends it to other values.</summary>
public sealed partial class VerticalFog : Behaviour
{
    private const string Keyword = "ENABLE_VERTICAL_FOG";

    private static readonly int VerticalFogColorKey = Shader.Id("_VerticalFogColor");
    private static readonly int VerticalFogParamKey = Shader.Id("_VerticalFogParam");

    private readonly Override<string, bool> keyword = new(Shader.KeywordState);
    private readonly OverrideSet values = new();

    /// <summary>The areas that have been entered, the latest last.</summary>
    private readonly LinkedList<AreaAtmosphere> atmosphereStack = [];

    /// <summary>The values to return to when the last area is left; null while the fog is at them.</summary>
    private Values? kept;

    private Values from;
    private Values to;

    /// <summary>Negative outside a transition.</summary>
    private float transmitLeftTime = -1f;

    private float transmitTotalTime = -1f;

    public VerticalFog() => Color = new Color(0.35f, 0.35f, 0.65f);

    [Saved("color"), Overridable]
    public partial Color Color { get; set; }

    [Saved("density")] public float Density { get; set; } = 0.5f;

    [Saved("top")] public float StartHeight { get; set; }

    [Saved("bottom")] public float EndHeight { get; set; } = -5f;

    private Values Current => new(ColorState.OwnValue(this), new Vector3(Density, StartHeight, EndHeight));

    public LinkedListNode<AreaAtmosphere> AddAreaAtmosphere(AreaAtmosphere area)
    {
        var node = atmosphereStack.AddLast(area);
        UpdateAtmosphere();
        return node;
    }

    public void RemoveAreaAtmosphere(LinkedListNode<AreaAtmosphere> node)
    {
        if (node.List != atmosphereStack)
            return;
        atmosphereStack.Remove(node);
        UpdateAtmosphere();
    }

    /// <summary>Starts a transition to the latest area, or back to the values from before the first.</summary>
    public void UpdateAtmosphere()
    {
        from = Current;
        to = kept ??= from;
        if (atmosphereStack.Last?.Value is { } area)
        {
            to = new Values(area.VFogColor, new Vector3(area.VFogDensity, area.VFogStartHeight, area.VFogEndHeight));
            transmitTotalTime = area.TransmitTime;
        }
        transmitLeftTime = MathF.Max(transmitTotalTime, 0f);
    }

    /// <summary>Switches the fog on for the camera that is about to render.</summary>
    public void UpdateShaderSetting()
    {
        // Fog without density can't be seen, but its keyword would cost every pixel.
        if (!Enabled || Density <= 0f)
            return;
        keyword.Set(Keyword, true);
        values.SetGlobalColor(VerticalFogColorKey, Color);
        values.SetGlobalVector(VerticalFogParamKey, new Vector4(Density, StartHeight, EndHeight, 0f));
    }

    internal void SwitchOff()
    {
        keyword.Clear();
        values.Clear();
    }

    protected override void OnBeforeCull() => UpdateShaderSetting();

    protected override void OnAfterRender() => SwitchOff();

    protected override void OnDisable() => SwitchOff();

    protected override void OnFrame()
    {
        if (transmitLeftTime < 0f)
            return;
        transmitLeftTime -= Time.DeltaTime;
        var fraction = transmitLeftTime > 0f ? 1f - transmitLeftTime / transmitTotalTime : 1f;
        var shape = Vector3.Lerp(from.Shape, to.Shape, fraction);
        Color = Color.Lerp(from.Color, to.Color, fraction);
        (Density, StartHeight, EndHeight) = (shape.X, shape.Y, shape.Z);
        if (transmitLeftTime < 0f && atmosphereStack.Count == 0)
            kept = null;
    }

    /// <summary>The shape is density, start height and end height.</summary>
    private readonly record struct Values(Color Color, Vector3 Shape);
}
