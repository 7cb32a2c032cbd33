namespace SrpEngine;

/// <summary>Switches the depth of field of a camera's volume and sets its Gaussian band.</summary>
public sealed class PostEffectDepthOfField(Camera? owner) : IPostEffect(owner)
{
    public DepthOfField? DepthOfField => PostProcessing.GetProfileComponent<DepthOfField>(camera);

    public void Actice(bool active, float start, float end, float radius)
    {
        if (DepthOfField is not { } settings)
            return;
        settings.Active = active;
        settings.gaussianStart.Override(start);
        settings.gaussianEnd.Override(end);
        settings.gaussianMaxRadius.Override(radius);
    }
}
