namespace Scripting;

/// <summary>
/// A C# reference to a Lua value. Once its state is closed, every use throws a clear error and disposing does
/// nothing.
/// </summary>
public class ScriptReference : IDisposable
{
    internal ScriptReference(ScriptState state, int id)
    {
        State = state;
        Id = id;
    }

    ~ScriptReference() => Release();

    public ScriptState State { get; }

    /// <summary>False once the state was closed or this reference was disposed.</summary>
    public bool IsAlive => Id != 0 && State.IsAlive;

    /// <summary>The value's registry reference; 0 once it has been released.</summary>
    internal int Id { get; private set; }

    /// <summary>Releases the value; Lua may collect it after the state's next collect step.</summary>
    public void Dispose()
    {
        Release();
        GC.SuppressFinalize(this);
    }

    /// <summary>The references to release along with this object.</summary>
    private protected virtual ReleaseQueue.Entry Entry => new(Id);

    // This may run on the finaliser thread.
    private void Release()
    {
        if (IsAlive)
            State.ReleaseQueue.Add(Entry);
        Id = 0;
    }
}
