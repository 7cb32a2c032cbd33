using System.Text;

namespace Scripting;

/// <summary>
/// Makes assignments such as <c>transform.Position.x = 5</c> reach the object. Reading the property gives a copy, so without this
/// the copy alone would change, and nobody would notice.
/// </summary>
/// <remarks>
/// The target becomes <c>__writable(transform).Position.x</c>, where the function of writes.lua returns Lua's own values as they are, and
/// for C# objects something that assigns back. So the script itself still does all reading, calling and failing, in the same order.
/// </remarks>
internal sealed class ValueWrites
{
    // Taken from the string library, which is there whatever the script's environment is.
    private const string Head = "local __writable = (\"\").__writable; ";

    /// <summary>The keywords behind which a statement can begin: those that open a block, and those that end an expression or statement.</summary>
    private static readonly HashSet<string>.AlternateLookup<ReadOnlySpan<char>> StatementEnds =
        new HashSet<string>(["do", "then", "else", "repeat", "end", "nil", "true", "false", "break"]).GetAlternateLookup<ReadOnlySpan<char>>();

    private readonly byte[] code;
    private readonly List<LuaToken> tokens;
    private readonly List<(int At, string Text)> edits = [];

    private ValueWrites(byte[] code)
    {
        this.code = code;
        tokens = LuaTokens.Of(code);
    }

    /// <summary>
    /// Returns the code with all such assignments rewritten, on the same lines; nothing if it has none. The second version does without
    /// a variable of its own, for scripts that have as many as Lua allows.
    /// </summary>
    public static byte[][] Rewrite(byte[] code)
    {
        const byte compiled = 0x1b;
        if (code.Length == 0 || code[0] is compiled)
            return [];
        var writes = new ValueWrites(code);
        if (!writes.HasTargets())
            return [];
        for (var at = 0; at < writes.tokens.Count; at++)
        {
            if (writes.StartsStatement(at))
                writes.RewriteTargets(at);
        }
        return writes.edits.Count > 0 ? [writes.Apply(Head), writes.Apply("")] : [];
    }

    /// <summary>Whether anything looks like an assignment to a value. Few scripts have one, and to find out is fast.</summary>
    private bool HasTargets()
    {
        for (var at = 3; at < tokens.Count; at++)
        {
            if ((tokens[at].Is('=') || tokens[at].Is(',')) && (IsFieldOf(ScriptCatalog.FieldNames, at - 1) || IsFieldOf(ScriptCatalog.CopiedNames, at - 3) || tokens[at - 1].Is(']')))
                return true;
        }
        return false;
    }

    /// <summary>Whether a name or bracket begins a statement here. In an expression something would connect it with what stands before.</summary>
    private bool StartsStatement(int at)
    {
        var isBracket = tokens[at].Is('(');
        if (!isBracket && !IsName(at))
            return false;
        if (at == 0)
            return true;
        var previous = tokens[at - 1];
        return previous.Kind switch
        {
            LuaTokenKind.Symbol => previous.Symbol is ';' || (!isBracket && previous.Symbol is ')' or ']' or '}' or 'l'),
            LuaTokenKind.Keyword => LuaTokens.IsIn(StatementEnds, Bytes(previous)),
            _ => !isBracket,
        };
    }

    private void RewriteTargets(int at)
    {
        var targets = new List<(int First, List<int> Steps)>();
        while (true)
        {
            if (!IsName(at) && !(at < tokens.Count && tokens[at].Is('(')))
                return;
            var steps = new List<int>();
            targets.Add((at, steps));
            for (at = EndOfBrackets(at) + 1; EndOfStep(at) is { } end; at = end + 1)
                steps.Add(at);
            if (at >= tokens.Count || !(tokens[at].Is('=') || tokens[at].Is(',')))
                return;
            if (tokens[at++].Is('='))
                break;
        }
        foreach (var (first, steps) in targets)
        {
            // The last step leads to what is assigned, those before it to the value that has it.
            for (var i = steps.Count - 2; i >= 0 && MayGiveCopy(steps, i); i--)
            {
                if (!IsCall(steps[i]))
                    MakeWritable(first, steps[i]);
            }
        }
    }

    /// <summary>The last token of a field, an item or a call that follows a value here; null if none does.</summary>
    private int? EndOfStep(int at)
    {
        if (at >= tokens.Count)
            return null;
        if (tokens[at].Is('.') && IsName(at + 1))
            return at + 1;
        if (tokens[at].Is(':') && IsName(at + 1) && at + 2 < tokens.Count)
            return EndOfBrackets(at + 2);
        return tokens[at].Is('[') || IsCall(at) ? EndOfBrackets(at) : null;
    }

    private bool IsCall(int at) => tokens[at].Is('(') || tokens[at].Is('{') || tokens[at].Kind == LuaTokenKind.Literal;

    /// <summary>Whether a step may give a copy of a C# value, judging by the names; all other assignments stay as they are.</summary>
    private bool MayGiveCopy(List<int> steps, int i)
    {
        var step = steps[i];
        if (tokens[step].Is('.'))
            return IsFieldOf(ScriptCatalog.CopiedNames, step + 1) || IsCall(steps[i + 1]);
        var isLast = i == steps.Count - 2;
        return !isLast || IsFieldOf(ScriptCatalog.FieldNames, steps[^1] + 1) || (tokens[steps[^1]].Is('[') && (!tokens[step].Is('[') || IsFieldOf(ScriptCatalog.CopiedNames, step - 1)));
    }

    /// <summary>Puts what stands in front of a step into a call; its name is for the message if it has no fields.</summary>
    private void MakeWritable(int first, int step)
    {
        var last = step - 1;
        var name = IsName(last) ? $", \"{Encoding.Latin1.GetString(Bytes(tokens[last]))}\"" : "";
        var isField = last > first ? ", true" : "";
        edits.Add((tokens[first].Start, "__writable("));
        // Lua gives what was read last the line on which it ends, but that of the colon if a method follows.
        var end = tokens[step].Is(':') ? tokens[step].Start : tokens[last].End;
        edits.Add((end, name.Length > 0 ? $"{name}{isField})" : ")"));
    }

    private bool IsFieldOf(HashSet<string> names, int at) =>
        at > 0 && IsName(at) && tokens[at - 1].Is('.') && LuaTokens.IsIn(names.GetAlternateLookup<ReadOnlySpan<char>>(), Bytes(tokens[at]));

    private bool IsName(int at) => at < tokens.Count && tokens[at].Kind == LuaTokenKind.Name;

    /// <summary>The token that closes the bracket here; for any other token, itself.</summary>
    private int EndOfBrackets(int at)
    {
        var depth = 0;
        for (var i = at; i < tokens.Count; i++)
        {
            if (tokens[i].Is('(') || tokens[i].Is('[') || tokens[i].Is('{'))
                depth++;
            else if (tokens[i].Is(')') || tokens[i].Is(']') || tokens[i].Is('}'))
                depth--;
            if (depth == 0)
                return i;
        }
        return tokens.Count - 1;
    }

    private ReadOnlySpan<byte> Bytes(LuaToken token) => code.AsSpan(token.Start, token.End - token.Start);

    private byte[] Apply(string head)
    {
        using var result = new MemoryStream(code.Length + 200);
        var copied = 0;
        foreach (var (at, text) in edits.Prepend((tokens[0].Start, head)).OrderBy(static edit => edit.Item1))
        {
            result.Write(code, copied, at - copied);
            result.Write(Encoding.Latin1.GetBytes(text));
            copied = at;
        }
        result.Write(code, copied, code.Length - copied);
        return result.ToArray();
    }
}
