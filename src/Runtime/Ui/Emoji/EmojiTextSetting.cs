namespace EmojiTextSpace;

/// <summary>What the markup parser needs to know about the component that shows the result.</summary>
public struct EmojiTextSetting
{
    public int fontSize;

    /// <summary>The sizes of normal, big and long emoji, as multiples of the font size.</summary>
    public float emojiScale, bigEmojiScale, longEmojiScale;

    /// <summary>The width at which long emoji are tested for wrapping.</summary>
    public float workingRowWidth;

    /// <summary>The indent of the first line, in full-width characters.</summary>
    public int firstLinePaddingLeft;

    /// <summary>Supplies the font and the layout settings.</summary>
    public Text text;
}
