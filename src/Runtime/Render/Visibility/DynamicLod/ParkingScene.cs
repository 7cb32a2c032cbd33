using SrpEngine.LOD;

namespace SrpEngine.DynLOD;

/// <summary>The base of the scene components that run a <see cref="ParkingCulling"/> while they are enabled.</summary>
public abstract class ParkingScene : Behaviour
{
    public SRPSceneData? sceneData;

    private ParkingCulling? culling;

    /// <returns>Null if a root or the data is missing.</returns>
    private protected abstract ParkingCulling? CreateCulling();

    protected override void OnEnable()
    {
        culling ??= CreateCulling();
        if (culling is null)
            SceneLodCulling.LogError($"[SceneLOD] The {GetType().Name} of '{Name}' needs its data and both roots.");
        else
            LODs.Instance.AddLodCulling(culling);
    }

    protected override void OnDisable()
    {
        if (culling is null)
            return;
        LODs.Instance.RemoveLodCulling(culling);

        // The objects return when the component alone is switched off or destroyed. A hierarchy that is going away must not change.
        if (!Enabled || (IsDying && !GameObject.IsDying))
            culling.Dispose();
    }
}
