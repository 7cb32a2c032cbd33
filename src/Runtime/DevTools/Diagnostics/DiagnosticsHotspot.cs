using System.Numerics;

namespace Brennik;

/// <summary>The keys and screen areas that open the diagnostics bench.</summary>
[Saved]
public sealed class DiagnosticsHotspot
{
    private const float MaxTapGap = 0.5f; // seconds
    private const int TapsToTrigger = 3;

    [Saved] internal Key[] hotKeys = [];

    /// <summary>In units of the longer screen side, from the upper left.</summary>
    [Saved] internal Rect[] hotSpots = [];

    /// <summary>Drawn for the tips; null draws plain rectangles.</summary>
    [Saved] internal Texture? hotSpotTexture;

    private float hotSpotClickTime = float.NegativeInfinity;
    private int hotSpotClickCounter;

    /// <summary>Whether a hot key went down in this frame, or a hot spot was tapped for the third time in quick succession.</summary>
    public bool IsTrigger()
    {
        if (Array.Exists(hotKeys, Input.WentDown))
            return true;
        if (!WasTapped())
            return false;
        hotSpotClickCounter = Time.UnscaledNow - hotSpotClickTime < MaxTapGap ? hotSpotClickCounter + 1 : 0;
        if (hotSpotClickCounter >= TapsToTrigger - 1)
            return true;
        hotSpotClickTime = Time.UnscaledNow;
        return false;
    }

    /// <param name="color">The colour that the hot spots blink in.</param>
    /// <param name="blinkRate">Radians a second.</param>
    public void DrawTips(Color color, float blinkRate)
    {
        var previous = Gui.Color;
        Gui.Color = color with { A = MathF.Max(0f, MathF.Sin(Time.UnscaledNow * blinkRate) - 0.5f) * 0.6f };
        foreach (var spot in hotSpots)
            Gui.DrawTexture(ToScreen(spot), hotSpotTexture != null ? hotSpotTexture : Texture2D.White);
        Gui.Color = previous;
    }

    private static Rect ToScreen(Rect spot)
    {
        var side = Math.Max(Screen.Width, Screen.Height);
        return Rect.FromMinMax(spot.Min * side, spot.Max * side);
    }

    private bool WasTapped()
    {
        foreach (var touch in Input.Touches)
        {
            if (touch.Phase == TouchPhase.Ended && Contains(touch.Position))
                return true;
        }
        return Input.WentUp(PointerButton.Left) && Contains(Input.PointerPosition);
    }

    private bool Contains(Vector2 pointer) =>
        Array.Exists(hotSpots, spot => ToScreen(spot).Contains(new Vector2(pointer.X, Screen.Height - pointer.Y)));
}
