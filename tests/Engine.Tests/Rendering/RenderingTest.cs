using System.Numerics;

namespace Engine.Tests;

/// <summary>A test of the built-in path, with a camera that looks along z at the origin and no ambient light.</summary>
public abstract class RenderingTest : GraphicsTest
{
    protected static readonly Color32 Black = new(0, 0, 0, 255);
    protected static readonly Color32 White = new(255, 255, 255, 255);
    protected static readonly Color32 Red = new(255, 0, 0, 255);
    protected static readonly Color32 Green = new(0, 255, 0, 255);
    protected static readonly Color32 Blue = new(0, 0, 255, 255);

    private readonly List<string> keywords = [];

    protected RenderingTest()
    {
        SceneEnvironment.AmbientMode = AmbientMode.Flat;
        SceneEnvironment.AmbientLight = Color.Black;
        Camera = AddCamera();
    }

    protected Camera Camera { get; }

    public override void Dispose()
    {
        keywords.ForEach(Shader.DisableKeyword);
        base.Dispose();
    }

    protected static Camera AddCamera()
    {
        var camera = new GameObject("camera").AddComponent<Camera>();
        camera.BackgroundColor = Color.Black;
        camera.TargetTexture = new RenderTexture(new RenderTextureDescriptor(32, 32, DepthBits: 24));
        camera.Transform.Position = new Vector3(0, 0, -5);
        return camera;
    }

    /// <summary>A square in the plane z = 0 that faces the camera.</summary>
    protected static MeshRenderer Wall(Material material, float x = 0f, float halfSize = 10f)
    {
        var mesh = new Mesh { Vertices = [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)], Triangles = [0, 1, 2, 0, 2, 3] };
        mesh.SetUv(1, [new Vector2(0, 0), new Vector2(0, 1), new Vector2(1, 1), new Vector2(1, 0)]);
        mesh.RecalculateNormals();
        mesh.RecalculateBounds();
        var wall = new GameObject("wall").AddComponent<MeshRenderer>();
        wall.GetComponent<MeshFilter>()!.SharedMesh = mesh;
        wall.SharedMaterial = material;
        wall.Transform.Position = new Vector3(x, 0, 0);
        wall.Transform.LocalScale = new Vector3(halfSize);
        return wall;
    }

    /// <summary>A white lit material whose colour is the diffuse light that reaches it.</summary>
    protected static Material Matte() => new(Shader.Create("shader \"Test/Matte\"\nsurface\ndefine DIFFUSE_ONLY", "matte.shader"));

    protected static Material Unlit(Color32 color, int queue = 2000)
    {
        var material = new Material(Shader.Find("Brennik/Unlit")) { RenderQueue = queue };
        material.SetColor("_MainColor", new Color(color.R / 255f, color.G / 255f, color.B / 255f));
        material.SetFloat("_ZWrite", 1);
        return material;
    }

    /// <summary>A point-filtered texture of one row.</summary>
    protected static Texture2D Row(params Color32[] texels) =>
        new(new ImageData(texels.Length, 1, [.. texels.SelectMany(static texel => (byte[])[texel.R, texel.G, texel.B, texel.A])]), mipMaps: false) { FilterMode = FilterMode.Point };

    /// <summary>Enables a global keyword until the test ends.</summary>
    protected void EnableKeyword(string keyword)
    {
        keywords.Add(keyword);
        Shader.EnableKeyword(keyword);
    }

    /// <summary>Runs a frame and returns the camera's colour at viewport coordinates.</summary>
    protected Color32 Draw(float x = 0.5f, float y = 0.5f)
    {
        Frame.Run();
        return At(Camera.TargetTexture!, x, y);
    }

    /// <summary>Runs actions in the rendering callbacks of its object.</summary>
    protected sealed class Hooks : Behaviour
    {
        public Action? Before { get; set; }

        public Action? After { get; set; }

        public Action? Visible { get; set; }

        protected override void OnBeforeCull() => Before?.Invoke();

        protected override void OnAfterRender() => After?.Invoke();

        protected override void OnWillRender() => Visible?.Invoke();
    }
}
