/*
 * Takes one short path through the binding: arithmetic, an object handed to a script, a table
 * assigned as a vector, and a component looked up by its type.
 */
namespace Scripting.Tests;

public sealed class SmokeTests : ScriptTest
{
    [Fact]
    public void Smoke()
    {
        // Script numbers come back as doubles, hence 3.0.
        Assert.Equal(3.0, Run("return 1 + 2"));
        var o = new GameObject("hero");
        State["o"] = o;
        Assert.Equal("hero", Run("return o.Name"));
        Run("o.Transform.LocalPosition = { x = 1, y = 2, z = 3 }");
        Assert.Equal(2f, o.Transform.LocalPosition.Y);
        Assert.Equal(3.0, Run("return o.Transform.LocalPosition.z"));
        Assert.Same(o.Transform, Run("return o:GetComponent(Engine.Transform)"));
    }
}
