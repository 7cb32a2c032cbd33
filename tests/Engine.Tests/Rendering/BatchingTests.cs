/*
 * Draws a row of quads, one for each pixel column of a strip, and reads the red values back to see
 * which object drew what. The shader outputs tint times gain plus offset, so a quad without a
 * property block gives 1 and changed properties give values that can be computed beforehand. The
 * tests also count draw calls, and check that meshes queued for one frame or changed later reach
 * just the right columns.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class BatchingTests : GraphicsTest
{
    private const int Columns = 32;

    private const string Source = """
        shader "Test/Batched"
        property vector _Tint = 1 0 0 1
        property float _Gain = 1
        property int _Offset = 0
        property float _Cull = 0
        common
        #include "scene.glsl"
        end
        pass Forward
            cull _Cull
            vertex
                out float gain;
                void main() { gl_Position = clipPosition(); gain = _Gain; }
            end
            fragment
                in float gain;
                layout(location = 0) out vec4 target;
                void main() { target = _Tint * gain + _Offset; }
            end
        """;

    private readonly RenderTexture target;
    private readonly Material material = new(Shader.Create(Source, "batched.shader"));
    /// <summary>
    /// One unit wide and starting at its own origin, so a quad at x = 3 fills column 3. It is
    /// taller than the view, which is one unit high.
    /// </summary>
    private readonly Mesh quad = new() { Vertices = [new(0, -1, 0), new(0, 1, 0), new(1, 1, 0), new(1, -1, 0)], Triangles = [0, 1, 2, 0, 2, 3] };

    public BatchingTests()
    {
        target = TestShaders.Strip(Columns);
        quad.RecalculateBounds();
        var camera = new GameObject("camera").AddComponent<Camera>();
        // Centred on the strip, so that the view spans x from 0 to 32.
        camera.Transform.Position = new Vector3(Columns / 2f, 0, -5);
        camera.Orthographic = true;
        camera.OrthographicSize = 0.5f;
        camera.ClearMode = CameraClear.Color;
        camera.BackgroundColor = Color.Black;
        camera.TargetTexture = target;
    }

    [Theory]
    [InlineData("floats and vectors", 2)]
    [InlineData("equal integers", 2)]
    [InlineData("integers", 17)]
    [InlineData("render state", 17)]
    public void Objects_with_blocks_show_their_own_values_in_as_few_draws_as_their_kind_allows(string kind, int draws)
    {
        var expected = new float[Columns];
        var block = new PropertyBlock();
        for (var column = 0; column < Columns; column++)
        {
            var renderer = Place(column);
            expected[column] = 1;
            if (column % 2 == 0)
                continue;
            expected[column] = Fill(block, kind, column);
            // The same block is filled again for the next object, so the renderer has to keep the
            // values as they are now.
            renderer.SetPropertyBlock(block);
        }

        var before = DrawCalls.Count;
        Frame.Run();

        Assert.Equal(draws, DrawCalls.Count - before);
        Assert.Equal(expected, TestShaders.Reds(target), (a, b) => MathF.Abs(a - b) < 0.001f);
        // Measured on a second frame, after the first has set up what it needs; a repeated frame
        // must not allocate.
        Assert.Equal(0, Allocated(Frame.Run));
    }

    [Fact]
    public void A_queued_mesh_is_drawn_in_one_frame_only()
    {
        Graphics.DrawMesh(quad, Matrix4.Translation(new Vector3(3, 0, 0)), material);
        Frame.Run();
        Assert.Equal(3, Array.IndexOf(TestShaders.Reds(target), 1f));

        Frame.Run();
        Assert.DoesNotContain(1f, TestShaders.Reds(target));
    }

    [Fact]
    public void A_mesh_that_grows_reaches_exactly_the_renderers_that_still_use_it()
    {
        var shared = new Mesh();
        var renderers = Enumerable.Range(0, 5).Select(Place).ToArray();
        foreach (var renderer in renderers)
            renderer.GetComponent<MeshFilter>()!.SharedMesh = shared;
        // Detaches the last, a middle and the first user, so that removal is tried at both ends
        // and in between.
        foreach (var index in (int[])[4, 2, 0])
            renderers[index].GetComponent<MeshFilter>()!.SharedMesh = null;
        // Draws once while the mesh is still empty, so that its later growth has to reach
        // renderers already in use.
        Frame.Run();

        shared.Vertices = quad.Vertices;
        shared.Triangles = quad.Triangles;
        shared.RecalculateBounds();
        Frame.Run();

        Assert.Equal([0, 1, 0, 1, 0], TestShaders.Reds(target)[..5]);
    }

    /// <summary>Fills a block and returns the red that it should give.</summary>
    private static float Fill(PropertyBlock block, string kind, int column)
    {
        switch (kind)
        {
            case "floats and vectors":
                block.SetVector("_Tint", new Vector4(column));
                block.SetFloat("_Gain", 2);
                // Tint times gain: column 31 gives 62, so the target must hold values above 1.
                return column * 2;
            case "equal integers":
                block.SetInt("_Offset", 4);
                return 5;
            case "integers":
                block.SetInt("_Offset", column);
                return column + 1;
            default:
                // Columns 1, 5, 9 and so on cull the side that faces the camera and vanish; the
                // other odd columns cull the far side and stay visible.
                var isCulled = column % 4 == 1;
                block.SetFloat("_Cull", isCulled ? 1 : 2);
                return isCulled ? 0 : 1;
        }
    }

    private MeshRenderer Place(int column)
    {
        var renderer = new GameObject("column").AddComponent<MeshRenderer>();
        // Adding a MeshRenderer alone must bring a MeshFilter along, since none is added here.
        renderer.GetComponent<MeshFilter>()!.SharedMesh = quad;
        renderer.SharedMaterial = material;
        renderer.Transform.Position = new Vector3(column, 0, 0);
        return renderer;
    }
}
