namespace Brennik;

public static partial class RuntimeAssetHelper
{
    /// <summary>A file that is being written incrementally.</summary>
    [ScriptType(HasNew = true)]
    public readonly struct WriteHandle
    {
        private readonly Routine? co;

        [ScriptMember] public WriteHandle(Routine co) => this.co = co;

        /// <summary>Cancels the write: the callback is never called, and the old file stays.</summary>
        [ScriptMember] public void Stop() => co?.Stop();
    }
}
