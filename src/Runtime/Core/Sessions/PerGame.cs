namespace Brennik;

/// <summary>State of the running game. It is made at its first use, and after a restart anew. A disposable value is disposed with its game.</summary>
public sealed class PerGame<T>(Func<T> create)
{
    private T? value;
    private bool exists;

    /// <summary>Begins as null, zero or false.</summary>
    public PerGame()
        : this(static () => default!)
    {
    }

    public T Value
    {
        get => exists ? value! : Value = create();
        set
        {
            if (!exists)
                GameSession.Join(End);
            exists = true;
            this.value = value;
        }
    }

    private void End()
    {
        var ended = value;
        (value, exists) = (default, false);
        (ended as IDisposable)?.Dispose();
    }
}
