namespace Brennik;

/// <summary>Greys out the graphic on its object.</summary>
[ScriptType]
public sealed class UIGrayscale : Behaviour
{
    public const int FullGray = 255;

    [Saved] private int grayscale;

    private UIMaterialEffect? materialEffect;

    /// <summary>From 0 for full colour to 255 for fully grey; only the low eight bits count.</summary>
    [ScriptMember]
    public int GrayScale
    {
        get => grayscale;
        set
        {
            if (EffectProperty.Set(ref grayscale, value))
                Refresh();
        }
    }

    protected override void OnCreate() => Refresh();

    protected override void OnDestroy()
    {
        if (materialEffect != null)
            materialEffect.Apply(materialEffect.MaterialKey with { GrayScale = 0 });
    }

    private void Refresh()
    {
        var effect = UIMaterialEffect.Of(this, ref materialEffect);
        effect.Apply(effect.MaterialKey with { GrayScale = unchecked((byte)grayscale) });
    }
}
