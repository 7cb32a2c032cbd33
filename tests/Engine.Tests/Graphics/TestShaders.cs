using System.Numerics;

namespace Engine.Tests;

/// <summary>Builds the small shaders and meshes of the graphics tests.</summary>
internal static class TestShaders
{
    /// <summary>A material whose vertex stage computes <c>tint</c> and may move <c>gl_Position</c>; the fragment stage outputs it.</summary>
    public static Material Tinted(string declarations, string vertexCode) => new(Shader.Create($$"""
        shader "Test/Tinted"
        common
        #include "scene.glsl"
        end
        pass Forward
            cull off
            depthtest off
            keywords INSTANCE_PROBES
            vertex
                {{declarations}}
                flat out vec4 tint;
                void main()
                {
                    gl_Position = clipPosition();
                    {{vertexCode}}
                }
            end
            fragment
                flat in vec4 tint;
                layout(location = 0) out vec4 target;
                void main() { target = tint; }
            end
        """, "tinted.shader"));

    /// <summary>A target one pixel high that stores floats unchanged.</summary>
    public static RenderTexture Strip(int pixels) => new(new RenderTextureDescriptor(pixels, 1, RenderTextureFormat.ARGBFloat));

    /// <summary>A quad that covers the first pixel of a strip under identity view and projection.</summary>
    public static Mesh FirstPixel(int pixels)
    {
        var right = 2f / pixels - 1f;
        var mesh = new Mesh { Vertices = [new(-1, -1, 0), new(-1, 1, 0), new(right, 1, 0), new(right, -1, 0)], Triangles = [0, 1, 2, 0, 2, 3] };
        mesh.RecalculateBounds();
        return mesh;
    }

    /// <summary>Moves that quad to another pixel.</summary>
    public static Matrix4 ToPixel(int index, int pixels) => Matrix4.Translation(new Vector3(2f * index / pixels, 0, 0));

    /// <summary>A buffer that begins by binding and clearing a target, with identity view and projection.</summary>
    public static CommandBuffer Begin(RenderTexture target)
    {
        var commands = new CommandBuffer();
        commands.SetViewAndProjection(Matrix4.Identity, Matrix4.Identity);
        commands.SetTarget(target);
        commands.Clear(true, true, default);
        return commands;
    }

    public static float[] Reds(Texture texture) => [.. texture.ReadPixels().Select(static pixel => pixel.R)];
}
