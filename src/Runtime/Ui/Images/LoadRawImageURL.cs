using System.Collections;

namespace Brennik;

/// <summary>Loads a PNG or JPEG from the web or from a file into the raw image on its object, and owns the resulting texture.</summary>
[ScriptType("Brennik.LoadRawImageURL")]
public sealed class LoadRawImageURL : Behaviour
{
    /// <summary>The most bytes that an image from the web may have, as a file and as a texture: 4096 × 4096 texels.</summary>
    private const uint MaxWebBytes = 4096 * 4096 * 4;

    /// <summary>The web address or file path. Writing this field starts no load; writing <see cref="URL"/> does.</summary>
    [ScriptMember] public string? url;

    [ScriptMember] public bool autoFitNativeSize;
    [ScriptMember] public bool autoUpdateAspectRatio;

    /// <summary>Disables the graphic while it has no texture.</summary>
    [ScriptMember] public bool autoDisable = true;

    private RawImage? rawImage;
    private Texture2D? loadedTexture;

    /// <summary>Whether the texture is from an earlier use of a pooled object.</summary>
    private bool isOutdated;

    /// <summary>A new, non-empty value starts a load. A file is read inside the call, and its errors reach the caller.</summary>
    [ScriptMember]
    public string? URL
    {
        get => url;
        set
        {
            // The cell of a list would show somebody else's portrait until the server answers.
            if (isOutdated && url != value)
                Show(null);
            isOutdated = false;
            if (url == value)
                return;
            url = value;
            if (!string.IsNullOrEmpty(value))
                ChangeURL(value);
        }
    }

    [ScriptMember] public bool AutoFitNativeSize { get => autoFitNativeSize; set => autoFitNativeSize = value; }

    [ScriptMember] public bool AutoUpdateAspectRatio { get => autoUpdateAspectRatio; set => autoUpdateAspectRatio = value; }

    [ScriptMember] public bool AutoDisable { get => autoDisable; set => autoDisable = value; }

    // Found lazily, because a bind may write the address before the object is first activated.
    private RawImage? Target => rawImage != null ? rawImage : rawImage = GetComponent<RawImage>();

    protected override void OnEnable()
    {
        var target = Target;
        if (target == null || target.Texture != null)
            return;
        if (!string.IsNullOrEmpty(url))
            ChangeURL(url);
        else if (autoDisable)
            target.Enabled = false;
    }

    protected override void OnFreed() => isOutdated = true;

    // A bind may have loaded a texture for an object that never became active, and so gets no OnDestroy.
    protected override void OnRelease()
    {
        rawImage.OrNull()?.Texture = null;
        Destroy(loadedTexture);
    }

    private static Texture2D? Decode(ReadOnlySpan<byte> file)
    {
        var isPng = file is [_, (byte)'P', (byte)'N', (byte)'G', ..];
        var texture = new Texture2D(2, 2, isPng ? TextureFormat.RGBA32 : TextureFormat.RGB24);
        if (texture.LoadImage(file))
            return texture;
        DestroyNow(texture);
        return null;
    }

    private void ChangeURL(string address)
    {
        if (address.Contains("://", StringComparison.Ordinal))
        {
            // The scheduler owns the routine, so that deactivating this object doesn't lose the image.
            Scheduler.RunCoroutine(ChangeURLNetwork(address));
            return;
        }
        var texture = Decode(SafePath.HasContent(address) ? File.ReadAllBytes(address) : []);
        texture.OrNull()?.WrapMode = TextureWrapMode.Clamp;
        Show(texture);
    }

    private IEnumerator ChangeURLNetwork(string address)
    {
        // Players' own photos may be larger.
        var maxBytes = address.StartsWith("file:", StringComparison.OrdinalIgnoreCase) ? uint.MaxValue : MaxWebBytes;
        using var request = HttpRequest.Get(address).Send();
        while (!request.IsDone && request.BytesReceived <= maxBytes)
            yield return null;
        if (request.IsNetworkError)
        {
            Log.Error("Load image from url failed: " + request.Error);
            yield break;
        }
        // A page of portraits arrives at once, and must not stop the frame.
        var file = request.IsHttpError || request.BytesReceived > maxBytes ? [] : request.Data;
        request.Dispose(); // which ends one that is too long
        var decoding = Task.Run(() => ImageFile.Decode(file, isPicture: true, maxBytes));
        while (!decoding.IsCompleted || LoadBudget.IsSpent)
            yield return null;
        if (this != null && url == address)
            LoadBudget.Run(() => Show(ToTexture(decoding)));
    }

    private static Texture2D? ToTexture(Task<ImageData?> decoding)
    {
        var image = decoding.IsCompletedSuccessfully ? decoding.Result : null;
        return image is not null && Texture2D.IsValidSize(image.Width, image.Height) ? new Texture2D(image, mipMaps: false) : null;
    }

    private void Show(Texture2D? texture)
    {
        Destroy(loadedTexture);
        loadedTexture = texture;
        var target = Target;
        if (target == null)
            return;
        target.Texture = texture;
        if (autoDisable)
            target.Enabled = texture != null;
        target.FitToTexture(autoFitNativeSize, autoUpdateAspectRatio);
    }
}
