namespace EmojiTextSpace;

/// <summary>The attributes of one character of parsed markup. Each index is valid only while its layer is set.</summary>
internal readonly record struct CharInfo(MarkupLayers Layers, int ButtonIndex, int LineIndex, int EmojiIndex)
{
    public bool IsIn(MarkupLayers layer) => (Layers & layer) != 0;
}
