using System.Numerics;

namespace Engine;

[ScriptType("Engine.UI.ScaleMode")]
public enum ScaleMode { ConstantPixelSize = 0, ScaleWithScreenSize = 1 }

/// <summary>Decides how large a unit of a root canvas is on the screen.</summary>
[ScriptType("Engine.UI.CanvasScaler")]
[Requires(typeof(Canvas))]
public sealed class CanvasScaler : UiBehaviour
{
    [Saved("scaleMode"), ScriptMember]
    public ScaleMode ScaleMode { get; set => Set(ref field, value); }

    /// <summary>Screen pixels in one unit where the size doesn't follow the screen.</summary>
    [Saved("scaleFactor"), ScriptMember]
    public float ScaleFactor { get; set => Set(ref field, value); } = 1f;

    /// <summary>The screen size for which the layout was made.</summary>
    [Saved("referenceResolution"), ScriptMember]
    public Vector2 ReferenceResolution { get; set => Set(ref field, value); } = new(800f, 600f);

    /// <summary>0 keeps the layout's width, 1 its height, values between weigh both.</summary>
    [Saved("match"), ScriptMember]
    public float Match { get; set => Set(ref field, value); }

    /// <summary>Keeps the canvas at least as large as the reference resolution on both axes; overrides <see cref="Match"/>.</summary>
    [Saved("expand"), ScriptMember]
    public bool Expand { get; set => Set(ref field, value); }

    /// <summary>Font pixels in one unit of a canvas in the world.</summary>
    [Saved("dynamicPixelsPerUnit"), ScriptMember]
    public float DynamicPixelsPerUnit { get; set => Set(ref field, value); } = 1f;

    internal float ScaleFor(CanvasMode mode, Vector2 screen)
    {
        if (mode == CanvasMode.World)
            return DynamicPixelsPerUnit;
        if (ScaleMode == ScaleMode.ConstantPixelSize)
            return ScaleFactor;
        var ratio = screen / Vector2.Max(ReferenceResolution, Vector2.One);
        if (Expand)
            return MathF.Min(ratio.X, ratio.Y);
        return Match switch
        {
            <= 0f => ratio.X,
            >= 1f => ratio.Y,
            // Halfway between half and double is 1, so the mean is taken of the logarithms.
            _ => MathF.Pow(2f, float.Lerp(MathF.Log2(ratio.X), MathF.Log2(ratio.Y), Match)),
        };
    }

    protected override void OnEnable() => Apply();

    private void Apply() => GetComponent<Canvas>().OrNull()?.FitToScreen();

    private void Set<T>(ref T field, T value)
    {
        if (Change(ref field, value) && IsRunning)
            Apply();
    }
}
