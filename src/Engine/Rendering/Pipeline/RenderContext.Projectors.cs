namespace Engine;

// Drawing projectors over the opaque scene.
public sealed partial class RenderContext
{
    private const int SidePlanes = 4;

    private static readonly int ProjectionMatrixId = Shader.Id("_ProjectionMatrix");

    private readonly CullingResults receivers = new();

    /// <summary>Draws the receivers of each self-drawing projector again, with its material.</summary>
    /// <param name="results">What the camera sees.</param>
    /// <param name="settings">The settings of the opaque pass; their tags choose the receivers.</param>
    /// <param name="filter">The filter of the opaque pass.</param>
    public void DrawProjectors(CullingResults results, DrawSettings settings, in DrawFilter filter)
    {
        settings.ObjectData = ObjectData.None;
        settings.OverridePass = 0;
        foreach (var projector in Projector.All)
        {
            var material = projector.Material;
            if (!projector.DrawsItself || material == null || (results.Parameters.CullingMask & 1u << projector.GameObject.Layer) == 0)
                continue;
            receivers.FindRenderers(ReceiverParameters(projector, results.Parameters));
            material.SetMatrix(ProjectionMatrixId, projector.WorldToTexture);
            settings.OverrideMaterial = material;
            DrawRenderers(receivers, settings, filter);
        }
    }

    /// <summary>Culls by the projector's frustum and the side planes of the camera's.</summary>
    private static CullingParameters ReceiverParameters(Projector projector, in CullingParameters camera)
    {
        var parameters = new CullingParameters { CullingMask = camera.CullingMask & ~projector.IgnoreLayers };
        parameters.SetPlanes(projector.Projection * projector.WorldToProjector);
        for (var i = 0; i < Math.Min(camera.PlaneCount, SidePlanes); i++)
            parameters.SetPlane(parameters.PlaneCount++, camera.GetPlane(i));
        return parameters;
    }
}
