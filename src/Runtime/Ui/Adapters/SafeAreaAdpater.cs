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

    /// <summary>Whether a safe area smaller than the screen has been applied.</summary>
    [ScriptMember] public static bool hasSafeArea;

    /// <summary>Selects the newer of the device's two queries.</summary>
    [ScriptMember] public static bool isUseNewSafe;

    private static Vector2 referenceResolution;
    private static Rect referenceSafeArea;
    private static Rect deviceSafeArea;
    private static Vector2 deviceResolution;
    private static float nextQueryTime;
    private static Action? hasSafeAeraCallBack;

    private static bool IsKnown => referenceSafeArea is { Width: not 0f, Height: not 0f };

    /// <summary>Sets the callback for each time a safe area is applied; if one has been already, it is called at once.</summary>
    [ScriptMember]
    public static void SetSafeAreaChangeCallBack(Action? action)
    {
        hasSafeAeraCallBack = action;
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
        RectTransform.OffsetMin = referenceSafeArea.Min;
        RectTransform.OffsetMax = referenceSafeArea.Max - referenceResolution;
    }

    internal static void OnGameStop()
    {
        hasSafeArea = isUseNewSafe = false;
        referenceSafeArea = deviceSafeArea = default;
        referenceResolution = deviceResolution = Vector2.Zero;
        nextQueryTime = 0f;
        hasSafeAeraCallBack = null;
    }

    protected override void OnCreate()
    {
        RectTransform.EnsureStretched();
        FindReferenceResolution();
        AdjustLayout();
    }

    protected override void OnFrame()
    {
        if (Time.Now >= nextQueryTime)
            QueryDevice();
        // A panel that was authored to reach beyond its parent is left alone.
        if (RectTransform.OffsetMin.X < -OffsetTolerance || deviceResolution is not { X: > 0f, Y: > 0f }
            || deviceSafeArea.Size.Equals(new Vector2(Screen.Width, Screen.Height)))
        {
            return;
        }
        FindReferenceResolution();
        var scale = referenceResolution / deviceResolution;
        referenceSafeArea = new Rect(
            MathF.Floor(scale.X * deviceSafeArea.X), MathF.Floor(scale.Y * deviceSafeArea.Y),
            MathF.Floor(scale.X * deviceSafeArea.Width), MathF.Floor(scale.Y * deviceSafeArea.Height));
        if (!IsKnown || IsApplied())
            return;
        AdjustLayout();
        hasSafeArea = true;
        hasSafeAeraCallBack.Raise();
    }

    private static void QueryDevice()
    {
        nextQueryTime = Time.Now + QuerySeconds;
        int width, height;
        if (isUseNewSafe)
            DeviceTool.GetScreenSafeArea2(out deviceSafeArea, out width, out height);
        else
            DeviceTool.GetScreenSafeAreaFix(out deviceSafeArea, out width, out height);
        deviceResolution = new Vector2(width == 0 ? Screen.Width : width, height == 0 ? Screen.Height : height);
    }

    private void FindReferenceResolution()
    {
        if (referenceResolution.IsNear(Vector2.Zero) && GetComponentInParent<CanvasScaler>() is { } scaler)
            referenceResolution = scaler.ReferenceResolution;
    }

    private bool IsApplied() =>
        Vector2.Distance(RectTransform.OffsetMin, referenceSafeArea.Min) < OffsetTolerance
        && Vector2.Distance(RectTransform.OffsetMax, referenceSafeArea.Max - referenceResolution) < OffsetTolerance;
}
