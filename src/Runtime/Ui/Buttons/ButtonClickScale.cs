using System.Numerics;
using Brennik;

/// <summary>Shrinks its object while it is pressed, in place of the button's own transition.</summary>
public sealed class ButtonClickScale : Behaviour, IPointerDownHandler, IPointerUpHandler
{
    private const float Duration = 0.05f; // seconds

    public float ClickUpScale = 1f;
    public float ClickDownScale = 0.9f;

    private Tween? tween;

    public void OnPointerDown(PointerEventData data)
    {
        var selectable = GetComponent<Selectable>();
        if (selectable != null && selectable.IsInteractable)
            ScaleTo(ClickDownScale);
    }

    public void OnPointerUp(PointerEventData data) => ScaleTo(ClickUpScale);

    protected override void OnCreate()
    {
        GetComponent<Button>().OrNull()?.Transition = Transition.None;

        var graphic = GetComponent<Graphic>();
        if (graphic != null)
            graphic.RaycastTarget = true;
        else if (this.HasComponent<PolygonCollider2D>())
            this.GetOrAddComponent<UIBlockPolygon>();
        else
            this.GetOrAddComponent<UIBlock>();
    }

    protected override void OnDisable()
    {
        tween?.Stop();
        SetScale(ClickUpScale);
    }

    private void ScaleTo(float scale)
    {
        tween?.Stop();
        tween = Tweens.Run(SetScale, Transform.LocalScale.X, scale, Duration, this).SetRealTime();
    }

    private void SetScale(float scale) => Transform.LocalScale = new Vector3(scale);
}
