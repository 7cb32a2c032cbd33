namespace Brennik;

/// <summary>A load that a coroutine can wait for. Afterwards it has a result or an <see cref="Error"/>.</summary>
[ScriptOpen]
public abstract class WaitLoadAsset : WaitInstruction
{
    /// <summary>The error message; null while it runs and after success.</summary>
    public string? Error { get; private protected set; }

    public abstract bool StillWaiting { get; }

    public sealed override bool KeepWaiting => StillWaiting;

    /// <summary>The load needs no more steps.</summary>
    internal bool IsOver { get; private set; }

    /// <summary>Advances the load by one frame.</summary>
    internal void Step()
    {
        try
        {
            IsOver = !Update();
        }
        catch (Exception e)
        {
            Log.Exception(e);
            Fail(e.Message);
            IsOver = true;
        }
    }

    /// <returns>False once the load needs no more steps.</returns>
    private protected abstract bool Update();

    /// <summary>Fails the load; the first error wins.</summary>
    internal void Fail(string error) => Error ??= error;
}
