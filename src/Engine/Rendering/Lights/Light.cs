namespace Engine;

/// <summary>Lights the scene: along its third axis as the sun does, or around its place.</summary>
[ScriptType("Engine.Light")]
public sealed class Light : Behaviour
{
    [ScriptMember] public LightType Type = LightType.Point;

    [ScriptMember] public Color Color = Color.White;

    [ScriptMember] public float Intensity = 1f;

    /// <summary>How far a point or spot light reaches, in metres.</summary>
    [ScriptMember] public float Range = 10f;

    /// <summary>The whole angle of a spot light's cone, in degrees.</summary>
    [ScriptMember] public float SpotAngle = 30f;

    public LightShadows Shadows = LightShadows.None;

    /// <summary>From 0, no shadow, to 1, dark.</summary>
    [ScriptMember] public float ShadowStrength = 1f;

    public float ShadowNearPlane = 0.2f;

    /// <summary>Casters of shadows are chosen by these bits.</summary>
    public uint RenderingLayerMask = 4;

    /// <summary>Part of its light is baked into the scene's lightmaps, and moving objects darken those.</summary>
    public bool IsBakedSubtractive;

    /// <summary>Colour times intensity, as light.</summary>
    public Color FinalColor => Color.ToLinear() * Intensity;

    protected override void OnEnable() => LightTable.Join(this);

    protected override void OnDisable() => LightTable.Leave(this);
}
