namespace Brennik;

/// <summary>Translates the text component of its object, and gives it the language's font.</summary>
public sealed class TextI18N : Translatable
{
    private static readonly Logger Logger = LogSystem.GetLogger("TextI18N");

    /// <summary>Null keeps the text's own font.</summary>
    [Saved] internal I18NFont? font;

    public override void TranslateText()
    {
        var target = GetComponent<Text>();
        if (target == null)
            return;
        // The font may have to be downloaded first. Until then, others have the characters that the present one lacks.
        ShowText(target);
        if (font == null)
            return;
        var language = I18N.Language;
        var asset = font.FindFont(language);
        if (asset.IsEmpty)
        {
            Logger.LogError("The text {0} can not find font for language: {1}", Name, language);
            target.Font = Font.BuiltIn;
            return;
        }
        FontPool.Instance.Load(asset, loaded => TakeFont(target, loaded, language));
    }

    private void TakeFont(Text target, Font? loaded, SystemLanguage language)
    {
        if (language == I18N.Language && target != null)
        {
            target.Font = loaded;
            ShowText(target);
        }
        else if (loaded != null)
        {
            // A newer change is under way, or the text has gone.
            FontPool.Instance.Free(loaded, false);
        }
    }

    private void ShowText(Text target)
    {
        if (GetComponent<ITextFormat>() is { } values)
            values.Format = GetText();
        else
            target.Content = GetText();
    }
}
