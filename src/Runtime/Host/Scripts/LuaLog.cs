using System.Text;
using Scripting;

namespace Brennik;

/// <summary>The scripts' logging functions: <c>print_log</c>, <c>c_print</c>, <c>print_warning</c> and <c>print_error</c>.</summary>
internal static class LuaLog
{
    private const string Gap = "    ";
    private const int MaxTableDepth = 4;

    private static readonly StringBuilder Line = new(256);

    public static void Register(ScriptState state)
    {
        Add("print_log", static text => Log.Info(text));
        Add("c_print", static text => Log.Info(text));
        Add("print_warning", static text => Log.Warning(text));
        Add("print_error", static text => Log.Error(text));

        void Add(string name, Action<string> write) => state.SetFunction(name, stack =>
        {
            Line.Clear();
            for (int i = 1, count = stack.Count; i <= count; i++)
            {
                if (i > 1)
                    Line.Append(Gap);
                Append(stack, i, depth: 0);
            }
            write(Line.ToString());
            return 0;
        });
    }

    private static void Append(ScriptStack stack, int index, int depth)
    {
        switch (stack.TypeOf(index))
        {
            case LuaType.String or LuaType.Number:
                Line.Append(stack.Text(index));
                break;
            case LuaType.Nil or LuaType.None:
                Line.Append("nil");
                break;
            case LuaType.Boolean:
                Line.Append(stack.Bool(index) ? "true" : "false");
                break;
            case LuaType.Table:
                AppendTable(stack, index, depth);
                break;
            default:
                var address = stack.Address(index);
                Line.Append(address == 0 ? "nil" : $"{stack.TypeName(index)}:0x{address:X}");
                break;
        }
    }

    private static void AppendTable(ScriptStack stack, int index, int depth)
    {
        if (depth >= MaxTableDepth)
        {
            Line.Append("{...}");
            return;
        }
        var start = Line.Length;
        var pairs = new List<(string Name, string Text)>();
        stack.PushNil();
        while (stack.Next(index))
        {
            var value = stack.Count;
            Append(stack, value - 1, depth + 1);
            Line.Append(" = ");
            Append(stack, value, depth + 1);
            pairs.Add((stack.TypeOf(value - 1) == LuaType.String ? stack.Text(value - 1) : "", Line.ToString(start, Line.Length - start)));
            Line.Length = start;
            stack.Pop();
        }
        // Lua has strings in another order in each run. The sort is stable, so lists stay as they are.
        Line.Append('{').AppendJoin(", ", pairs.OrderBy(static pair => pair.Name, StringComparer.Ordinal).Select(static pair => pair.Text)).Append('}');
    }
}
