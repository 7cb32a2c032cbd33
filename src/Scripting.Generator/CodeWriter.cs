using System.Text;

namespace Scripting.Generator;

/// <summary>Writes indented lines of code.</summary>
internal sealed class CodeWriter
{
    private readonly StringBuilder text = new();
    private int depth;

    public void Line(string line = "")
    {
        if (line.Length > 0)
            text.Append(' ', depth * 4).Append(line);
        text.Append('\n');
    }

    /// <summary>Writes a line and opens a block below it.</summary>
    public void Open(string line)
    {
        Line(line);
        Line("{");
        depth++;
    }

    public void Close(string end = "")
    {
        depth--;
        Line("}" + end);
    }

    public override string ToString() => text.ToString();
}
