namespace Brennik;

/// <summary>Blurs the texture of the graphic on its object, also while the component is disabled.</summary>
public sealed class UIBlur : Behaviour
{
    [Saved] private float blur;

    private UIMaterialEffect? materialEffect;

    /// <summary>The radius in texels. It is truncated to an integer from 0 to 255, which limits the number of materials.</summary>
    public float Blur
    {
        get => blur;
        set
        {
            if (EffectProperty.Set(ref blur, value))
                Refresh();
        }
    }

    protected override void OnCreate() => Refresh();

    private void Refresh()
    {
        var effect = UIMaterialEffect.Of(this, ref materialEffect);
        effect.Apply(effect.MaterialKey with { BlurDistance = unchecked((byte)Maths.ToInt(blur)) });
    }
}
