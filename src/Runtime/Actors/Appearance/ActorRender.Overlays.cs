// The timed overlays: dissolve, fade and blink.
public sealed partial class ActorRender
{
    /// <summary>At most one of each type, in creation order; null until the first is needed.</summary>
    private List<IActorRenderEffect>? rendEffects;

    /// <summary>What post effects and overlays write to; null until the first is needed.</summary>
    private MaterialEffects? materialEffects;

    private IEnumerable<Renderer?> Renderers => renderList.Select(static item => item.renderer);

    private MaterialEffects MaterialEffects
    {
        get
        {
            if (materialEffects is null)
            {
                materialEffects = new MaterialEffects();
                materialEffects.SetRenderers(Renderers);
            }
            return materialEffects;
        }
    }

    /// <summary>Eats the model away, the dark parts of the texture first. It stays gone until the overlay is stopped.</summary>
    [ScriptMember]
    public void PlayDissolveEffect(Texture? texture, bool isGray = false)
    {
        var dissolve = (ActorRenderDissolveEffect)GetRenderEffect(ActoRenderEffectType.DissolveEffect)!;
        dissolve.SetTexture(texture);
        dissolve.PlayEffect(isGray);
    }

    /// <summary>Fades the model in or out. Afterwards it is opaque again, so a fade-out's callback should hide it.</summary>
    [ScriptMember]
    public void PlayFadeEffect(bool isFadeIn, float time, Action? callback) =>
        ((ActorRenderFadeEffect)GetRenderEffect(ActoRenderEffectType.FadeEffect)!).PlayEffect(isFadeIn, time, callback);

    [ScriptMember]
    public void PlayBlinkEffect(Color color) => ((ActorRenderBlinkEffect)GetRenderEffect(ActoRenderEffectType.BlinkEffect)!).PlayEffect(color);

    [ScriptMember]
    public void StopBlinkEffect() => GetRenderEffect(ActoRenderEffectType.BlinkEffect)!.StopEffect();

    [ScriptMember]
    public void StopAllRenderEffects() => rendEffects?.ForEach(static effect => effect.StopEffect());

    /// <summary>The overlay of a type, created on first use; null for an unknown type.</summary>
    public IActorRenderEffect? GetRenderEffect(ActoRenderEffectType type)
    {
        rendEffects ??= [];
        foreach (var existing in rendEffects)
        {
            if (existing.GetEffectType() == type)
                return existing;
        }

        IActorRenderEffect? effect = type switch
        {
            ActoRenderEffectType.DissolveEffect => new ActorRenderDissolveEffect(MaterialEffects),
            ActoRenderEffectType.FadeEffect => new ActorRenderFadeEffect(MaterialEffects),
            ActoRenderEffectType.BlinkEffect => new ActorRenderBlinkEffect(MaterialEffects),
            _ => null,
        };
        if (effect is not null)
            rendEffects.Add(effect);
        return effect;
    }

    private void UpdateAllRenderEffects()
    {
        // A fade's callback may start another overlay, which grows the list.
        for (var i = 0; i < rendEffects?.Count; i++)
            rendEffects[i].UpdateEffect();
    }
}
