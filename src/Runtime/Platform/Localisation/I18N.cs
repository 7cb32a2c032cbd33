using System.Collections;
using System.Diagnostics.CodeAnalysis;
using NGettext;

namespace Brennik;

using LanguageListener = CallbackChain<Action>.Link;

/// <summary>
/// Translates texts into the player's language. Without a catalog, and for what a catalog lacks, the source string is returned.
/// </summary>
[ScriptType]
public static class I18N
{
    private static readonly Logger Logger = LogSystem.GetLogger("I18N");
    private static readonly CallbackChain<Action> OnLanguageChanged = new();

    private static readonly PerGame<I18NCatalog?> table = new();

    // The player chooses a language for the program, and a game often starts again to show it everywhere.
    [OutlivesRestart] private static SystemLanguage language = SystemLanguage.Unknown;
    [OutlivesRestart] private static Catalog? catalog;

    /// <summary>The catalog isn't the language's yet.</summary>
    [OutlivesRestart] private static bool isLoading;

    /// <summary>This game has chosen the language. Until then, choosing the same one loads its catalog, which may have changed.</summary>
    private static readonly PerGame<bool> isChosen = new();

    /// <summary>The language's file couldn't be loaded, so that choosing it again tries once more.</summary>
    private static readonly PerGame<bool> hasFailed = new();

    /// <summary>Setting another one loads its catalog and then tells the listeners.</summary>
    [ScriptMember]
    public static SystemLanguage Language
    {
        get
        {
            if (language == SystemLanguage.Unknown)
                language = Application.SystemLanguage;
            return language;
        }
        set
        {
            var isRetry = value == language && hasFailed.Value;
            if (value == language && !isRetry && (isChosen.Value || value == SystemLanguage.Unknown))
                return;
            language = value;
            isChosen.Value = true;
            hasFailed.Value = false;
            ChangeCatalog(isRetry);
        }
    }

    /// <summary>Says which catalog serves which language. Set it before the language.</summary>
    [ScriptMember]
    public static I18NCatalog? Catalog
    {
        get => table.Value;
        set
        {
            table.Value = value;
            // The language was chosen just before a restart, which has cut off the load. The game may still choose it itself, and wait for that.
            if (isLoading && !isChosen.Value && value != null)
                ChangeCatalog(isRetry: false);
        }
    }

    /// <summary>Counts the changes that listeners were told of.</summary>
    [OutlivesRestart] internal static int Changes { get; private set; }

    /// <returns>The listener's handle for <see cref="UnlistenLanguageChanged"/>.</returns>
    [ScriptMember]
    public static LanguageListener ListenLanguageChanged(Action action, Lifetime? lifetime = null) => OnLanguageChanged.Add(action, lifetime ?? Lifetime.Game);

    [ScriptMember] public static void UnlistenLanguageChanged(LanguageListener? handle) => OnLanguageChanged.Remove(handle);

    /// <summary>
    /// Replaces the current catalog with a compiled gettext catalog. One that can't be read throws and changes nothing.
    /// What is shown already follows with the next change of language.
    /// </summary>
    [ScriptMember] public static void LoadMO(byte[] bytes) => catalog = CatalogFile.Read(bytes);

    /// <returns>Null for null, such as an empty cell of a data table.</returns>
    [ScriptMember]
    public static string GetString([AllowNull] string text) => text is null ? null! : catalog?.GetString(text) ?? text;

    [ScriptMember]
    public static string GetString([AllowNull] string text, params object[] args) => Format(GetString(text), args);

    /// <param name="text">The singular source string.</param>
    /// <param name="pluralText">The plural source string.</param>
    /// <param name="n">How many there are.</param>
    [ScriptMember]
    public static string GetPluralString([AllowNull] string text, [AllowNull] string pluralText, long n) =>
        text is null ? null! : catalog?.GetPluralString(text, pluralText ?? text, n) ?? text;

