namespace EmojiTextSpace;

// Parse results by handle id. Queries take a quad index, which counts the characters that are laid out: no tags, tabs or line feeds.
public static partial class EmojiTextUtil
{
    [OutlivesRestart] private static readonly List<EmojiTextHandle> Handles = [];
    [OutlivesRestart] private static readonly SortedSet<int> FreeHandles = [];

    /// <summary>Returns the lowest id that isn't in use.</summary>
    public static int AllocEmojiTextHandle()
    {
        if (FreeHandles.Count == 0)
        {
            Handles.Add(new EmojiTextHandle());
            return Handles.Count - 1;
        }
        var id = FreeHandles.Min;
        FreeHandles.Remove(id);
        return id;
    }

    public static void ReleaseEmojiTextHandle(int id)
    {
        if (!IsValid(id))
        {
            Log.Error($"ReleaseEmojiTextHandle out of list Index:{id} ListCount:{Handles.Count}");
            return;
        }
        Handles[id].Clear();
        FreeHandles.Add(id);
    }

    /// <summary>Sets the layout that <see cref="IsSameLine"/> goes by; false if the id is invalid.</summary>
    public static bool SetTextGenerator(int handleID, TextGenerator? generator)
    {
        if (!IsValid(handleID))
            return false;
        Handles[handleID].Generator = generator;
        return true;
    }

    /// <summary>Finds a quad's position in the parsed text, not counting the line feeds inserted for long emoji.</summary>
    public static bool TryGetNewIndex(int handleID, int index, out int newIndex) => Handles[handleID].TryGetPosition(index, out newIndex);

    public static bool TryGetEmojiInfo(int handleID, int index, out EmojiInfo emojiInfo)
    {
        var info = Handles[handleID].InfoOf(index);
        var isEmoji = info.IsIn(MarkupLayers.Emoji);
        emojiInfo = isEmoji ? Handles[handleID].Emoji[info.EmojiIndex] : EmojiInfo.Empty;
        return isEmoji;
    }

    public static bool TryGetButtonIndex(int handleID, int index, out int buttonIndex)
    {
        var info = Handles[handleID].InfoOf(index);
        buttonIndex = info.IsIn(MarkupLayers.Button) ? info.ButtonIndex : -1;
        return info.IsIn(MarkupLayers.Button);
    }

    public static bool TryGetUnderLineIndex(int handleID, int index, out int lineIndex)
    {
        var info = Handles[handleID].InfoOf(index);
        lineIndex = info.IsIn(MarkupLayers.Underline) ? info.LineIndex : -1;
        return info.IsIn(MarkupLayers.Underline);
    }

    public static bool IsFlash(int handleID, int index) => Handles[handleID].InfoOf(index).IsIn(MarkupLayers.Flash);

    public static bool IsBlank(int handleID, int index) => Handles[handleID].InfoOf(index).IsIn(MarkupLayers.Blank);

    public static bool IsSameLine(int handleID, int indexA, int indexB)
    {
        if (Handles[handleID].Generator is not { Lines.Length: > 1 } generator)
            return true;
        return TryGetNewIndex(handleID, indexA, out var first) && TryGetNewIndex(handleID, indexB, out var second)
            && generator.LineOf(first + GetLineOffset(handleID, first)) == generator.LineOf(second + GetLineOffset(handleID, second));
    }

    /// <summary>The number of line feeds that were inserted for long emoji up to a position in the parsed text.</summary>
    public static int GetLineOffset(int handleID, int index)
    {
        var found = Handles[handleID].InsertedBreaks.BinarySearch(index);
        return found >= 0 ? found + 1 : ~found;
    }

    /// <summary>The quad indices of all emoji cells, not counting the first line's indent.</summary>
    public static int[] GetEmojiIndex(int handleID)
    {
        var handle = Handles[handleID];
        return
        [
            .. Enumerable.Range(0, handle.QuadPositions.Count)
                .Where(quad => handle.InfoOf(quad).IsIn(MarkupLayers.Emoji))
                .Select(quad => quad - handle.FirstLinePaddingLeft),
        ];
    }

    private static bool IsValid(int handleID) => handleID >= 0 && handleID < Handles.Count;
}
