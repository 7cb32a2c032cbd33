namespace Brennik;

/// <summary>Gives the renderer on its object an instance of a material with a texture of its own.</summary>
public sealed class BatchRenderer : Behaviour
{
    private const HideFlags HiddenAndNeverSaved =
        HideFlags.Hidden | HideFlags.DontSaveInEditor | HideFlags.NotEditable | HideFlags.DontSave | HideFlags.DontUnload;

    [Saved("templateMaterial")]
    public Material? TemplateMaterial { get; private set; }

    [Saved("mainTexture")]
    public Texture? MainTexture { get; private set; }

    public void Refresh()
    {
        if (TemplateMaterial == null || MainTexture == null)
            return;
        var material = new Material(TemplateMaterial!)
        {
            Name = $"{TemplateMaterial!.Name}:{MainTexture}",
            MainTexture = MainTexture,
            HideFlags = HiddenAndNeverSaved,
        };
        var variants = GetComponent<BrennikRenderer>();
        if (variants != null)
            variants.Materials = [material];
        else if (GetComponent<Renderer>() is { } renderer)
            renderer.SharedMaterial = material;
    }

    protected override void OnCreate() => Refresh();
}
