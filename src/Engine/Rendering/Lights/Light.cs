namespace Engine;

/// <summary>A directional, point or spot light; directional and spot lights shine along their z axis.</summary>
[ScriptType("Engine.Light")]
public sealed class Light : Behaviour
{
    public static readonly Overridable<Light, Color> ColorState = new(static light => light.color, static (light, value) => light.color = value);

    public static readonly Overridable<Light, float> IntensityState = new(static light => light.intensity, static (light, value) => light.intensity = value);

    public static readonly Overridable<Light, float> ShadowStrengthState =
        new(static light => light.shadowStrength, static (light, value) => light.shadowStrength = value);

    private Color color = Color.White;
    private float intensity = 1f;
    private float shadowStrength = 1f;

    [ScriptMember] public LightType Type = LightType.Point;

    [Saved, ScriptMember] public Color Color { get => color; set => ColorState.Write(this, value); }

    [Saved, ScriptMember] public float Intensity { get => intensity; set => IntensityState.Write(this, value); }

    /// <summary>How far a point or spot light reaches, in metres.</summary>
    [ScriptMember] public float Range = 10f;

    /// <summary>The full angle of a spot light's cone, in degrees.</summary>
    [ScriptMember] public float SpotAngle = 30f;

    [ScriptMember] public LightShadows Shadows = LightShadows.None;

    /// <summary>From 0, no shadow, to 1, dark.</summary>
    [Saved, ScriptMember] public float ShadowStrength { get => shadowStrength; set => ShadowStrengthState.Write(this, value); }

    public float ShadowNearPlane = 0.2f;

    /// <summary>Only renderers on these rendering layers cast shadows for this light.</summary>
    public uint RenderingLayerMask = 4;

    public LightBakeMode BakeMode = LightBakeMode.Realtime;

    /// <summary>True if lightmaps already hold its direct light.</summary>
    public bool IsBaked => BakeMode != LightBakeMode.Realtime;

    /// <summary>Colour times intensity, in linear space.</summary>
    public Color FinalColor => Color.ToLinear() * Intensity;

    protected override void OnEnable() => LightTable.Add(this);

    protected override void OnDisable() => LightTable.Remove(this);
}
