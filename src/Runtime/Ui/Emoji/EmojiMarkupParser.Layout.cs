using System.Numerics;

namespace EmojiTextSpace;

// The steps that depend on how the text generator treats the parsed text.
internal sealed partial class EmojiMarkupParser
{
    private readonly List<(int Start, int End)> hiddenTags = [];

    // The generator's own markup rules decide which tags are hidden, so attributes stay on their characters however tags are nested.
    private void NumberQuads(string parsed)
    {
        hiddenTags.Clear();
        if (setting.text.RichText)
            Markup.FindHiddenTags(parsed, hiddenTags);
        var position = 0;
        foreach (var (start, end) in hiddenTags)
        {
            NumberQuads(parsed, position, start);
            position = end;
        }
        NumberQuads(parsed, position, parsed.Length);
    }

    private void NumberQuads(string parsed, int start, int end)
    {
        for (var position = start; position < end; position++)
        {
            if (parsed[position] is not ('\t' or '\n'))
                handle.QuadPositions.Add(position);
        }
    }

    private string KeepLongEmojiOnOneLine(string parsed)
    {
        if (longEmoji.Count == 0)
            return parsed;
        var layout = setting.text.GetSettings(new Vector2(setting.workingRowWidth, 0f));
        TextGenerator.FindSplitRanges(parsed, layout, longEmoji, handle.InsertedBreaks);
        output.Clear();
        var copied = 0;
        foreach (var position in handle.InsertedBreaks)
        {
            output.Append(parsed, copied, position - copied).Append('\n');
            copied = position;
        }
        return output.Append(parsed, copied, parsed.Length - copied).ToString();
    }
}
