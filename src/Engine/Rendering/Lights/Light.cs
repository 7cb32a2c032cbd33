namespace Engine;

/// <summary>A directional, point or spot light; directional and spot lights shine along their z axis.</summary>
[ScriptType("Engine.Light")]
public sealed partial class Light : Behaviour
{
    public Light() => (Color, Intensity, ShadowStrength) = (Color.White, 1f, 1f);

    [ScriptMember] public LightType Type = LightType.Point;

    [Saved, ScriptMember, Overridable] public partial Color Color { get; set; }

    [Saved, ScriptMember, Overridable] public partial float Intensity { get; set; }

    /// <summary>How far a point or spot light reaches, in metres.</summary>
    [ScriptMember] public float Range = 10f;

    /// <summary>The full angle of a spot light's cone, in degrees.</summary>
    [ScriptMember] public float SpotAngle = 30f;

    [ScriptMember] public LightShadows Shadows = LightShadows.None;

    /// <summary>From 0, no shadow, to 1, dark.</summary>
    [Saved, ScriptMember, Overridable] public partial float ShadowStrength { get; set; }

    public float ShadowNearPlane = 0.2f;

    /// <summary>Only renderers on these rendering layers cast shadows for this light.</summary>
    public uint RenderingLayerMask = 4;

    public LightBakeMode BakeMode = LightBakeMode.Realtime;

    /// <summary>True if lightmaps already hold its direct light.</summary>
    public bool IsBaked => BakeMode != LightBakeMode.Realtime;

    /// <summary>Colour times intensity, in linear space.</summary>
    public Color FinalColor => Color.ToLinear() * Intensity;

    /// <summary>Its place in the <see cref="LightTable"/>.</summary>
    internal LinkedListNode<Light> TableNode => field ??= new LinkedListNode<Light>(this);

    protected override void OnEnable() => LightTable.Add(this);

    protected override void OnDisable() => LightTable.Remove(this);
}
