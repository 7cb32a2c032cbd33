namespace SrpEngine;

/// <summary>Switches the bloom of a camera's volume.</summary>
public sealed class PostEffectBloom(Camera? owner) : IPostEffect(owner)
{
    public Bloom? Bloom => PostProcessing.GetProfileComponent<Bloom>(camera);

    public void Actice(bool active) => Bloom?.Active = active;
}
