using SrpEngine;

/// <summary>Draws a mesh with a material in place of the scene's sky.</summary>
public sealed class QZAtmoSpheric : Behaviour, ISkybox
{
    public Mesh? _mesh;
    public Material? _material;

    private readonly Override<ISkybox?> skybox = new(Features.SkyboxState);

    public void Draw(PipelineContext pipelineContext) => SkyMeshes.Draw(pipelineContext, _mesh, _material);

    protected override void OnEnable() => skybox.Set(this);

    protected override void OnDisable() => skybox.Clear();
}
