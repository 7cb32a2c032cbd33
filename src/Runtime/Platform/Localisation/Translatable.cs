namespace Brennik;

/// <summary>A component whose text follows the language.</summary>
public abstract class Translatable : Behaviour, ITranslatable
{
    private CallbackChain<Action>.Link? listenHandle;
    private int seenChanges;

    /// <summary>Disambiguates identical source strings.</summary>
    [Saved("context")] public string Context { get; private set; } = "";

    /// <summary>The source string.</summary>
    [Saved("text")] public string Text { get; private set; } = "";

    /// <summary>The plural source string; empty if there is no such form.</summary>
    [Saved("pluralText")] public string PluralText { get; private set; } = "";

    /// <summary>Chooses between the text's forms. A text bind on the object that shows just one number sets it to that.</summary>
    public int Number { get; set; }

    public string GetText() => string.IsNullOrEmpty(PluralText)
        ? I18N.GetParticularString(Context, Text)
        : I18N.GetParticularPluralString(Context, Text, PluralText, Number);

    /// <summary>Shows the text in the current language.</summary>
    public abstract void TranslateText();

    protected override void OnCreate() => FollowLanguage();

    protected override void OnEnable()
    {
        listenHandle = I18N.ListenLanguageChanged(FollowLanguage, this);
        // The language may have changed while nobody listened.
        if (seenChanges != I18N.Changes)
            FollowLanguage();
    }

    protected override void OnDisable()
    {
        I18N.UnlistenLanguageChanged(listenHandle);
        listenHandle = null;
    }

    private void FollowLanguage()
    {
        seenChanges = I18N.Changes;
        TranslateText();
    }
}
