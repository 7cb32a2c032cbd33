[assembly: ScriptForeignType(typeof(Brennik.Singleton<Brennik.FontTextureReBuild>), "Brennik.Singleton_FontTextureReBuild")]

namespace Brennik;

/// <summary>Rebuilds the texts of fonts whose atlas was repacked once more, after a second without repacking, and tells the scripts.</summary>
[ScriptType]
public sealed class FontTextureReBuild : Singleton<FontTextureReBuild>, IDisposable
{
    private const float QuietSeconds = 1f;

    private readonly HashSet<Font> dirtyFontSet = [];
    private float nextRefreshTime;
    private Action<string>? fontRebuildCallback;

    [ScriptMember]
    public FontTextureReBuild()
    {
    }

    [OutlivesRestart]
    private bool IsOpen
    {
        get;
        set
        {
            field = value;
            Font.TextureRebuilt -= OnTextureRebuilt;
            if (value)
                Font.TextureRebuilt += OnTextureRebuilt;
        }
    }

    [OutlivesRestart] private bool IsCanRefresh { get; set; }

    /// <summary>Repacking is ignored while this is off.</summary>
    [ScriptMember] public void SetIsOpen(bool isOpen) => IsOpen = isOpen;

    /// <summary>Fonts stay pending while this is off.</summary>
    [ScriptMember] public void SetCanRefresh(bool isCanRefresh) => IsCanRefresh = isCanRefresh;

    /// <summary>The callback gets the name of each refreshed font.</summary>
    [ScriptMember] public void SetRebuildCallback(Action<string>? callBack) => fontRebuildCallback = callBack;

    [ScriptMember]
    public void Update()
    {
        if (!IsOpen || !IsCanRefresh || dirtyFontSet.Count == 0 || Time.Now < nextRefreshTime)
            return;
        // The set is emptied first, so that a failing callback isn't retried in every frame.
        var fonts = dirtyFontSet.ToArray();
        dirtyFontSet.Clear();
        foreach (var font in fonts)
        {
            if (font == null)
                continue;
            Text.RebuildForFont(font);
            fontRebuildCallback.Raise(font.Name);
        }
    }

    /// <summary>Forgets the fonts that wait, and the callback; a restart does so by itself.</summary>
    [ScriptMember]
    public void OnGameStop()
    {
        dirtyFontSet.Clear();
        fontRebuildCallback = null;
    }

    void IDisposable.Dispose() => SetIsOpen(false);

    private void OnTextureRebuilt(Font font)
    {
        if (font == null)
            return;
        dirtyFontSet.Add(font);
        nextRefreshTime = Time.Now + QuietSeconds;
    }
}
