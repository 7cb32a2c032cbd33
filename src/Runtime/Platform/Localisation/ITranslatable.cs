namespace Brennik;

/// <summary>Something that shows a translated text.</summary>
public interface ITranslatable
{
    string Context { get; }

    string Text { get; }

    string PluralText { get; }
}
