namespace Brennik;

/// <summary>Loads a raw image's texture from an asset variable. Writes within one frame cause a single load.</summary>
public sealed class UIVariableBindRawImage : UIVariableBind
{
    [Saved, VariableName(UIVariableType.Asset)] internal string? textureBind;
    [Saved] internal bool autoFitNativeSize;
    [Saved] internal bool isSync;

    /// <summary>Unloads a texture as soon as it is released, instead of leaving it to the pool's sweep.</summary>
    [Saved] internal bool isRealtimeUnload;

    [Saved] internal RawImage? rawImage;

    /// <summary>The one texture on which this bind holds a pool reference.</summary>
    private Texture? texture;

    private AssetID textureAsset = AssetID.Empty;
    private UIVariable? textureVariable;
    private bool isDirty;

    public override void BindVariables()
    {
        if (Subscribe(ref textureVariable, textureBind, MarkDirty))
            MarkDirty();
    }

    public override void UnbindVariables()
    {
        Unsubscribe(ref textureVariable, MarkDirty);
        if (texture != null)
            Hold(null);
        // This also makes a load that is still in flight stale.
        textureAsset = AssetID.Empty;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Widget(ref rawImage).OrNull()?.Enabled = false;
    }

    protected override void OnFrame()
    {
        if (!isDirty || textureVariable is null)
            return;
        isDirty = false;
        var id = textureVariable.GetAsset();
        if (id == textureAsset)
            return;
        textureAsset = id;
        if (id.IsEmpty)
            Hold(null);
        else
            Load(id);
    }

    private void MarkDirty() => isDirty = true;

    private void Load(AssetID id) => TexturePool.Instance.Load(id, loaded => OnTextureLoaded(id, loaded), isSync);

    private void OnTextureLoaded(AssetID id, Texture? loaded)
    {
        if (rawImage != null && loaded == null)
            LogSystem.GetLogger(LoggerName).LogError(GameObject, "Load texture {0} failed.", id);
        if (rawImage == null || id != textureAsset)
        {
            Release(loaded);
            return;
        }
        Hold(loaded);
    }

    /// <summary>Shows a texture and then releases the old one, which may be unloaded at once.</summary>
    private void Hold(Texture? shown)
    {
        var old = texture;
        texture = shown;
        Show(shown);
        Release(old);
    }

    // A raw image without a texture would draw a white rectangle, so it is disabled.
    private void Show(Texture? shown)
    {
        if (rawImage == null)
            return;
        rawImage.Texture = shown;
        rawImage.Enabled = shown != null;
        if (autoFitNativeSize)
            rawImage.SetNativeSize();
    }

    private void Release(Texture? held)
    {
        if (held != null)
            TexturePool.Instance.Free(held, isRealtimeUnload);
    }
}
