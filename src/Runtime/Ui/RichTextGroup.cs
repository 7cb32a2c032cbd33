namespace Brennik;

/// <summary>Will keep pools of rich-text pieces; the root already tells it when the game ends.</summary>
public static class RichTextGroup
{
    public static void ClearPool()
    {
    }
}
