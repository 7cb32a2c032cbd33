namespace Scripting;

/// <summary>The 64-bit integers that scripts write as 5LL or 5ULL. Lua's C interface has no functions for them, Lua has.</summary>
internal sealed class Integers(ScriptState state)
{
    public bool IsInteger(ScriptStack stack, int index, out bool isSigned)
    {
        using var call = new ScriptInvocation(state);
        var l = stack.Pointer;
        Lua.RawGetIndex(l, Lua.Registry, (int)RegistryKey.Width);
        Lua.PushCopy(l, index);
        call.Run(results: 1);
        var width = Lua.ToNumber(l, -1);
        isSigned = width == 1.0;
        return width != 0.0;
    }

    public void Push(ScriptStack stack, long value, bool isSigned)
    {
        var l = stack.Pointer;
        stack.PushNil();
        var index = stack.Count;
        using var call = new ScriptInvocation(state);
        Lua.RawGetIndex(l, Lua.Registry, (int)RegistryKey.Wide);
        Lua.PushNumber(l, isSigned ? (int)(value >> 32) : (uint)(value >> 32));
        Lua.PushNumber(l, (uint)value);
        stack.Push(!isSigned);
        call.Run(results: 1);
        Lua.Replace(l, index);
    }
}
