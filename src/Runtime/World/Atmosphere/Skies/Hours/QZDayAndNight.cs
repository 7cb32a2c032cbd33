using System.Numerics;
using SrpEngine;

/// <summary>Turns a sky object, dims the lightmaps and fades a sky box by an hour of the day.</summary>
[ScriptOpen]
public sealed class QZDayAndNight : Behaviour
{
    private static readonly int TransparencyId = Shader.Id("_Transparency");

    public GameObject? sky;
    public Vector3 skydegree;
    public float initialHour;
    public float hours;
    public float degreesPerHour = 30f;
    public AnimationCurve? lightMapAniCurve = SkyHours.Ramp();
    public QZPruSkyBox? skyBox;
    public AnimationCurve? skyAniCurve = SkyHours.Ramp();
    public Gradient? gradient = new();

    private readonly OverrideSet overrides = new();

    /// <summary>Brings an edited hour into the day.</summary>
    public void OnValidate() => hours = hours > 0f ? hours % SkyHours.Day : 0f;

    protected override void OnDisable() => overrides.Clear();

    protected override void OnStart() => hours = initialHour;

    // Late, or a sky that a script has just shown would flash in its material's colours for a frame.
    protected override void OnLateFrame()
    {
        skydegree.X = SkyHours.Turn(hours - initialHour, degreesPerHour);
        sky.OrNull()?.Transform.Rotation = Rotations.Euler(skydegree);
        overrides.SetGlobalFloat(SkyHours.LightMapIntensityId, MathF.Max(lightMapAniCurve.At(hours), 0f));
        if (skyBox == null || skyBox._newMaterial == null)
            return;
        skyBox._newMaterial.SetFloat(TransparencyId, MathF.Max(skyAniCurve.At(hours), 0f));
        skyBox._newMaterial.SetColor(SkyHours.ColorId, gradient.At(hours / SkyHours.Day));
    }
}
