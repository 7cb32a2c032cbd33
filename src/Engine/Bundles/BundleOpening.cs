namespace Engine;

/// <summary>A bundle file that is being opened.</summary>
[ScriptType("Engine.BundleOpening")]
public sealed class BundleOpening : AsyncOperation
{
    internal BundleOpening()
    {
    }

    /// <summary>None until it is done, and if the file is no bundle.</summary>
    [ScriptMember] public Bundle? Bundle { get; private set; }

    internal void Finish(Bundle? bundle, string? error)
    {
        Bundle = bundle;
        Finish(error);
    }
}
