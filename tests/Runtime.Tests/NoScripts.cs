using Scripting;

namespace Runtime.Tests;

/// <summary>The loader of a Lua state that only runs code given as a string.</summary>
internal sealed class NoScripts : ScriptLoader
{
    public override byte[]? Read(string name) => null;
}
