using System.Numerics;

namespace Runtime.Tests.Actors;

/// <summary>A test that packs the prefabs and data assets that it needs into the bundle "props". A frame is 0.02 seconds.</summary>
public abstract class PresentationTest : AssetTest
{
    /// <summary>One second, in which the object moves one metre along x.</summary>
    protected const string SlideClip = """
        { "class": "AnimationClip", "tracks": [{ "path": "Body", "property": "Position", "times": [0, 1], "values": [0, 0, 0, 1, 0, 0] }] }
        """;

    /// <summary>Every file of the bundle, by its name.</summary>
    protected abstract Dictionary<string, string> Files { get; }

    protected override void MakePackagedFiles()
    {
        WriteGame("pack.json", """{ "bundles": { "props": "props" } }""");
        foreach (var (name, text) in Files)
            WriteGame("props/" + name, text);
        Pack();
    }

    protected static GameObject Spawn(string prefab) => GameObjectPool.Instance.Spawn(Load("props", prefab + ".prefab").GetObject<GameObject>()!)!;

    /// <summary>Gives an instance back to the pool, which hands it out again.</summary>
    protected static void Reuse(GameObject instance, string prefab)
    {
        GameObjectPool.Instance.Free(instance);
        Assert.Same(instance, Spawn(prefab));
    }

    protected static Transform At(float x, float y, float z)
    {
        var transform = new GameObject("Point").Transform;
        transform.Position = new Vector3(x, y, z);
        return transform;
    }

    /// <summary>The effects that are out of the pool.</summary>
    protected static EffectControl[] LiveEffects() => Scenes.FindAll<EffectControl>();
}
