/*
 * Checks that shader variants named in a list are compiled ahead of drawing. The precompiler
 * starts with the list before the shaders exist, the test waits until compilation ends, and then
 * takes programs by the hash of their source.
 */
using static Engine.Tests.TestShaders;

namespace Engine.Tests;

public sealed class ShaderPrecompilerTests : GraphicsTest
{
    [Fact]
    public void Listed_variants_are_ready_before_they_are_drawn_with()
    {
        var list = DataAsset.Create<ShaderVariantList>();
        // An unknown pass, a missing shader and a malformed entry stand between valid ones and
        // must not keep those from compiling.
        list.Variants = ["Test/Tinted | 0 |  | ", "Test/Tinted | 9 |  | ", "Test/Missing | 0 |  | ", "no entry", "Test/Tinted | 0 | INSTANCE_PROBES SHADER_QUALITY_MID | "];
        ShaderPrecompiler.Start(list);
        try
        {
            var drawn = Tinted("uniform float PrecompiledTint;", "tint = vec4(PrecompiledTint);");
            var waiting = Tinted("", "tint = vec4(8.5);").Shader!.File;
            Assert.True(SpinWait.SpinUntil(static () => !Shader.IsCompiling, TimeSpan.FromSeconds(30)));
            // This shader is never drawn with, so a program for it can only come from the
            // precompiler.
            Assert.NotEqual(0u, ShaderPrecompiler.Take(new ProgramSource(waiting, waiting.Passes.First(), [], default).Hash));

            drawn.SetFloat(Shader.Id("PrecompiledTint"), 3f);
            var target = Strip(1);
            var commands = Begin(target);
            commands.DrawMesh(FirstPixel(1), Matrix4.Identity, drawn);
            commands.Execute();
            Assert.Equal([3f], Reds(target));

            // Those of other quality levels follow without being asked for.
            var ofOtherLevel = new ProgramSource(waiting, waiting.Passes.First(), ["INSTANCE_PROBES"], default).Hash;
            Assert.True(SpinWait.SpinUntil(() => ShaderPrecompiler.IsReady(ofOtherLevel), TimeSpan.FromSeconds(30)));
            Assert.NotEqual(0u, ShaderPrecompiler.Take(ofOtherLevel));
        }
        finally
        {
            // Runs even when an assertion fails, so the precompiler does not go on into other
            // tests.
            ShaderPrecompiler.Stop();
        }
    }
}
