using System.Numerics;

namespace Engine.Tests;

/// <summary>Fuzzes the lifecycle: components change the scene at random in their callbacks; nothing may throw, and destroyed objects stay silent.</summary>
public sealed class LifecycleFuzzTests : GraphicsTest
{
    private const int MostObjects = 50;

    /// <summary>Rejected operations are logged but must not affect other objects.</summary>
    private static readonly string[] Refusals = ["can't become a child", "can't change its parent", "can't be added", "can't be selected"];

    private static readonly Type[] Kinds =
    [
        typeof(Recorder), typeof(Recorder), typeof(MeshRenderer), typeof(Camera), typeof(Light), typeof(BoxCollider), typeof(CapsuleBody),
        typeof(Canvas), typeof(CanvasGroup), typeof(GraphicRaycaster), typeof(EventSystem), typeof(Image), typeof(Text), typeof(Mask), typeof(RectMask),
        typeof(Button), typeof(Toggle), typeof(InputField), typeof(ScrollRect), typeof(VerticalLayoutGroup), typeof(ContentSizeFitter),
    ];

    private readonly List<GameObject> things = [];
    private Random random = new(0);
    private int depth;

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Nothing_throws_and_destroyed_components_get_no_callbacks(int seed)
    {
        random = new Random(seed);
        for (var frame = 0; frame < 50; frame++)
        {
            for (var i = 0; i < 5; i++)
                Change();
            Input.Feed(new InputEvent(random.Next(2) == 0 ? InputKind.ButtonDown : InputKind.ButtonUp) { Position = new Vector2(random.Next(128), random.Next(96)) });
            Frame.Run();
            Assert.DoesNotContain(TakeErrors(), error => !Refusals.Any(error.Contains));
        }
        Assert.All(Scenes.All.SelectMany(static scene => scene.Roots), HasNoDeadParts);
        depth = int.MaxValue;
        Scenes.Reset();
        Recorder.Take();
        Frame.Run();
        Assert.Empty(Recorder.Calls);
        Assert.Equal((0, null), (Camera.AllCount, EventSystem.Current));
        Assert.All(Enumerable.Range(0, RendererTable.Count), slot => Assert.Null(RendererTable.At(slot)));
    }

    public static TheoryData<int> Seeds => new(Enumerable.Range(0, 40));

    private static void HasNoDeadParts(GameObject thing)
    {
        Assert.False(thing.IsDestroyed);
        for (var i = 0; i < thing.Transform.ChildCount; i++)
            HasNoDeadParts(thing.Transform.GetChild(i).GameObject);
    }

    private void Change()
    {
        things.RemoveAll(thing => thing.IsDestroyed);
        if (things.Count < MostObjects && (things.Count == 0 || random.Next(4) == 0))
        {
            things.Add(new GameObject("thing"));
            Add(things[^1]);
        }
        var (one, other) = (Any(), Any());
        var parts = one.GetComponents<Behaviour>();
        switch (random.Next(13))
        {
            case 0 or 1 or 2: Add(one); break;
            case 3: EngineObject.Destroy(one); break;
            case 4: EngineObject.DestroyNow(random.Next(3) == 0 ? one : parts.FirstOrDefault()); break;
            case 5: EngineObject.Destroy(parts.LastOrDefault()); break;
            case 6 or 7: one.Transform.SetParent(random.Next(4) == 0 ? null : other.Transform, random.Next(2) == 0); break;
            case 8: one.SetActive(!one.ActiveSelf); break;
            case 9 when parts.Length > 0: parts[0].Enabled = !parts[0].Enabled; break;
            case 10 when things.Count < MostObjects: things.Add(EngineObject.Instantiate(one, other.Transform)); break;
            case 11: one.Transform.SiblingIndex = random.Next(3); break;
            case 12 when things.Count < MostObjects: Scenes.Load(new Map(this), SceneLoadMode.Additive); break;
        }
    }

    /// <summary>A few roots, each of which may change the others when it is created.</summary>
    private sealed class Map(LifecycleFuzzTests test) : SceneAsset
    {
        public override IReadOnlyList<GameObject> Build() => [.. Enumerable.Range(0, 3).Select(_ =>
        {
            var root = GameObject.CreateInert("root");
            test.things.Add(root);
            test.Add(root);
            return root;
        })];
    }

    private GameObject Any() => things[random.Next(things.Count)];

    private void Add(GameObject thing)
    {
        if (thing.AddComponent(Kinds[random.Next(Kinds.Length)]) is not Recorder recorder)
            return;
        recorder.Act = (_, _) =>
        {
            if (depth >= 3 || random.Next(4) > 0)
                return;
            depth++;
            Change();
            depth--;
        };
    }
}
