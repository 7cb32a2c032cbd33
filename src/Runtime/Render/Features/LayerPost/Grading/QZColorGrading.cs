using System.Numerics;

namespace QZPostProcessing;

/// <summary>Settings of colour grading, which are baked into a lookup table.</summary>
[ScriptType("QZPostProcessing.QZColorGrading", HasNew = true)]
[QZPostProcess(typeof(QZColorGradingRenderer), "QZ/Color Grading")]
public sealed class QZColorGrading : QZPostProcessEffectSettings
{
    // Stored profiles and scripts carry these, but they don't change the image: grading always works in low dynamic range.
    [ScriptMember] public QZGradingModeParameter gradingMode = new() { value = GradingMode.HighDefinitionRange };
    [ScriptMember] public QZTextureParameter externalLut = new();
    [ScriptMember] public QZTonemapperParameter tonemapper = new();
    [ScriptMember] public QZFloatParameter toneCurveToeStrength = new();
    [ScriptMember] public QZFloatParameter toneCurveToeLength = new() { value = 0.5f };
    [ScriptMember] public QZFloatParameter toneCurveShoulderStrength = new();
    [ScriptMember] public QZFloatParameter toneCurveShoulderLength = new() { value = 0.5f };
    [ScriptMember] public QZFloatParameter toneCurveShoulderAngle = new();
    [ScriptMember] public QZFloatParameter toneCurveGamma = new() { value = 1f };
    [ScriptMember] public QZFloatParameter postExposure = new();

    // The numbers run from −100 to 100, the hue shift from −180 to 180 degrees.
    [ScriptMember] public QZFloatParameter temperature = new();
    [ScriptMember] public QZFloatParameter tint = new();
    [ScriptMember] public QZColorParameter colorFilter = new() { value = Color.White };
    [ScriptMember] public QZFloatParameter hueShift = new();
    [ScriptMember] public QZFloatParameter saturation = new();
    [ScriptMember] public QZFloatParameter contrast = new();

    // The channel mixer, in percent.
    [ScriptMember] public QZFloatParameter mixerRedOutRedIn = new() { value = 100f };
    [ScriptMember] public QZFloatParameter mixerRedOutGreenIn = new();
    [ScriptMember] public QZFloatParameter mixerRedOutBlueIn = new();
    [ScriptMember] public QZFloatParameter mixerGreenOutRedIn = new();
    [ScriptMember] public QZFloatParameter mixerGreenOutGreenIn = new() { value = 100f };
    [ScriptMember] public QZFloatParameter mixerGreenOutBlueIn = new();
    [ScriptMember] public QZFloatParameter mixerBlueOutRedIn = new();
    [ScriptMember] public QZFloatParameter mixerBlueOutGreenIn = new();
    [ScriptMember] public QZFloatParameter mixerBlueOutBlueIn = new() { value = 100f };

    // Colour wheels for shadows, midtones and highlights: a colour, and an offset in w.
    [ScriptMember] public QZVector4Parameter lift = NeutralWheel();
    [ScriptMember] public QZVector4Parameter gamma = NeutralWheel();
    [ScriptMember] public QZVector4Parameter gain = NeutralWheel();

    [ScriptMember] public QZFloatParameter brightness = new();

    /// <summary>An sRGB strip whose width is its height squared, applied before everything else.</summary>
    [ScriptMember] public QZTextureParameter ldrLut = new() { defaultState = TextureParameterDefault.Lut2D };
    [ScriptMember] public QZFloatParameter ldrLutContribution = new() { value = 1f };

    // These change nothing where they are 0.5.
    [ScriptMember] public QZSplineParameter hueVsHueCurve = FlatCurve(loop: true);
    [ScriptMember] public QZSplineParameter hueVsSatCurve = FlatCurve(loop: true);
    [ScriptMember] public QZSplineParameter satVsSatCurve = FlatCurve(loop: false);
    [ScriptMember] public QZSplineParameter lumVsSatCurve = FlatCurve(loop: false);

    [ScriptMember] public QZSplineParameter masterCurve = IdentityCurve();
    [ScriptMember] public QZSplineParameter redCurve = IdentityCurve();
    [ScriptMember] public QZSplineParameter greenCurve = IdentityCurve();
    [ScriptMember] public QZSplineParameter blueCurve = IdentityCurve();

    private static QZVector4Parameter NeutralWheel() => new() { value = new Vector4(1f, 1f, 1f, 0f) };

    private static QZSplineParameter FlatCurve(bool loop) => new() { value = new QZSpline(new AnimationCurve(), 0.5f, loop, Vector2.UnitY) };

    private static QZSplineParameter IdentityCurve() => new() { value = new QZSpline(AnimationCurve.Linear(0f, 0f, 1f, 1f), 0f, false, Vector2.UnitY) };
}
