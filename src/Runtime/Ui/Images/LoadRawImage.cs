using Brennik;

namespace Game;

/// <summary>Names a texture that scripts load for the raw image on its object; they are told when it is enabled, disabled and destroyed.</summary>
[ScriptType("Game.LoadRawImage")]
public class LoadRawImage : Behaviour
{
    [ScriptMember] public string? BundleName;
    [ScriptMember] public string? AssetName;
    [ScriptMember] public bool AutoFitNativeSize;
    [ScriptMember] public bool AutoUpdateAspectRatio;

    private RawImage? rawImage;

    /// <summary>Shows a texture, which stays the caller's to release. With null, as from a load that has failed, the image is hidden.</summary>
    [ScriptMember]
    public void SetTexture(Texture? texture)
    {
        rawImage = rawImage.OrNull() ?? GetComponent<RawImage>();
        if (rawImage == null)
            return;
        rawImage.Texture = texture;
        rawImage.Enabled = texture != null;
        rawImage.FitToTexture(AutoFitNativeSize, AutoUpdateAspectRatio);
    }

    protected override void OnCreate()
    {
        rawImage = GetComponent<RawImage>();
        rawImage.OrNull()?.Enabled = false;
    }

    protected override void OnEnable() => EventDispatcher.Instance.OrNull()?.OnLoadRawImageEnable(this);

    protected override void OnDisable()
    {
        if (EventDispatcher.Instance != null)
            EventDispatcher.Instance.OnLoadRawImageDisable(this);
        else
            DestroyRawImageTexture();
    }

    protected override void OnDestroy()
    {
        if (EventDispatcher.Instance != null)
            EventDispatcher.Instance.OnLoadRawImageDestroy(this);
        else
            DestroyRawImageTexture();
    }

    // Only detaches the texture, which belongs to the scripts.
    private void DestroyRawImageTexture() => rawImage.OrNull()?.Texture = null;
}
