namespace Engine;

/// <summary>The asynchronous opening of a bundle file.</summary>
[ScriptType("Engine.BundleOpenRequest")]
public sealed class BundleOpenRequest : AsyncOperation
{
    internal BundleOpenRequest()
    {
    }

    /// <summary>Null until it is done, and if the file is not a bundle.</summary>
    [ScriptMember] public Bundle? Bundle { get; private set; }

    internal void Finish(Bundle? bundle, string? error)
    {
        Bundle = bundle;
        Finish(error);
    }
}
