using Scripting;

namespace Brennik;

/// <summary>A table that outlives its scripts, as bytes. It may hold numbers, strings, booleans, vectors, colours and such tables.</summary>
internal sealed class StoredTable
{
    private const string Buffer = "local buffer = require('string.buffer').new({ metatable = { Vector2, Vector3, Vector4, Quaternion, Color } })\n";

    private readonly ScriptBytes content;

    /// <exception cref="ScriptException">It holds something else.</exception>
    public StoredTable(ScriptTable table) =>
        content = new ScriptBytes(Call<byte[]>(table.State, "return function(value) return buffer:encode(value):get() end", table));

    public object? Read(ScriptState scripts) => Call<object>(scripts, "return function(bytes) return buffer:set(bytes):decode() end", content);

    private static T Call<T>(ScriptState scripts, string function, object argument) => ((ScriptFunction)scripts.Run(Buffer + function)!).Get<T>(argument);
}
