namespace Brennik;

/// <summary>A component whose text follows the language.</summary>
public abstract class Translatable : Behaviour, ITranslatable
{
    [Saved] private string context = "";
    [Saved] private string text = "";
    [Saved] private string pluralText = "";

    private CallbackChain<Action>.Link? listenHandle;
    private int seenChanges;

    /// <summary>Disambiguates identical source strings.</summary>
    public string Context => context;

    /// <summary>The source string.</summary>
    public string Text => text;

    /// <summary>The plural source string; empty if there is no such form.</summary>
    public string PluralText => pluralText;

    /// <summary>Chooses between the text's forms.</summary>
    public int Number { get; set; }

    public string GetText() => string.IsNullOrEmpty(pluralText)
        ? I18N.GetParticularString(context, text)
        : I18N.GetParticularPluralString(context, text, pluralText, Number);

    /// <summary>Shows the text in the current language.</summary>
    public abstract void TranslateText();

    protected override void OnCreate() => FollowLanguage();

    protected override void OnEnable()
    {
        listenHandle = I18N.ListenLanguageChanged(FollowLanguage);
        // The language may have changed while nobody listened.
        if (seenChanges != I18N.Changes)
            FollowLanguage();
    }

    protected override void OnDisable()
    {
        if (listenHandle is not null)
            I18N.UnlistenLanguageChanged(listenHandle);
        listenHandle = null;
    }

    private void FollowLanguage()
    {
        seenChanges = I18N.Changes;
        TranslateText();
    }
}
