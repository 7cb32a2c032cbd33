namespace Brennik;

/// <summary>Fades a graphic to another colour while the toggle on its object is on.</summary>
public sealed class ToggleColor : ToggleFollower
{
    public Graphic? graphic;
    public Color toggledColor = Color.White;
    public float transitTime = 0.1f;

    /// <summary>Disables the graphic while it is fully transparent.</summary>
    public bool autoHide = true;

    private readonly Override<Graphic, Color> toggled = new(Graphic.ColorState);
    private bool isOn;
    private Color colorFrom;
    private float leftTime = -1f;

    protected override void Apply(bool isOn)
    {
        if (graphic == null)
            return;
        colorFrom = graphic.Color;
        this.isOn = isOn;
        leftTime = transitTime;
        if (autoHide && (isOn || transitTime > 0f))
            graphic.Enabled = true;
        if (transitTime <= 0f)
            Finish(graphic, mayHide: !isOn);
    }

    protected override void OnFrame()
    {
        if (leftTime <= 0f || graphic == null)
            return;
        leftTime -= Tweens.StepOf(Time.UiDeltaTime, transitTime);
        if (leftTime > 0f)
            toggled.Set(graphic, Color.Lerp(colorFrom, isOn ? toggledColor : Graphic.ColorState.OwnValue(graphic), 1f - leftTime / transitTime));
        else
            Finish(graphic, mayHide: true);
    }

    private void Finish(Graphic target, bool mayHide)
    {
        if (isOn)
            toggled.Set(target, toggledColor);
        else
            toggled.Clear();
        if (autoHide && mayHide && Maths.IsNear(target.Color.A, 0f))
            target.Enabled = false;
    }
}
