using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

/// <summary>A test of the running render pipeline, with one main camera that looks along z at the origin.</summary>
public abstract class PipelineTest : GraphicsTest
{
    protected PipelineTest()
    {
        SceneEnvironment.AmbientMode = AmbientMode.Flat;
        SceneEnvironment.AmbientSky = Color.White;
        Pipeline = DataAsset.Create<QelRenderPipelineAsset>();
        Pipeline.shadow.renderingLayerMask = RenderingLayerMask.Default;
        GraphicsSettings.PipelineAsset = Pipeline;
        SRPEngine.StartUpEngine();
        Camera = AddCamera(Camera.MainTag, depth: 0, CameraClear.Color);
        Camera.BackgroundColor = new Color(0, 0, 0.5f);
        Camera.Transform.Position = new Vector3(0, 0, -5);
    }

    protected QelRenderPipelineAsset Pipeline { get; }

    protected Camera Camera { get; }

    public override void Dispose()
    {
        SRPEngine.DisposeEngine();
        GraphicsSettings.PipelineAsset = null;
        EngineObject.DestroyNow(Pipeline);
        base.Dispose();
    }

    protected static Camera AddCamera(string tag, float depth, CameraClear clear)
    {
        var camera = new GameObject(tag) { Tag = tag }.AddComponent<Camera>();
        camera.Depth = depth;
        camera.ClearMode = clear;
        return camera;
    }

    protected static GameObject Box(Vector3 position, Vector3 size, Material material)
    {
        var box = new GameObject("box", typeof(MeshRenderer));
        box.GetComponent<MeshFilter>()!.SharedMesh = BuiltInMeshes.Cube;
        box.GetComponent<MeshRenderer>()!.SharedMaterials = [material];
        box.Transform.Position = position;
        box.Transform.LocalScale = size;
        return box;
    }

    /// <summary>An unlit material.</summary>
    protected static Material Flat(Color color, int queue = 2000)
    {
        var material = new Material(Shader.Find("Brennik/Unlit")) { RenderQueue = queue };
        material.SetColor("_MainColor", color);
        material.SetFloat("_ZWrite", queue <= 2500 ? 1 : 0);
        return material;
    }

    protected static Material Lit(Color color)
    {
        var material = new Material(Shader.Find("Brennik/Lit"));
        material.SetColor("_MainColor", color);
        material.SetFloat("_Smoothness", 0);
        return material;
    }

    /// <summary>Draws a frame and returns the screen's colour at a position, x and y from 0 to 1.</summary>
    protected static Color32 Draw(float x, float y)
    {
        Frame.Run();
        return At(Display.Screen, x, y);
    }
}
