namespace Brennik;

/// <summary>Changes the appearance of the renderers in its range, through its <see cref="RenderEffectManager"/>, while it is enabled.</summary>
public abstract class RenderEffect : Behaviour
{
    private LinkedListNode<RenderEffect>? node;

    /// <summary>True if its range never changes.</summary>
    public abstract bool IsStatic { get; }

    public abstract RenderEffectManager EffectManager { get; }

    /// <summary>Whether the renderer is in range.</summary>
    public abstract bool IsTakeEffect(BrennikRenderer renderer);

    protected override void OnEnable() => node ??= IsStatic ? EffectManager.AddStaticEffect(this) : EffectManager.AddDynamicEffect(this);

    protected override void OnDisable()
    {
        if (node is null)
            return;
        EffectManager.RemoveEffect(node);
        node = null;
    }
}
