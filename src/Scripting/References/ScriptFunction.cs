namespace Scripting;

/// <summary>A Lua function that C# calls. An error in it arrives as a <see cref="ScriptException"/>.</summary>
public sealed class ScriptFunction : ScriptReference
{
    internal ScriptFunction(ScriptState state, int id)
        : base(state, id)
    {
    }

    public void Call()
    {
        using var call = Begin();
        call.Run();
    }

    public void Call<T>(T argument)
    {
        using var call = Begin();
        call.Push(argument);
        call.Run();
    }

    public void Call<T1, T2>(T1 first, T2 second)
    {
        using var call = Begin();
        call.Push(first);
        call.Push(second);
        call.Run();
    }

    public void Call<T1, T2, T3>(T1 first, T2 second, T3 third)
    {
        using var call = Begin();
        call.Push(first);
        call.Push(second);
        call.Push(third);
        call.Run();
    }

    /// <summary>Calls the function and returns its first result, or the type's default value if there is no result.</summary>
    public T Get<T>(params object?[] arguments)
    {
        using var call = Begin();
        call.Spread(arguments);
        call.Run(results: 1);
        return call.Result<T>();
    }

    /// <summary>Begins a call whose arguments and results are handled one by one.</summary>
    public ScriptInvocation Begin() => new(this);
}
