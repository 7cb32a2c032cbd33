namespace Engine;

/// <summary>
/// Frees the programs that nothing has drawn with for the longest time, once there are many. Each combination of quality settings and effects
/// has programs of its own, and a driver may keep megabytes for each.
/// </summary>
internal static class ProgramCache
{
    /// <summary>Once more are compiled than this, a quarter of them may go.</summary>
    private const int MaxPrograms = 256;

    /// <summary>A program that was used within so many seconds stays, however many there are: to compile it again in play would be a hitch.</summary>
    private const float MinIdleSeconds = 300f;

    private static readonly List<WeakReference<ShaderProgram>> Programs = [];

    public static void Add(ShaderProgram program)
    {
        Programs.Add(new WeakReference<ShaderProgram>(program));
        if (Programs.Count > MaxPrograms)
            Trim(MaxPrograms * 3 / 4, Time.UnscaledNow - MinIdleSeconds);
    }

    /// <summary>Frees the least recently used programs.</summary>
    /// <param name="count">How many stay, if so many can go.</param>
    /// <param name="lastUse">Those used later than at this time stay.</param>
    internal static void Trim(int count, float lastUse)
    {
        Programs.RemoveAll(static entry => !entry.TryGetTarget(out var program) || program.IsReleased);
        var idle = new List<ShaderProgram>();
        foreach (var entry in Programs)
        {
            // What was compiled ahead of its first use still waits for it, and the error shader's program is lent to others.
            if (entry.TryGetTarget(out var program) && program.LastUse > 0 && program.LastUse <= lastUse && !ReferenceEquals(program.Owner, Shader.Error))
                idle.Add(program);
        }
        idle.Sort(static (a, b) => a.LastUse.CompareTo(b.LastUse));
        foreach (var program in idle.Take(Programs.Count - count))
            program.Dispose();
    }
}
