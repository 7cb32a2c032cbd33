namespace Engine;

/// <summary>State of the running game. It is made at its first use, and after a restart anew.</summary>
/// <param name="create">Makes the value.</param>
/// <param name="release">Runs on the value when its game ends. A disposable one is disposed without that.</param>
public sealed class PerGame<T>(Func<T> create, Action<T>? release = null)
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
        var ended = value!;
        (value, exists) = (default, false);
        if (release is not null)
            release(ended);
        else
            (ended as IDisposable)?.Dispose();
    }
}