    [ScriptMember]
    public static string GetPluralString([AllowNull] string text, [AllowNull] string pluralText, long n, params object[] args) =>
        Format(GetPluralString(text, pluralText, n), args);

    /// <param name="context">Disambiguates identical source strings; may be empty.</param>
    /// <param name="text">The source string.</param>
    [ScriptMember]
    public static string GetParticularString([AllowNull] string context, [AllowNull] string text) =>
        text is not null && HasContext(context, text) ? catalog?.GetParticularString(context, text) ?? text : GetString(text);

    [ScriptMember]
    public static string GetParticularString([AllowNull] string context, [AllowNull] string text, params object[] args) =>
        Format(GetParticularString(context, text), args);

    [ScriptMember]
    public static string GetParticularPluralString([AllowNull] string context, [AllowNull] string text, [AllowNull] string pluralText, long n) =>
        text is not null && HasContext(context, text)
            ? catalog?.GetParticularPluralString(context, text, pluralText ?? text, n) ?? text
            : GetPluralString(text, pluralText, n);

    [ScriptMember]
    public static string GetParticularPluralString([AllowNull] string context, [AllowNull] string text, [AllowNull] string pluralText, long n, params object[] args) =>
        Format(GetParticularPluralString(context, text, pluralText, n), args);

    /// <summary>Few catalogs have entries with an empty context; what has no context at all is meant then.</summary>
    private static bool HasContext(string? context, string text) =>
        !string.IsNullOrEmpty(context) || (catalog?.IsTranslationExist(NGettext.Catalog.CONTEXT_GLUE + text) ?? false);

    private static string Format([AllowNull] string format, object[] args)
    {
        if (format is null)
            return null!;
        try
        {
            return string.Format(UIValueFormatter.Instance, format, args);
        }
        catch (FormatException e)
        {
            // One bad translation must not break the screen that shows it.
            Logger.LogError($"The text \"{format}\" can't take its {args.Length} values: {e.Message}");
            return format;
        }
    }

    private static void ChangeCatalog(bool isRetry)
    {
        isLoading = false;
        if (Catalog == null)
        {
            Logger.LogError("Can not find i18n catalog.");
            Notify();
            return;
        }
        var (asset, isFound) = Catalog.FindCatalog(language);
        if (!isFound)
        {
            Logger.LogError("Can not find the language {0} in catalog table.", language);
            Notify();
        }
        else if (asset.IsEmpty)
        {
            catalog = null;
            Notify();
        }
        else
        {
            isLoading = true;
            var requested = Language;
            Scheduler.RunCoroutine(LoadCatalog(requested, asset, isRetry));
        }
    }

    private static IEnumerator LoadCatalog(SystemLanguage requested, AssetID asset, bool isRetry)
    {
        var load = AssetManager.LoadObject(asset, typeof(TextAsset));
        yield return load;
        if (load.Error is { } error)
            Logger.LogError(error);
        // A newer choice may be under way.
        if (requested == Language)
        {
            isLoading = false;
            var file = load.GetObject<TextAsset>();
            ReadCatalog(asset, file);
            // Nothing is new if it fails again, and a menu that opens anew and sets its language then would begin this again and again.
            if (file != null || !isRetry)
                Notify();
            hasFailed.Value |= file == null && requested == language;
        }
        load.ReleaseBundle();
    }

    private static void ReadCatalog(AssetID asset, TextAsset? file)
    {
        try
        {
            if (file == null)
                Logger.LogError("Load catalog table {0} failed.", asset);
            else
                LoadMO(file.Bytes);
        }
        catch (Exception e)
        {
            Logger.LogError($"Load catalog table {asset} failed. {e.Message}");
        }
    }

    private static void Notify()
    {
        Changes++;
        foreach (var listener in OnLanguageChanged)
        {
            if (listener.Callback.Try() is IListenerEnded)
                OnLanguageChanged.Remove(listener);
        }
    }
}
