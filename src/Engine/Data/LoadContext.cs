namespace Engine;

/// <summary>The context of a deserialization: resolves references and collects problems.</summary>
internal abstract class LoadContext
{
    private readonly HashSet<string> reported = [];

    /// <summary>Resolves a reference; null if there is no such object.</summary>
    /// <param name="link">What the file calls it.</param>
    /// <param name="type">The class of the object.</param>
    /// <param name="position">The offset of the reference in the binary data.</param>
    public abstract EngineObject? Follow(string link, Type type, int position);

    /// <summary>Reports data that does not match the program's classes; each message is reported once per file.</summary>
    /// <param name="position">The offset in the binary data.</param>
    /// <param name="problem">A sentence without its full stop.</param>
    public void Report(int position, string problem)
    {
        if (reported.Add(problem))
            OnProblem(position, problem);
    }

    protected abstract void OnProblem(int position, string problem);
}
