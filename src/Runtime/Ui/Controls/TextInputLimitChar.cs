using System.Globalization;

/// <summary>Trims the input field on its object to a width in full-width characters; an ASCII character counts 0.65.</summary>
public sealed class TextInputLimitChar : Behaviour
{
    // In hundredths, so that the sum is exact.
    private const int AsciiWeight = 65;
    private const int FullWeight = 100;

    public int maxCharacters = 6;

    private InputField? textInput;

    /// <summary>For prefabs that wire it to the field's change event.</summary>
    public void OnValueChange(string text) => TrimContent();

    public void OnEditEnd() => TrimContent();

    public void TrimContent()
    {
        if (textInput == null)
            return;
        var text = textInput.Content;
        var weight = 0;
        var start = 0;
        for (var i = 0; i < text.Length; i++)
        {
            // An emoji or a letter with an accent stays whole.
            if (i == start + StringInfo.GetNextTextElementLength(text, start))
                start = i;
            weight += char.IsAscii(text[i]) ? AsciiWeight : FullWeight;
            if (weight <= maxCharacters * FullWeight)
                continue;
            textInput.Content = text[..start];
            return;
        }
    }

    protected override void OnCreate()
    {
        textInput = GetComponent<InputField>();
        if (textInput == null)
            return;
        textInput.CharacterLimit = 2 * maxCharacters;
        textInput.EndEdit.Add(OnValueChange);
        // The field's other listeners must not get a longer text.
        textInput.EditEnding += TrimContent;
    }
}
