/*
 * Prepares the parameters and layers of a controller for playback and finds parameters by the hash
 * of their name. Reading Graph links the controller if that hasn't happened yet and logs the
 * problems; validation runs the same linking with its own reporter. FindParameter relies on the
 * index that Link fills, and gives −1 for every name before that.
 */
namespace Engine;

/// <summary>Layered state machines that choose clips by parameters. It must not change once an animator has used it.</summary>
public sealed class AnimatorController : AnimatorControllerAsset, IValidatedAsset
{
    public AnimatorParameter[] Parameters = [];
    public AnimatorLayer[] Layers = [];

    private readonly Dictionary<int, int> parameterIndices = [];
    private bool isLinked;

    internal override AnimatorController Graph
    {
        get
        {
            if (!isLinked)
                Link(LogProblem);
            return this;
        }
    }

    void IValidatedAsset.Validate(Action<string> report) => Link(report);

    /// <summary>The index of a parameter, or −1.</summary>
    internal int FindParameter(int nameHash) => parameterIndices.TryGetValue(nameHash, out var index) ? index : -1;

    internal int FindParameter(string name, Action<string> report)
    {
        var index = FindParameter(Animator.StringToHash(name));
        if (index < 0)
            report($"there is no parameter '{name}'");
        return index;
    }

    /// <summary>Files may say null for a list, and items that couldn't be read are null.</summary>
    internal static T[] WithoutNulls<T>(T[]? items) where T : class => [.. (items ?? []).OfType<T>()];

    private void LogProblem(string problem) => Log.Warning($"The controller '{Name}': {problem}.");

    private void Link(Action<string> report)
    {
        // Set first, so that reading Graph during the linking returns at once instead of starting
        // over.
        isLinked = true;
        var problems = new List<string>();
        Parameters = WithoutNulls(Parameters);
        Layers = WithoutNulls(Layers);
        for (var i = 0; i < Parameters.Length; i++)
        {
            // Indices refer to the array without nulls. If positions 0 and 3 have the same hash,
            // lookups find 0.
            if (!parameterIndices.TryAdd(Parameters[i].NameHash, i))
                problems.Add($"there are two parameters called '{Parameters[i].Name}'");
        }

        var behaviourCount = 0;
        foreach (var layer in Layers)
        {
            layer.Link(this, problems.Add);
            foreach (var state in layer.States)
            {
                // A running offset across all layers: states with 2, 0 and 3 behaviours get 0, 2
                // and 2.
                state.FirstBehaviour = behaviourCount;
                behaviourCount += state.Behaviours.Length;
            }
        }

        foreach (var problem in problems.Distinct())
            report(problem);
    }
}
