namespace Engine;

/// <summary>The keyboard and input method (IME) in the hands of one text field, from its focus to that of another.</summary>
internal sealed class TextInput
{
    private TextInput()
    {
    }

    /// <summary>That of the field which gets what is typed; null if none does.</summary>
    public static TextInput? Current { get; private set; }

    /// <summary>The caret in screen pixels, beside which the input method shows its candidates.</summary>
    public Rect Caret { get; set; }

    /// <summary>What the input method is composing.</summary>
    public string Composition { get; set; } = "";

    /// <summary>Set until the window has told the input method to drop what it was composing.</summary>
    public bool IsCompositionEnding { get; set; }

    /// <summary>Takes over from the field that has typed text so far.</summary>
    public static TextInput Begin()
    {
        Current?.EndComposition();
        return Current = new TextInput();
    }

    public void End()
    {
        EndComposition();
        if (ReferenceEquals(Current, this))
            Current = null;
    }

    public void EndComposition()
    {
        IsCompositionEnding |= Composition.Length > 0;
        Composition = "";
    }
}
