namespace Engine;

/// <summary>A graphic that draws nothing but is hit by raycasts over its whole rectangle.</summary>
public class RaycastArea : Graphic
{
    public override Material? MaterialForRendering => null;

    public override Texture? MainTexture => null;

    protected override void PopulateMesh(UiMeshBuilder mesh) => mesh.Clear();
}
