using System.Text;

namespace Scripting;

/// <summary>
/// Makes assignments such as <c>transform.Position.x = 5</c> reach the object. Reading the property gives a copy, so without this
/// the copy alone would change, and nobody would notice.
/// </summary>
/// <remarks>
/// The target becomes <c>valueOf(transform, "Position").x</c>, where binding.lua's function returns something that assigns back. For
/// Lua tables it returns the field itself, so they behave as before.
/// </remarks>
internal sealed class ValueWrites
{
    // Taken from the string library, which is there whatever the script's environment is.
    private const string Head = "local __valueOf, __resultOf = (\"\").__valueOf, (\"\").__resultOf ";

    /// <summary>The keywords behind which a statement can begin: those that open a block, and those that end an expression or statement.</summary>
    private static readonly HashSet<string>.AlternateLookup<ReadOnlySpan<char>> StatementEnds =
        new HashSet<string>(["do", "then", "else", "repeat", "end", "nil", "true", "false", "break"]).GetAlternateLookup<ReadOnlySpan<char>>();

    /// <summary>A step from a value to one of its fields or items.</summary>
    /// <param name="First">The token "." or "[".</param>
    /// <param name="Last">The name or "]".</param>
    private readonly record struct Step(int First, int Last);

    private readonly byte[] code;
    private readonly List<LuaToken> tokens;
    private readonly List<(int At, int Length, string Text)> edits = [];

    private ValueWrites(byte[] code)
    {
        this.code = code;
        tokens = LuaTokens.Of(code);
    }

    /// <summary>Returns the code with all such assignments rewritten, on the same lines; null if it has none.</summary>
    public static byte[]? Rewrite(byte[] code)
    {
        const byte compiled = 0x1b;
        if (code.Length == 0 || code[0] is compiled or (byte)'#')
            return null;
        var writes = new ValueWrites(code);
        if (!writes.HasTargets())
            return null;
        for (var at = 0; at < writes.tokens.Count; at++)
        {
            if (writes.StartsStatement(at))
                writes.RewriteTargets(at);
        }
        return writes.edits.Count > 0 ? writes.Apply() : null;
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

    /// <summary>Whether a name begins a statement here. In an expression something would connect it with what stands before.</summary>
    private bool StartsStatement(int at)
    {
        if (tokens[at].Kind != LuaTokenKind.Name || at == 0)
            return at == 0;
        var previous = tokens[at - 1];
        return previous.Kind switch
        {
            LuaTokenKind.Symbol => previous.Symbol is ')' or ']' or '}' or ';' or 'l',
            LuaTokenKind.Keyword => LuaTokens.IsIn(StatementEnds, Bytes(previous)),
            _ => true,
        };
    }

    private void RewriteTargets(int at)
    {
        var targets = new List<(int First, int Call, List<Step> Steps)>();
        while (true)
        {
            var first = at;
            if (at >= tokens.Count || tokens[at].Kind != LuaTokenKind.Name)
                return;
            var steps = new List<Step>();
            var call = 0;
            for (at++; at < tokens.Count;)
            {
                if (tokens[at].Is('.') && IsName(at + 1))
                {
                    steps.Add(new Step(at, at + 1));
                    at += 2;
                }
                else if (tokens[at].Is('['))
                {
                    steps.Add(new Step(at, at = EndOfBrackets(at)));
                    at++;
                }
                else if (tokens[at].Is('(') || tokens[at].Is('{') || tokens[at].Kind == LuaTokenKind.Literal)
                {
                    // The steps so far lead to a function. A method's call begins with the colon.
                    call = at >= 2 && tokens[at].Is('(') && tokens[at - 2].Is(':') ? at - 2 : 0;
                    steps.Clear();
                    at = EndOfBrackets(at) + 1;
                }
                else if (tokens[at].Is(':') && IsName(at + 1))
                {
                    at += 2;
                }
                else
                {
                    break;
                }
            }
            if (at >= tokens.Count)
                return;
            targets.Add((first, call, steps));
            if (tokens[at].Is('='))
                break;
            if (!tokens[at].Is(','))
                return;
            at++;
        }
        foreach (var (first, call, steps) in targets)
            RewriteTarget(first, call, steps);
    }

    private void RewriteTarget(int first, int call, List<Step> steps)
    {
        // All but the last step lead to the value that is changed.
        if (steps.Count == 0 || (steps.Count == 1 && call == 0) || !MayChangeValue(steps, call))
            return;
        Insert(tokens[first].Start, "__valueOf(");
        if (call != 0)
        {
            Insert(tokens[first].Start, "__resultOf(");
            Replace(call, ", \"");
            Insert(tokens[call + 1].End, "\"");
            Replace(call + 2, tokens[call + 3].Is(')') ? "" : ", ");
        }
        var end = steps.Count > 1 ? tokens[steps[^2].Last].End : tokens[steps[0].First].Start;
        foreach (var step in steps[..^1])
        {
            var isItem = tokens[step.First].Is('[');
            Replace(step.First, isItem ? ", (" : ", \"");
            if (isItem)
                Replace(step.Last, ")");
            else
                Insert(tokens[step.Last].End, "\"");
        }
        Insert(end, ")");
    }

    /// <summary>Whether the names are those of C# values; all other assignments stay as they are.</summary>
    private bool MayChangeValue(List<Step> steps, int call)
    {
        var target = steps[^1];
        var isNamedValue = steps.Count > 1 && IsFieldOf(ScriptCatalog.CopiedNames, steps[^2].Last);
        var isItemOrResult = (steps.Count > 1 && tokens[steps[^2].First].Is('[')) || (steps.Count == 1 && call != 0);
        return isNamedValue || (isItemOrResult && IsFieldOf(ScriptCatalog.FieldNames, target.Last));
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

    private void Insert(int at, string text) => edits.Add((at, 0, text));

    private void Replace(int token, string text) => edits.Add((tokens[token].Start, tokens[token].End - tokens[token].Start, text));

    private byte[] Apply()
    {
        using var result = new MemoryStream(code.Length + 200);
        result.Write(Encoding.ASCII.GetBytes(Head));
        var copied = 0;
        foreach (var (at, length, text) in edits.OrderBy(static edit => edit.At))
        {
            result.Write(code, copied, at - copied);
            result.Write(Encoding.ASCII.GetBytes(text));
            copied = at + length;
        }
        result.Write(code, copied, code.Length - copied);
        return result.ToArray();
    }
}
