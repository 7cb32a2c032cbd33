using SrpEngine.Modules;

namespace SrpEngine.PVS;

/// <summary>Lets a visibility set switch a whole scene object.</summary>
public sealed class PVSRenderer(BaseSRPSceneObject sceneObj)
{
    public void SetActive(bool active) => sceneObj.IsOcclusionCulled = !active;
}
