namespace Brennik;

/// <summary>Fades a graphic to another colour while the toggle on its object is on.</summary>
public sealed class ToggleColor : ToggleFollower
{
    public Graphic? graphic;
    public Color toggledColor = Color.White;
    public float transitTime = 0.1f;

    /// <summary>Disables the graphic while it is fully transparent.</summary>
    public bool autoHide = true;

    private Color color;
    private Color colorFrom;
    private Color colorTo;
    private float leftTime = -1f;

    protected override void OnCreate()
    {
        if (graphic != null)
            color = graphic.Color;
        base.OnCreate();
    }

    protected override void Apply(bool isOn)
    {
        if (graphic == null)
            return;
        colorFrom = graphic.Color;
        colorTo = isOn ? toggledColor : color;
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
        leftTime -= Time.UnscaledDeltaTime;
        if (leftTime > 0f)
            graphic.Color = Color.Lerp(colorFrom, colorTo, 1f - leftTime / transitTime);
        else
            Finish(graphic, mayHide: true);
    }

    private void Finish(Graphic target, bool mayHide)
    {
        target.Color = colorTo;
        if (autoHide && mayHide && Maths.IsNear(colorTo.A, 0f))
            target.Enabled = false;
    }
}
