/*
 * Checks that a cubemap made from a panorama returns, for a direction, the colour the panorama has
 * there. Shade turns a direction into a colour; it paints the panorama and also gives the expected
 * value for 50 random directions, each drawn into a single pixel.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class CubemapTests : GraphicsTest
{
    private const string Look = """
        shader "Test/Look"
        property cube _Around = white
        property vector _Direction = 0 0 0 0
        common
        #include "fullscreen.glsl"
        end
        pass Look
            cull off
            depthtest off
            vertex
                void main() { fullscreenVertex(); }
            end
            fragment
                layout(location = 0) out vec4 target;
                void main() { target = textureLod(_Around, _Direction.xyz, 0.0); }
            end
        """;

    [Fact]
    public void Each_direction_samples_the_matching_point_of_the_panorama()
    {
        var panorama = new ImageData(256, 128, new byte[256 * 128 * 4]);
        for (var i = 0; i < 256 * 128; i++)
        {
            // Pixel centres become angles: the middle column looks along +z, the outer ones along
            // -z, and row 0 is straight down.
            var (sin, cos) = MathF.SinCos((i % 256 + 0.5f) / 256 * MathF.Tau - MathF.PI);
            var (up, level) = MathF.SinCos((i / 256 + 0.5f) / 128 * MathF.PI - MathF.PI / 2);
            Shade(new Vector3(sin * level, up, cos * level)).CopyTo(panorama.Rgba, i * 4);
        }
        var material = new Material(Shader.Create(Look, "look.shader"));
        // Linear here and in the target, so the bytes pass without sRGB conversion.
        material.SetTexture("_Around", new Cubemap(panorama, linear: true));
        var target = new RenderTexture(new RenderTextureDescriptor(1, 1) { Linear = true });
        var random = new Random(1);
        for (var i = 0; i < 50; i++)
        {
            // Sampling ignores a direction's length but Shade doesn't, hence Normalized. The fixed
            // seed repeats the same directions in every run.
            var direction = new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f).Normalized();
            material.SetVector("_Direction", new Vector4(direction, 0));
            var commands = CommandBuffer.Get();
            commands.Blit(TargetId.None, target, material);
            commands.Execute();
            CommandBuffer.Release(commands);
            var expected = Shade(direction);
            Near(new Color32(expected[0], expected[1], expected[2], 255), At(target, 0, 0), 4);
        }
    }

    private static byte[] Shade(Vector3 direction)
    {
        // Maps -1 to 1 onto 0 to 255, cutting off fractions: (0, 0, 1) gives 127, 127, 255.
        var shade = (direction + Vector3.One) * 127.5f;
        return [(byte)shade.X, (byte)shade.Y, (byte)shade.Z, 255];
    }
}
