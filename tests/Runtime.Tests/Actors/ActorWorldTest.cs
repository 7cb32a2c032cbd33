using System.Numerics;

namespace Runtime.Tests;

/// <summary>A fixture with blocks to stand on and a model that moves over them. A frame is one physics step long.</summary>
public abstract class ActorWorldTest : RuntimeTest
{
    /// <summary>A block from one x to another, 20 metres wide along z, with its top at a height.</summary>
    protected static GameObject Block(int layer, float fromX, float toX, float top)
    {
        var block = new GameObject("block") { Layer = layer };
        block.Transform.Position = new Vector3((fromX + toX) / 2f, top - 0.25f, 0f);
        block.AddComponent<BoxCollider>().Size = new Vector3(toX - fromX, 0.5f, 20f);
        return block;
    }

    /// <summary>A model with a capsule that looks along x.</summary>
    protected static MoveableObject Model(float x = 0f, float y = 0f)
    {
        var model = new GameObject("model") { Layer = GameLayers.MainRole };
        model.Transform.SetPositionAndRotation(new Vector3(x, y, 0f), Rotations.Euler(0f, 90f, 0f));
        var capsule = model.AddComponent<CapsuleCollider>();
        (capsule.Center, capsule.Radius, capsule.Height) = (new Vector3(0f, 0.9f, 0f), 0.3f, 1.8f);
        return model.AddComponent<MoveableObject>();
    }

    protected static void AssertAt(Vector3 expected, Component component, float tolerance = 1e-3f) =>
        Assert.True(Vector3.Distance(expected, component.Transform.Position) <= tolerance, $"It is at {component.Transform.Position}, not at {expected}.");
}
