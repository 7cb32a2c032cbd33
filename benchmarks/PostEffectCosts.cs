using System.Numerics;
using QZPostProcessing;
using SrpEngine;

namespace Benchmarks;

/// <summary>What each post effect adds to a really drawn frame of the sample game's court, on both camera paths.</summary>
internal sealed class PostEffectCosts : Benchmark
{
    public override bool NeedsDisplay => true;

    public override bool NeedsRealDriver => true;

    private static GameObject Eye => Camera.Main!.GameObject;

    public override void Run()
    {
        var pipeline = LoadCourt();
        MeasurePipeline(pipeline);
        GraphicsSettings.PipelineAsset = null;
        MeasureBuiltInPath();
    }

    private static QelRenderPipelineAsset LoadCourt()
    {
        SampleAssets.OpenAll();
        Scenes.Load("court");
        var pipeline = SampleAssets.Load<QelRenderPipelineAsset>("pipeline.asset");
        pipeline.quality.isHDR = true;
        pipeline.postProcessing.scenePostProcessing = (PipelinePostProcessingSetting.PostProcessingFlag)127;
        (pipeline.postProcessing.bloomPrefilterSize, pipeline.postProcessing.bloomPyramidSize) = (RtDimensionSize.Percent50, 5);
        GraphicsSettings.PipelineAsset = pipeline;
        SRPEngine.StartUpEngine();
        Frame.Run();
        return pipeline;
    }

    private static double MeasureFrame() => Timing.Median(DrawToTheEnd, warmUpRuns: 4, runs: 15).Milliseconds;

    // Reading the screen waits for the rasteriser's threads.
    private static void DrawToTheEnd()
    {
        Frame.Run();
        Display.Screen.Read();
    }

    /// <summary>Reports what the components add to the frame, and removes them. The plain frame is measured each time, since timings drift.</summary>
    private static void Measure(string what, params Component[] components)
    {
        var withEffect = MeasureFrame();
        foreach (var component in components)
            EngineObject.DestroyNow(component);
        Report.AtMost($"  added by {what}", withEffect - MeasureFrame(), "ms");
    }

    private static void MeasureVolume<T>(string what, Action<T> setUp) where T : VolumeComponent, new()
    {
        var volume = Eye.AddComponent<Volume>();
        setUp(volume.Profile.Add<T>());
        Measure(what, volume);
    }

    private static void MeasureLayer<T>(string what, Action<T> setUp) where T : QZPostProcessEffectSettings
    {
        var settings = DataAsset.Create<T>();
        settings.enabled.Override(true);
        setUp(settings);
        var volume = Eye.AddComponent<QZPostProcessVolume>();
        volume.isGlobal = true;
        volume.profile.settings.Add(settings);
        Measure(what, volume, Eye.AddComponent<QZPostProcessLayer>());
    }

    private static void MeasureImageEffect<T>(string what, Action<T> setUp) where T : Component
    {
        var effect = Eye.AddComponent<T>();
        setUp(effect);
        Measure(what, effect);
    }

    private static void MeasurePipeline(QelRenderPipelineAsset pipeline)
    {
        Report.AtMost("the court under the pipeline", MeasureFrame(), "ms");
        MeasureVolume<Bloom>("bloom", static bloom => bloom.intensity.Override(1f));
        MeasureVolume<WhiteBalance>("grading", static balance => balance.temperature.Override(30f));
        MeasureVolume<Tonemapping>("tone mapping", static curve => curve.mode.Override(TonemappingMode.Neutral));
        MeasureVolume<Distortion>("the wave", static wave => wave.mode.Override(DistortionMode.Wave));
        MeasureVolume<RadiaBlur>("radial blur", static blur => blur.blurFactor.Override(0.04f));
        MeasureVolume<MotionBlur>("motion blur", static blur =>
        {
            blur.blurSpread.Override(0.4f);
            blur.waveStrength.Override(3f);
        });
        MeasureVolume<DepthOfField>("Gaussian depth of field", static blur =>
        {
            blur.mode.Override(DepthOfFieldMode.Gaussian);
            blur.gaussianEnd.Override(18f);
            blur.gaussianMaxRadius.Override(1.5f);
        });
        MeasureVolume<DepthOfField>("bokeh depth of field", static blur =>
        {
            blur.mode.Override(DepthOfFieldMode.Kernels);
            blur.focusDistance.Override(6f);
            blur.focalLength.Override(85f);
        });
        MeasureVolume<AmbientOcclusion>("occlusion at half size", static occlusion =>
        {
            occlusion.openSSAO.Override(true);
            occlusion.mode.Override(RtDimensionSize.Percent50);
            occlusion.radius.Override(0.6f);
            occlusion.intensity.Override(0.8f);
        });

        var antiAliasing = DataAsset.Create<TAAPassSetting>();
        antiAliasing.feedback.Override(0.9f);
        antiAliasing.rtSize.Override(RtDimensionSize.Full);
        antiAliasing.quality = 1;
        pipeline.srpFeaturesSetting.components.InsertRange(0, [antiAliasing, DataAsset.Create<CameraSettingPassSetting>()]);
        Measure("temporal anti-aliasing", new GameObject().AddComponent<TAAFeature>());
    }

    private static void MeasureBuiltInPath()
    {
        Report.AtMost("the court on the built-in path", MeasureFrame(), "ms");
        MeasureLayer<QZBloom>("the layer stack with bloom", static bloom =>
        {
            bloom.intensity.Override(3f);
            bloom.anamorphicRatio.Override(4);
            bloom.diffusion.Override(3);
        });
        MeasureLayer<QZColorGrading>("the layer stack with grading", static grading => grading.temperature.Override(30f));
        MeasureLayer<QZDepthOfField>("the layer stack with depth of field", static lens => lens.focalLength.Override(250f));
        MeasureLayer<QZWave>("the layer stack with the wave", static wave => wave.waveStrength.Override(0.5f));
        MeasureImageEffect<PostEffects>("image effect bloom and vignette", static effects => effects.EnableBloom = effects.EnableVignette = true);
        MeasureImageEffect<PostEffects>("image effect blur with wave", static effects => effects.EnableBlur = true);
        MeasureImageEffect<GaussianBlur>("image effect Gaussian blur", static blur => blur.iteration = 2);
        MeasureImageEffect<MobilePostProcessing>("image effect mobile bloom and fringes", static effect =>
            (effect.Bloom, effect.BloomThreshold, effect.ChromaticAberration, effect.Offset) = (true, 0.8f, true, 1f));

        var floor = new GameObject("Mirror", typeof(MeshRenderer));
        floor.GetComponent<MeshFilter>()!.SharedMesh = new Mesh
        {
            Vertices = [new(-6f, 0f, -8f), new(-6f, 0f, 8f), new(6f, 0f, 8f), new(6f, 0f, -8f)],
            Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        floor.GetComponent<MeshRenderer>()!.SharedMaterial = new Material(Shader.Find("Brennik/Mirror"));
        floor.Transform.Position = new Vector3(0f, 0.1f, 0f);
        Measure("a mirror floor", floor.AddComponent<PlanarReflection>());
    }
}
