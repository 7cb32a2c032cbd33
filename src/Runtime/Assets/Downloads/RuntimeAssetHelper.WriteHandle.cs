namespace Brennik;

public static partial class RuntimeAssetHelper
{
    /// <summary>A file that is being written bit by bit.</summary>
    [ScriptType]
    public readonly struct WriteHandle
    {
        private readonly Routine? co;

        [ScriptMember]
        public WriteHandle()
        {
        }

        [ScriptMember] public WriteHandle(Routine co) => this.co = co;

        /// <summary>Gives the file up: its callback never comes, and what was there before stays.</summary>
        [ScriptMember] public void Stop() => co?.Stop();
    }
}
