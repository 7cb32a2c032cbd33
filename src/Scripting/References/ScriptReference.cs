namespace Scripting;

/// <summary>
/// A Lua value that C# keeps. It knows its state: once that is closed, every use raises a clear error and letting go does
/// nothing.
/// </summary>
public class ScriptReference : IDisposable
{
    internal ScriptReference(ScriptState state, int id)
    {
        State = state;
        Id = id;
    }

    ~ScriptReference() => LetGo();

    public ScriptState State { get; }

    /// <summary>False once the state was closed or this reference was disposed.</summary>
    public bool IsAlive => Id != 0 && State.IsAlive;

    /// <summary>The value's place in the registry; 0 once it was let go.</summary>
    internal int Id { get; private set; }

    /// <summary>Lets go of the value; Lua may collect it after the state's next collect step.</summary>
    public void Dispose()
    {
        LetGo();
        GC.SuppressFinalize(this);
    }

    /// <summary>What has to be let go.</summary>
    private protected virtual Releases.Note Note => new(Id);

    // This may be the thread of the finalisers.
    private void LetGo()
    {
        if (IsAlive)
            State.Releases.Add(Note);
        Id = 0;
    }
}
