namespace QZPostProcessing;

/// <summary>A curve parameter, blended sample by sample.</summary>
[Saved]
public sealed class QZSplineParameter : QZParameterOverride<QZSpline?>
{
    // Blends go into a spline of the parameter's own, since the default that it starts from is shared by all layers.
    private QZSpline? blended;

    public override void Interp(QZSpline? from, QZSpline? to, float t)
    {
        if (from is null || to is null)
        {
            base.Interp(from, to, t);
            return;
        }
        value = blended ??= new QZSpline();
        blended.Blend(from, to, t);
    }

    internal override void OnEnable() => value?.Cache(int.MinValue);

    internal override void SetValue(QZParameterOverride parameter)
    {
        base.SetValue(parameter);
        value?.Cache(QZSpline.CurrentFrame);
    }
}
