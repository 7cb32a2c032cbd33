using SrpEngine.LOD;
using SrpEngine.PVS;

namespace SrpEngine.DynLOD;

/// <summary>The base of the cullers that park objects under a back root, usually an inactive one, while they can't be seen.</summary>
public abstract class ParkingCulling(GameObject cullingRoot, GameObject cullingRootBack) : ILODCulling
{
    /// <summary>The objects with their scene object indices. They are looked up once, since parking shifts the child indices.</summary>
    private protected readonly List<(Transform Transform, int SceneIndex)> objects = [];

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
    private protected void GatherRendererInfos(SRPSceneData? sceneData, List<int> keys, Func<Transform, string?> findProblem)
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
            objects.Add((transform!, sceneIndex));
        }
    }

    /// <summary>The cells of the scene that holds the objects.</summary>
    private protected SRPSceneOcclusionCulling? FindCells() => SRPSceneOcclusionCulling.Find(cullingRoot.OrNull()?.Scene);

    /// <summary>Moves an object between the two roots, keeping its local position. One that a script has put elsewhere stays there.</summary>
    /// <returns>Whether it moved.</returns>
    private protected bool SetParked(int index, bool isParked)
    {
        var (transform, root) = (objects[index].Transform, isParked ? cullingRootBack : cullingRoot);
        var origin = isParked ? cullingRoot : cullingRootBack;
        if (transform == null || root == null || origin == null || transform.Parent != origin.Transform)
            return false;
        var localPosition = transform.LocalPosition;

        // Under an inactive root a fire would go out, and be lit again on its return even if a script had put it out.
        var fires = transform.GetComponentsInChildren<ParticleSystem>();
        foreach (var fire in fires)
            fire.KeepStateOnDisable = true;
        transform.SetParent(root.Transform);
        foreach (var fire in fires)
            fire.KeepStateOnDisable = false;
        transform.LocalPosition = localPosition;
        return true;
    }
}
