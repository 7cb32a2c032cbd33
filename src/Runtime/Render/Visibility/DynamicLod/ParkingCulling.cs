using SrpEngine.LOD;
using SrpEngine.PVS;

namespace SrpEngine.DynLOD;

/// <summary>The base of the cullers that park objects under a back root, usually an inactive one, while they can't be seen.</summary>
public abstract class ParkingCulling(GameObject cullingRoot, GameObject cullingRootBack) : ILODCulling
{
    /// <summary>Metres that an object may stray from its baked bounds before they and the visibility cells no longer describe it.</summary>
    private const float Reach = 3f;

    /// <summary>They are looked up once, since parking shifts the child indices.</summary>
    private protected readonly List<Entry> objects = [];

    public abstract void Culling(PipelineContext pipelineContext);

    public string GetName() => GetType().Name;

    public void SetDirty()
    {
        // Nothing is derived from the settings: they are read at each run.
    }

    /// <summary>Brings all objects back. The culler can run again afterwards.</summary>
    public virtual void Dispose()
    {
        for (var i = 0; i < objects.Count; i++)
            SetParked(i, false);
    }

    /// <summary>Looks the objects up, and stops at the first that is missing or that the check refuses.</summary>
    /// <param name="bounds">The world bounds that the objects stay within; their present positions if null.</param>
    private protected void GatherRendererInfos(SRPSceneData? sceneData, List<int> keys, List<Bounds>? bounds, Func<Transform, string?> findProblem)
    {
        if (sceneData == null)
        {
            SceneLodCulling.LogError(SceneLodCulling.MissingSceneData);
            return;
        }
        foreach (var key in keys)
        {
            var sceneIndex = sceneData.GetTransform(key, cullingRoot.Transform, out var transform);
            if ((transform == null ? SceneLodCulling.MissingTransform : findProblem(transform)) is { } problem)
            {
                SceneLodCulling.LogError(problem);
                return;
            }
            objects.Add(new Entry(transform!, transform!.Parent!, sceneIndex, bounds?[objects.Count] ?? new Bounds(transform.Position, default)));
        }
    }

    /// <summary>The cells of the scene that holds the objects.</summary>
    private protected SRPSceneOcclusionCulling? FindCells() => SRPSceneOcclusionCulling.Find(cullingRoot.OrNull()?.Scene);

    /// <summary>Where an object is, or would be if it weren't parked. Scripts may have moved it, or the whole map.</summary>
    /// <param name="bounds">The baked bounds, or bounds of that size around an object that has left them.</param>
    /// <returns>Whether the baked data still describes it.</returns>
    private protected bool Locate(int index, out Bounds bounds)
    {
        var (transform, home, _, baked) = objects[index];
        bounds = baked;
        if (transform == null || home == null)
            return true;
        var position = home.PointToWorld(transform.LocalPosition);
        if (baked.SquaredDistance(position) <= Reach * Reach)
            return true;
        bounds.Center = position;
        return false;
    }

    /// <summary>Moves an object to the back root or home, keeping its local position. One that a script has put elsewhere stays there.</summary>
    /// <returns>Whether it moved.</returns>
    private protected bool SetParked(int index, bool isParked)
    {
        var (transform, home, _, _) = objects[index];
        if (transform == null || home == null || cullingRootBack == null)
            return false;
        var (origin, target) = isParked ? (home, cullingRootBack.Transform) : (cullingRootBack.Transform, home);
        if (transform.Parent != origin)
            return false;
        var localPosition = transform.LocalPosition;

        // Under an inactive root a fire would go out, and be lit again on its return even if a script had put it out.
        var fires = transform.GetComponentsInChildren<ParticleSystem>();
        foreach (var fire in fires)
            fire.KeepStateOnDisable = true;
        transform.SetParent(target);
        foreach (var fire in fires)
            fire.KeepStateOnDisable = false;
        transform.LocalPosition = localPosition;
        return true;
    }

    /// <param name="Home">The parent that it was found under.</param>
    private protected sealed record Entry(Transform Transform, Transform Home, int SceneIndex, Bounds Bounds);
}
