using System.Globalization;

namespace EmojiTextSpace;

/// <summary>The emoji table, and the parser that turns chat markup into rich text with attributes for each character.</summary>
public static partial class EmojiTextUtil
{
    private const int TableColumns = 8;

    private static readonly EmojiMarkupParser Parser = new();

    /// <summary>Null until the scripts load a table; markup isn't parsed until then.</summary>
    [OutlivesRestart] private static Dictionary<string, EmojiInfo>? emojiLookup;

    /// <summary>Replaces the table by tab-separated rows under a header line: label, key, cell count, x, y, width, height, flags.</summary>
    /// <exception cref="FormatException">A row is malformed. The rows above it stay in the table.</exception>
    /// <exception cref="ArgumentException">A key is repeated. The rows above it stay in the table.</exception>
    public static void BuildEmojiLookUp(string emojiContent)
    {
        var table = emojiLookup = [];
        var lines = emojiContent.Split('\n');
        for (var i = 1; i < lines.Length; i++)
        {
            if (string.IsNullOrWhiteSpace(lines[i]))
                continue;
            if (!TryParseRow(lines[i].Split('\t'), out var info))
                throw new FormatException($"Line {i + 1} of the emoji table needs a label, a key and six numbers, separated by tabs.");
            table.Add(info.key!, info);
        }
    }

    /// <summary>Replaces the table by a list of entries.</summary>
    /// <exception cref="ArgumentException">A key is missing or repeated. The entries before it stay in the table.</exception>
    public static void SetEmojiLookUp(List<EmojiInfo> emojiInfoTabs)
    {
        var table = emojiLookup = [];
        foreach (var info in emojiInfoTabs)
            table.Add(info.key!, info);
    }

    /// <summary>Parses markup into a handle and returns the rich text to lay out. Any string is accepted.</summary>
    public static string ParseText(string content, EmojiTextSetting setting, int handleID)
    {
        if (!IsValid(handleID))
            return content;
        var handle = Handles[handleID];
        handle.Clear();
        return emojiLookup is not { } table || string.IsNullOrEmpty(content) ? content : Parser.Parse(content, setting, table, handle);
    }

    /// <summary>The font size of an emoji's placeholder, or -1 if it has that of the surrounding text.</summary>
    public static int GetEmojiSize(EmojiTextSetting setting, EmojiInfo info)
    {
        var scale = info switch
        {
            { IsIgnoreScale: true } => 1f,
            { IsNormalEmoji: true } when setting.emojiScale != 1f => setting.emojiScale,
            { IsBigEmoji: true } when setting.bigEmojiScale != 1f => setting.bigEmojiScale,
            { IsLongEmoji: true } => setting.longEmojiScale,
            _ => 1f,
        };
        return scale == 1f ? -1 : Maths.ToInt(MathF.Floor(scale * setting.fontSize));
    }

    private static bool TryParseRow(string[] columns, out EmojiInfo info)
    {
        info = default;
        if (columns.Length < TableColumns)
            return false;
        var culture = CultureInfo.InvariantCulture;
        info.key = columns[1];
        return int.TryParse(columns[2], culture, out info.emojiCount)
            && float.TryParse(columns[3], NumberStyles.Float, culture, out info.x)
            && float.TryParse(columns[4], NumberStyles.Float, culture, out info.y)
            && float.TryParse(columns[5], NumberStyles.Float, culture, out info.size_x)
            && float.TryParse(columns[6], NumberStyles.Float, culture, out info.size_y)
            && int.TryParse(columns[7], culture, out info.advanced);
    }
}
