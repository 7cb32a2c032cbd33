namespace Brennik;

/// <summary>Remembers the state of a renderer while a <see cref="UI3DDisplay"/> shows it.</summary>
public sealed class UI3DDisplayRecord : Behaviour
{
    private const float SharpMipMapBias = -5f;

    private int layer;
    private bool visible;
    private Renderer? attachRenderer;
    private UI3DDisplayCamera? displayCamera;
    private Texture? texture;
    private float oldMipMapBias;

    internal void Initialize(Renderer renderer, UI3DDisplayCamera camera)
    {
        attachRenderer = renderer;
        displayCamera = camera;
        layer = GameObject.Layer;
        visible = renderer.Enabled;
        // Of the renderers that share a texture, only the first sees its real bias.
        if (renderer.SharedMaterial.OrNull()?.MainTexture.OrNull() is not { MipMapBias: not SharpMipMapBias } mainTexture)
            return;
        texture = mainTexture;
        oldMipMapBias = texture.MipMapBias;
        texture.MipMapBias = SharpMipMapBias;
    }

    /// <summary>Restores the renderer at once, and destroys the record.</summary>
    internal void ManualDestroy()
    {
        Restore();
        Destroy(this);
    }

    protected override void OnDestroy() => Restore();

    protected override void OnParentChanged()
    {
        if (displayCamera == null || !Transform.IsChildOf(displayCamera.Transform))
            ManualDestroy();
    }

    private void Restore()
    {
        if (attachRenderer != null)
        {
            attachRenderer.Enabled = visible;
            GameObject.Layer = layer;
        }
        texture.OrNull()?.MipMapBias = oldMipMapBias;
        attachRenderer = null;
        texture = null;
    }
}
