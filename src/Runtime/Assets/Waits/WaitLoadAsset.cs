namespace Brennik;

/// <summary>A load that a routine can wait for. Afterwards it has a result or an <see cref="Error"/>.</summary>
[ScriptOpen]
public abstract class WaitLoadAsset : WaitInstruction
{
    /// <summary>What went wrong; none while it runs and after success.</summary>
    public string? Error { get; private protected set; }

    public abstract bool StillWaiting { get; }

    public sealed override bool KeepWaiting => StillWaiting;

    /// <summary>The load needs no more steps.</summary>
    internal bool IsOver { get; private set; }

    /// <summary>Does the load's work of one frame.</summary>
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

    /// <summary>Ends a load that won't get its bundle any more.</summary>
    internal void Fail(string error) => Error ??= error;
}
