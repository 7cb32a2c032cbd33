using System.Globalization;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Parses the markup tags b, i, size=24 and color=red. A matched pair with any other name is hidden and has no effect; a tag
/// that is unclosed, or that overlaps another pair, is shown literally.
/// </summary>
public static class Markup
{
    private static readonly List<Tag> Tags = [];
    private static readonly Stack<TextRun> Open = new();
    private static readonly List<int> Unclosed = [];
    private static readonly Dictionary<int, int> UnclosedByNameHash = [];

    private record struct Tag(int Start, int End, bool IsClosing, bool IsMatched);

    /// <summary>Replaces the list's content by the ranges of the tags that are hidden when the text is shown, in order.</summary>
    public static void FindHiddenTags(string text, List<(int Start, int End)> ranges)
    {
        ranges.Clear();
        FindTags(text);
        foreach (var tag in Tags)
        {
            if (tag.IsMatched)
                ranges.Add((tag.Start, tag.End));
        }
    }

    /// <summary>Cuts the text into runs, which cover all of it.</summary>
    internal static void Split(string text, int fontSize, FontStyle style, bool hasTags, List<TextRun> runs)
    {
        runs.Clear();
        var current = new TextRun(0, text.Length, fontSize, style, null, false);
        if (!hasTags || !text.Contains('<'))
        {
            runs.Add(current);
            return;
        }
        FindTags(text);
        Open.Clear();
        var done = 0;
        foreach (var tag in Tags)
        {
            if (!tag.IsMatched)
                continue;
            if (tag.Start > done)
                runs.Add(current with { Start = done, End = tag.Start });
            runs.Add(current with { Start = tag.Start, End = tag.End, IsTag = true });
            done = tag.End;
            if (tag.IsClosing)
            {
                current = Open.Pop();
                continue;
            }
            Open.Push(current);
            Apply(Body(text, tag), ref current);
        }
        if (done < text.Length)
            runs.Add(current with { Start = done, End = text.Length });
    }

    private static void FindTags(string text)
    {
        Tags.Clear();
        Unclosed.Clear();
        UnclosedByNameHash.Clear();
        var start = -1;
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == '<')
            {
                start = i;
            }
            else if (text[i] == '>' && start >= 0)
            {
                if (i > start + 1)
                    Add(text, new Tag(start, i + 1, text[start + 1] == '/', false));
                start = -1;
            }
        }
    }

    private static void Add(string text, Tag tag)
    {
        if (tag.IsClosing)
        {
            tag.IsMatched = Close(text, Body(text, tag)[1..]);
        }
        else
        {
            Unclosed.Add(Tags.Count);
            UnclosedCount(Name(Body(text, tag)))++;
        }
        Tags.Add(tag);
    }

    /// <summary>Matches the innermost unclosed tag of this name. Tags opened inside it can no longer be closed.</summary>
    private static bool Close(string text, ReadOnlySpan<char> name)
    {
        // Without the count, each stray closing tag would search all open ones, which is quadratic in a hostile chat message.
        if (UnclosedCount(name) == 0)
            return false;
        var match = Unclosed.Count - 1;
        while (match >= 0 && !Name(Body(text, Tags[Unclosed[match]])).SequenceEqual(name))
            match--;
        if (match < 0)
            return false;
        CollectionsMarshal.AsSpan(Tags)[Unclosed[match]].IsMatched = true;
        for (var i = match; i < Unclosed.Count; i++)
            UnclosedCount(Name(Body(text, Tags[Unclosed[i]])))--;
        Unclosed.RemoveRange(match, Unclosed.Count - match);
        return true;
    }

    private static ref int UnclosedCount(ReadOnlySpan<char> name) =>
        ref CollectionsMarshal.GetValueRefOrAddDefault(UnclosedByNameHash, string.GetHashCode(name), out _);

    private static ReadOnlySpan<char> Body(string text, Tag tag) => text.AsSpan(tag.Start + 1, tag.End - tag.Start - 2);

    private static ReadOnlySpan<char> Name(ReadOnlySpan<char> body) => body.IndexOf('=') is >= 0 and var end ? body[..end] : body;

    private static void Apply(ReadOnlySpan<char> body, ref TextRun current)
    {
        var name = Name(body);
        var value = name.Length < body.Length ? body[(name.Length + 1)..].Trim('"') : [];
        switch (name)
        {
            case "b":
                current.Style |= FontStyle.Bold;
                break;
            case "i":
                current.Style |= FontStyle.Italic;
                break;
            case "size" when int.TryParse(value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var size) && size > 0:
                current.FontSize = size;
                break;
            case "color" when TryReadColor(value, out var color):
                current.Color = color;
                break;
        }
    }

    private static bool TryReadColor(ReadOnlySpan<char> value, out Color color)
    {
        if (Color.TryParse(value, out color))
            return true;
        uint? bits = value switch
        {
            "black" => 0x000000ff,
            "blue" => 0x0000ffff,
            "brown" => 0xa52a2aff,
            "cyan" or "aqua" => 0x00ffffff,
            "gray" or "grey" => 0x808080ff,
            "green" => 0x008000ff,
            "lime" => 0x00ff00ff,
            "magenta" or "fuchsia" => 0xff00ffff,
            "maroon" => 0x800000ff,
            "navy" => 0x000080ff,
            "olive" => 0x808000ff,
            "orange" => 0xffa500ff,
            "pink" => 0xffc0cbff,
            "purple" => 0x800080ff,
            "red" => 0xff0000ff,
            "silver" => 0xc0c0c0ff,
            "teal" => 0x008080ff,
            "white" => 0xffffffff,
            "yellow" => 0xffff00ff,
            _ => null,
        };
        if (bits is not { } known)
            return false;
        color = new Color32((byte)(known >> 24), (byte)(known >> 16), (byte)(known >> 8), (byte)known).ToColor();
        return true;
    }
}
