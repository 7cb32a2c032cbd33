namespace Brennik;

/// <summary>Changes the looks of renderers within its reach, through its <see cref="RenderEffectManager"/>, while it is enabled.</summary>
public abstract class RenderEffect : Behaviour
{
    private LinkedListNode<RenderEffect>? node;

    /// <summary>Its reach never changes.</summary>
    public abstract bool IsStatic { get; }

    public abstract RenderEffectManager EffectManager { get; }

    /// <summary>Whether the renderer is within reach.</summary>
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
