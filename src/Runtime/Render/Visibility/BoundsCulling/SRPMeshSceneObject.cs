namespace SrpEngine.Modules;

/// <summary>Hides a culled object's mesh renderer and leaves the object itself active.</summary>
public sealed class SRPMeshSceneObject : BaseSRPSceneObject
{
    private const RenderingLayerMask CameraLayers = RenderingLayerMask.Default | RenderingLayerMask.DefaultMidLod
        | RenderingLayerMask.DefaultLimitInPQ | RenderingLayerMask.DefaultLimitInGQ | RenderingLayerMask.DefaultLimitInNQ;

    private readonly MeshRenderer? renderer;
    private readonly uint originalLayerMask;

    public SRPMeshSceneObject(GameObject go) : base(go)
    {
        renderer = go.GetComponent<MeshRenderer>();
        originalLayerMask = renderer != null ? renderer.RenderingLayerMask : 0;
    }

    protected override void UpdateActive()
    {
        if (renderer == null)
            return;
        renderer.RenderingLayerMask = IsCulled ? renderer.RenderingLayerMask & ~(uint)CameraLayers : originalLayerMask;
        renderer.ForceRenderingOff = IsCulled;
    }
}
