/*
 * Checks that colours and light probes given per object or per instance reach the right one when
 * several are drawn in a single call. One test lets the renderer merge ordinary walls, the other
 * issues instanced and indirect draws itself from the camera's After hook.
 */
using System.Numerics;

namespace Engine.Tests;

/// <summary>Per-instance data on its way through the surface library.</summary>
public sealed class InstancedSurfaceTests : RenderingTest
{
    [Fact]
    public void Lit_objects_with_colours_in_their_blocks_share_one_draw()
    {
        SceneEnvironment.AmbientLight = Color.White;
        var material = new Material(Shader.Find("Brennik/Lit"));
        var block = new PropertyBlock();
        var walls = Enumerable.Range(-4, 9).Select(x => Wall(material, x * 0.6f, halfSize: 0.3f)).ToArray();
        foreach (var wall in walls)
        {
            // Wall builds a new mesh at each call, and objects can share a draw only if they have
            // the same mesh.
            wall.GetComponent<MeshFilter>()!.SharedMesh = walls[0].GetComponent<MeshFilter>()!.SharedMesh;
            block.SetColor("_MainColor", wall.Transform.Position.X < 0 ? new Color(1, 0, 0) : new Color(0, 0, 1));
            // The same block serves all walls. Its last colour is blue, yet the left walls must
            // stay red, so each call has to take over the values of that moment.
            wall.SetPropertyBlock(block);
        }

        var before = DrawCalls.Count;
        var left = Draw(0.25f);

        Assert.Equal(1, DrawCalls.Count - before);
        Assert.True(left is { R: > 200, B: < 80 } && Draw(0.75f) is { R: < 80, B: > 200 });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Each_instance_is_lit_by_its_own_probe(bool isIndirect)
    {
        var material = new Material(Shader.Create("""
            shader "Test/Row"
            surface
                define DIFFUSE_ONLY
                vertex
                    void modifyVertex(inout Vertex v) { if (isIndirectDraw()) v.position.x += gl_InstanceID * 2.0 - 1.0; }
                end
            """, "row.shader"));
        var wall = Wall(material);
        wall.Enabled = false;
        var mesh = wall.GetComponent<MeshFilter>()!.SharedMesh!;
        var probes = new SphericalHarmonics[2];
        // The first index picks the colour channel: red for instance 0, green for instance 1.
        probes[0][0, 0] = 1f;
        probes[1][1, 0] = 1f;
        var block = new PropertyBlock();
        block.SetLightProbes(probes);
        var commands = new CommandBuffer();
        // The indirect draw is given no matrices, so the shader shifts instance 0 to x = -1 and
        // instance 1 to x = 1, as the translations do in the other case.
        if (isIndirect)
            commands.DrawIndirect(mesh, 0, material, 0, GraphicsBuffer.From([IndirectDrawArguments.For(mesh, instanceCount: 2)]), 0, block);
        else
            commands.DrawInstanced(mesh, 0, material, 0, [Matrix4.Translation(-Vector3.UnitX), Matrix4.Translation(Vector3.UnitX)], block);
        Camera.GameObject.AddComponent<Hooks>().After = commands.Execute;

        Near(Red, Draw(0.35f), 8);
        Near(Green, Draw(0.65f), 8);
    }
}
