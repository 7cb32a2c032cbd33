using SrpEngine;

/// <summary>Draws another object's mesh with a material in place of the scene's sky.</summary>
public sealed class QZPruSkyBox : Behaviour, ISkybox
{
    public GameObject? SkyDome;
    public Material? _newMaterial;

    private readonly Override<ISkybox?> skybox = new(Features.SkyboxState);
    private Mesh? _mesh;

    public void Draw(PipelineContext pipelineContext)
    {
        _mesh = _mesh.OrNull() ?? SkyMeshes.Find(SkyDome);
        SkyMeshes.Draw(pipelineContext, _mesh, _newMaterial);
    }

    protected override void OnEnable() => skybox.Set(this);

    protected override void OnDisable() => skybox.Clear();
}
