namespace Brennik;

/// <summary>Plays a sound when its object is clicked.</summary>
public sealed class ClickSound : Behaviour, IPointerClickHandler
{
    private static readonly PerGame<ClickDelegate?> onClick = new();

    public delegate void ClickDelegate(string bundleName, string assetName);

    public AssetID audioAsset;

    /// <summary>Plays the sound; the application's root knows how.</summary>
    public static ClickDelegate? OnClick { get => onClick.Value; set => onClick.Value = value; }

    public void OnPointerClick(PointerEventData data)
    {
        if (!audioAsset.IsEmpty)
            Events.CallEach(OnClick, audioAsset, static (play, sound) => play(sound.BundleName, sound.AssetName));
    }
}
