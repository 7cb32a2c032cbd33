using SrpEngine;

/// <summary>A dome of ray-marched clouds around the main camera. Its object also has a <see cref="QZCloudObj"/>.</summary>
public sealed class QZCloudCS : Behaviour
{
    private const int GroupSize = 8;

    /// <summary>A square, tiling noise texture from which the kernel makes the clouds' shapes.</summary>
    public Texture2D? cpuBaseNoise;

    /// <summary>Has the kernel "CSBaseNoiseMain"; a scene that names none gets the program's own.</summary>
    public ComputeShader? noiseCompute = ComputeShader.Find("Brennik/CloudNoise");

    /// <summary>Shows the generated noise, for authors.</summary>
    public Material? testMat;

    private RenderTexture? _baseNoiseTexture;
    private QZCloudFeature? featuresClouds;

    protected override void OnEnable()
    {
        SkyMeshes.UseHemisphere(GameObject);
        if (_baseNoiseTexture == null && cpuBaseNoise != null && noiseCompute != null)
            GenerateBaseNoise(cpuBaseNoise, noiseCompute);
        if (GameObject.GetComponent<QZCloudObj>().OrNull() is not { } clouds)
            return;
        clouds._baseNoiseTexture = _baseNoiseTexture;
        featuresClouds ??= new QZCloudFeature(clouds);
        Features.Instance.AddFeature(featuresClouds, CameraTagFlag.MainCamera, SrpEngine.PassEvent.AfterRenderingOpaques, isExecuteInEditMode: true);
    }

    protected override void OnDisable()
    {
        if (featuresClouds is not null)
            Features.Instance.RemoveFeature(featuresClouds);
    }

    protected override void OnDestroy()
    {
        featuresClouds?.ReleaseBuffers();
        SkyMeshes.Discard(ref _baseNoiseTexture);
    }

    protected override void OnFrame() => SkyMeshes.FollowMainCamera(Transform);

    private void GenerateBaseNoise(Texture2D source, ComputeShader shader)
    {
        var size = source.Width;
        _baseNoiseTexture = new RenderTexture(new RenderTextureDescriptor(size, size, RenderTextureFormat.ARGB32) { Linear = true, RandomWrite = true })
        {
            Name = "baseNoise",
            WrapMode = TextureWrapMode.Repeat,
            FilterMode = FilterMode.Trilinear,
        };
        testMat.OrNull()?.MainTexture = _baseNoiseTexture;
        var kernel = shader.FindKernel("CSBaseNoiseMain");
        shader.SetFloat(Shader.Id("_TextureDim"), size);
        // The program's random numbers, so that a seeded run shows the same clouds.
        shader.SetFloat(Shader.Id("_Seed"), RandomNumbers.Range(0, 1000));
        shader.SetTexture(kernel, Shader.Id("_CPUBase"), source);
        shader.SetTexture(kernel, Shader.Id("_Base"), _baseNoiseTexture);
        var groups = (size + GroupSize - 1) / GroupSize;
        shader.Dispatch(kernel, groups, groups, 1);
    }
}
