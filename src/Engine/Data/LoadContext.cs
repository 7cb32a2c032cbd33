namespace Engine;

/// <summary>What saved data is read for: finds what its references mean and takes note of what doesn't fit.</summary>
internal abstract class LoadContext
{
    private readonly HashSet<string> reported = [];

    /// <summary>The object that a reference means, or none.</summary>
    public abstract EngineObject? Follow(string link, Type type);

    /// <summary>Something in the data doesn't fit the program. Said once for each file, however often it occurs.</summary>
    /// <param name="place">Where in the data.</param>
    /// <param name="problem">A sentence without its full stop.</param>
    public void Report(int place, string problem)
    {
        if (reported.Add(problem))
            OnProblem(place, problem);
    }

    protected abstract void OnProblem(int place, string problem);
}
