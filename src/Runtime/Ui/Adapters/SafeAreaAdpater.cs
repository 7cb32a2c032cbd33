using System.Numerics;
using Brennik;
using Game;

/// <summary>Shrinks a full-screen panel to the part of the screen that notches and rounded corners leave free.</summary>
[ScriptType]
public sealed class SafeAreaAdpater : UiBehaviour
{
    private const float QuerySeconds = 1f;

    /// <summary>Offsets are derived from position and size, so they don't read back exactly.</summary>
    private const float OffsetTolerance = 0.01f;

    private static readonly PerGame<Measured> measured = new(static () => new Measured());

    /// <summary>Whether a safe area smaller than the screen has been applied.</summary>
    [ScriptMember, OutlivesRestart] public static bool hasSafeArea { get; set; }

    /// <summary>Selects the newer of the device's two queries.</summary>
    [ScriptMember, OutlivesRestart] public static bool isUseNewSafe { get; set; }

    private static bool IsKnown => measured.Value.referenceSafeArea is { Width: not 0f, Height: not 0f };

    /// <summary>Sets the callback for each time a safe area is applied; if one has been already, it is called at once.</summary>
    [ScriptMember]
    public static void SetSafeAreaChangeCallBack(Action? action)
    {
        measured.Value.hasSafeAeraCallBack = action;
        if (hasSafeArea)
            action.Raise();
    }

    [ScriptMember] public static SafeAreaAdpater Bind(GameObject go) => go.GetOrAddComponent<SafeAreaAdpater>();

    [ScriptMember] public static bool IsHasSafeArea() => hasSafeArea;

    /// <summary>Applies the safe area, if one is known.</summary>
    [ScriptMember]
    public void AdjustLayout()
    {
        if (!IsKnown)
            return;
        RectTransform.OffsetMin = measured.Value.referenceSafeArea.Min;
        RectTransform.OffsetMax = measured.Value.referenceSafeArea.Max - measured.Value.referenceResolution;
    }

    protected override void OnCreate()
    {
        RectTransform.EnsureStretched();
        FindReferenceResolution();
        AdjustLayout();
    }

    protected override void OnFrame()
    {
        if (Time.Now >= measured.Value.nextQueryTime)
            QueryDevice();
        // A panel that was authored to reach beyond its parent is left alone.
        if (RectTransform.OffsetMin.X < -OffsetTolerance || measured.Value.deviceResolution is not { X: > 0f, Y: > 0f }
            || measured.Value.deviceSafeArea.Size.Equals(new Vector2(Screen.Width, Screen.Height)))
        {
            return;
        }
        FindReferenceResolution();
        var scale = measured.Value.referenceResolution / measured.Value.deviceResolution;
        measured.Value.referenceSafeArea = new Rect(
            MathF.Floor(scale.X * measured.Value.deviceSafeArea.X), MathF.Floor(scale.Y * measured.Value.deviceSafeArea.Y),
            MathF.Floor(scale.X * measured.Value.deviceSafeArea.Width), MathF.Floor(scale.Y * measured.Value.deviceSafeArea.Height));
        if (!IsKnown || IsApplied())
            return;
        AdjustLayout();
        hasSafeArea = true;
        measured.Value.hasSafeAeraCallBack.Raise();
    }

    private static void QueryDevice()
    {
        measured.Value.nextQueryTime = Time.Now + QuerySeconds;
        int width, height;
        if (isUseNewSafe)
            DeviceTool.GetScreenSafeArea2(out measured.Value.deviceSafeArea, out width, out height);
        else
            DeviceTool.GetScreenSafeAreaFix(out measured.Value.deviceSafeArea, out width, out height);
        measured.Value.deviceResolution = new Vector2(width == 0 ? Screen.Width : width, height == 0 ? Screen.Height : height);
    }

    private void FindReferenceResolution()
    {
        if (measured.Value.referenceResolution.IsNear(Vector2.Zero) && GetComponentInParent<CanvasScaler>() is { } scaler)
            measured.Value.referenceResolution = scaler.ReferenceResolution;
    }

    private bool IsApplied() =>
        Vector2.Distance(RectTransform.OffsetMin, measured.Value.referenceSafeArea.Min) < OffsetTolerance
        && Vector2.Distance(RectTransform.OffsetMax, measured.Value.referenceSafeArea.Max - measured.Value.referenceResolution) < OffsetTolerance;

    /// <summary>What is known of the device, for all panels.</summary>
    private sealed class Measured
    {
        public Vector2 referenceResolution;
        public Rect referenceSafeArea;
        public Rect deviceSafeArea;
        public Vector2 deviceResolution;
        public float nextQueryTime;
        public Action? hasSafeAeraCallBack;
    }
}
