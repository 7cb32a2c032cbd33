namespace Engine.Tests;

public sealed class DescendantsTests : EngineTest
{
    [Fact]
    public void The_list_follows_the_hierarchy_and_costs_nothing_while_that_stays()
    {
        var root = new GameObject("root").AddComponent<Light>();
        var lights = new Descendants<Light>(root);
        Assert.Equal([root], lights.All);

        var deep = new GameObject("deep").AddComponent<Light>();
        var middle = new GameObject("middle");
        deep.Transform.SetParent(middle.Transform);
        middle.Transform.SetParent(root.Transform);
        Assert.Equal([root, deep], lights.All);

        var second = new GameObject("second");
        second.Transform.SetParent(deep.Transform);
        var late = second.AddComponent<Light>();
        Assert.Equal([root, deep, late], lights.All);
        Assert.Equal(0, Allocated(() => _ = lights.All));

        EngineObject.DestroyNow(late);
        deep.Transform.SetParent(null);
        Assert.Equal([root], lights.All);
    }
}
