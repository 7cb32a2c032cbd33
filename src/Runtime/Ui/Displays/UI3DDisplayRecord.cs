namespace Brennik;

/// <summary>
/// Holds a renderer on the display's layer, and its texture sharp, while a <see cref="UI3DDisplay"/> shows it. What scripts hide for the display
/// shows again afterwards.
/// </summary>
public sealed class UI3DDisplayRecord : Behaviour
{
    private const float SharpMipMapBias = -5f;

    private readonly Override<GameObject, int> layer = new(GameObject.LayerState);
    private readonly Override<Texture, float> mipMapBias = new(Texture.MipMapBiasState);
    private UI3DDisplayCamera? displayCamera;
    private Renderer? shownRenderer;
    private bool wasEnabled;

    internal void Initialize(Renderer renderer, UI3DDisplayCamera camera)
    {
        displayCamera = camera;
        (shownRenderer, wasEnabled) = (renderer, renderer.Enabled);
        if (renderer.SharedMaterial.OrNull()?.MainTexture.OrNull() is { } texture)
            mipMapBias.Set(texture, SharpMipMapBias);
    }

    internal void SetLayer(int value) => layer.Set(GameObject, value);

    /// <summary>Restores the renderer at once, and destroys the record.</summary>
    internal void ManualDestroy()
    {
        Restore();
        Destroy(this);
    }

    // This is a component of the renderer's own object, so that it learns when scripts take that out of the display.
    protected override void OnDestroy() => Restore();

    protected override void OnParentChanged()
    {
        if (displayCamera == null || !Transform.IsChildOf(displayCamera.Transform))
            ManualDestroy();
    }

    private void Restore()
    {
        shownRenderer.OrNull()?.Enabled = wasEnabled;
        shownRenderer = null;
        layer.Clear();
        mipMapBias.Clear();
    }
}
