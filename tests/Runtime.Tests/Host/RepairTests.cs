using System.Numerics;

namespace Runtime.Tests.Host;

public sealed class RepairTests : HostTest
{
    public RepairTests() => TestDisplay.Resize(1024, 768);

    /// <summary>The scripts clear their own caches if they can; else all that was downloaded goes.</summary>
    [Theory]
    [InlineData("function GameClearCacheRestart() GameRoot.Instance:Restart() end", true)]
    [InlineData("", false)]
    public void The_repair_button_asks_and_then_starts_with_a_clean_cache(string startup, bool isKept)
    {
        Play(startup);
        var cache = Directory.CreateDirectory(User + "/BundleCache/LuaAssetBundle").FullName;
        File.WriteAllText(cache + "/LuaAssetBundle.lua", "a broken list");
        File.WriteAllText(cache + "/bundle", "");
        var repair = new GameObject("repair").AddComponent<FixButtonComponent>();
        repair.image = new Texture2D(4, 4);
        repair.rect = new Rect(10, 10, 100, 50);
        repair.prefab = Dialog();

        // The design is wider than the screen: the button keeps its distance from the corner, at 1024 / 1664 of its size.
        Click(new Vector2(37, Screen.Height - 21));
        var dialog = GameObject.Find("dialog(Clone)")!;
        Assert.Equal("確認修復", dialog.Transform.Find("ButtonOK/Text")!.GetComponent<Text>()!.Content);
        Press("BtnCancel");
        Assert.False(dialog.ActiveSelf);
        Click(new Vector2(37, Screen.Height - 21));
        Assert.True(dialog.ActiveSelf);

        var old = State;
        Press("ButtonOK");
        RunUntil(() => GameRoot.Instance is { LuaState: { } state } && state != old);
        Assert.False(File.Exists(cache + "/LuaAssetBundle.lua"));
        Assert.Equal(isKept, File.Exists(cache + "/bundle"));

        void Press(string button) => dialog.Transform.Find(button)!.GetComponent<Button>()!.Click.Invoke();
    }

    private static GameObject Dialog()
    {
        var dialog = GameObject.CreateInert("dialog");
        foreach (var path in (string[])["Title", "Content", "ButtonOK", "BtnCancel"])
        {
            var part = new GameObject(path, typeof(RectTransform));
            part.Transform.SetParent(dialog.Transform, keepWorldTransform: false);
            if (!path.StartsWith('B'))
            {
                part.AddComponent<Text>();
                continue;
            }
            part.AddComponent<Button>();
            new GameObject("Text", typeof(RectTransform), typeof(Text)).Transform.SetParent(part.Transform, keepWorldTransform: false);
        }
        return dialog;
    }

    private static void Click(Vector2 position)
    {
        foreach (var kind in (InputKind[])[InputKind.ButtonDown, InputKind.ButtonUp])
        {
            Input.Feed(new InputEvent(kind) { Position = position, Button = PointerButton.Left });
            Frame.Run();
        }
    }
}
