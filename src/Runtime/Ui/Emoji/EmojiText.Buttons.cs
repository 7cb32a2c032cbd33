using System.Numerics;

namespace EmojiTextSpace;

// Clickable spans. The text takes presses itself, so that a button around it isn't pressed too.
public sealed partial class EmojiText : IPointerClickHandler, IPointerDownHandler, IPointerUpHandler
{
    private readonly EmojiTextButtonBuilder buttons = new();
    private readonly Dictionary<int, Action<float, float>?> clickListeners = [];

    /// <summary>Scales the hit rectangles of buttons about their centres.</summary>
    [Saved("_buttonScale"), ScriptMember]
    public Vector2 ButtonScale { get; set; } = Vector2.One;

    /// <summary>Sets the listener of a button number; it gets the screen position of the press.</summary>
    [ScriptMember] public void AddClickListener(Action<float, float>? action, int index) => clickListeners[index] = action;

    [ScriptMember] public void RemoveClickListener(int index) => clickListeners.Remove(index);

    /// <summary>The pointer passes through everything but buttons.</summary>
    public override bool Raycast(Vector2 screenPoint, Camera? eventCamera) => base.Raycast(screenPoint, eventCamera) && IsClickButton(screenPoint, out _);

    public void OnPointerClick(PointerEventData data)
    {
        if (IsClickButton(data.PressPosition, out var number))
            clickListeners.GetValueOrDefault(number).Raise(data.PressPosition.X, data.PressPosition.Y);
    }

    void IPointerDownHandler.OnPointerDown(PointerEventData data)
    {
    }

    void IPointerUpHandler.OnPointerUp(PointerEventData data)
    {
    }

    private bool IsClickButton(Vector2 screenPoint, out int number)
    {
        number = -1;
        var camera = Canvas.OrNull()?.ScreenCamera;
        return camera != null && RectTransform.TryScreenToLocal(screenPoint, camera, out var local)
            && buttons.TryHit(local * drawnPixelsPerUnit, ButtonScale, out number);
    }
}
