namespace SrpEngine.Modules;

/// <summary>Hides a culled object's mesh renderer and leaves the object itself active.</summary>
public sealed class SRPMeshSceneObject(GameObject go) : BaseSRPSceneObject(go)
{
    private const RenderingLayerMask CameraLayers = RenderingLayerMask.Default | RenderingLayerMask.DefaultMidLod
        | RenderingLayerMask.DefaultLimitInPQ | RenderingLayerMask.DefaultLimitInGQ | RenderingLayerMask.DefaultLimitInNQ;

    private readonly MeshRenderer? renderer = go.GetComponent<MeshRenderer>();
    private readonly OverrideSet culled = new();

    protected override void UpdateActive()
    {
        if (!IsCulled)
        {
            culled.Clear();
        }
        else if (renderer != null)
        {
            culled.Set(Renderer.LayersState, renderer, new RenderingLayers((uint)CameraLayers));
            culled.Set(Renderer.HiddenState, renderer, Views.All);
        }
    }
}
