using System.Collections.Concurrent;

namespace Engine.Tests;

public sealed class JavaBridgeTests : EngineTest
{
    public JavaBridgeTests() => JavaClassRegistry.Add(typeof(JavaBridgeTests).Assembly);

    [Fact]
    public void Calls_need_the_exact_types()
    {
        var shop = new JavaClass("test.Shop").Call<JavaObject>("getInstance");
        Assert.Equal("double 5", shop.Call<string>("pay", 5.0));
        Assert.Equal("long 5", shop.Call<string>("pay", 5L));
        Assert.Equal("long 5", shop.Get<string>("last"));
        shop.Set("brightness", 0.5f);
        Assert.Equal(0.5f, shop.Get<float>("brightness"));
        Assert.Equal("a shop", shop.ToString());
        Assert.True(shop.Call<bool>("isSame", shop));
        Assert.Null(shop.Call<JavaObject?>("nothing"));
        shop.Call("pay", 1.0);

        Action[] wrong =
        [
            () => shop.Call<string>("pay", 5f),
            () => shop.Call<int>("pay", 5.0),
            () => shop.Call<string>("steal"),
            () => shop.Call("setListener", new JavaRunnable(() => { })),
            () => shop.Set("brightness", 1.0),
            () => shop.Get<string>("brightness"),
            () => _ = new JavaClass("test.Nowhere"),
        ];
        Assert.All(wrong, static call => Assert.Throws<JavaException>(call));
        Assert.Equal("closed", Assert.Throws<JavaException>(() => shop.Call("fail")).Message);
    }

    [Fact]
    public void Callbacks_come_from_a_thread_of_their_own()
    {
        var listener = new ShopListener();
        new JavaClass("test.Shop").Call<JavaObject>("getInstance").Call("setListener", listener);
        string[] expected = ["login True a", "pick a b", "pick object a shop", "pick  "];
        foreach (var call in expected)
        {
            Assert.True(listener.Heard.TryTake(out var heard, 5000, TestContext.Current.CancellationToken));
            Assert.Equal((call, false), heard);
        }

        using var ran = new ManualResetEventSlim();
        JavaObject.CurrentActivity!.Call("runOnUiThread", new JavaRunnable(ran.Set));
        Assert.True(ran.Wait(5000, TestContext.Current.CancellationToken));
    }

    [Fact]
    public void Packaged_files_are_read_through_the_activity()
    {
        var folder = Directory.CreateTempSubdirectory("brennik-assets-").FullName;
        Directory.CreateDirectory(folder + "/AssetBundle");
        File.WriteAllText(folder + "/file_list.txt", "a\nb");
        Application.Start(new ApplicationInfo { PersistentDataFolder = folder + "/saved", StreamingAssetsFolder = folder });
        try
        {
            var assets = JavaObject.CurrentActivity!.Call<JavaObject>("getAssets");
            var stream = assets.Call<JavaObject>("open", "file_list.txt");
            var content = new byte[stream.Call<int>("available")];
            Assert.Equal(3, stream.Call<int>("read", content));
            stream.Call("close");
            Assert.Equal("a\nb"u8, content);
            Assert.Equal(["AssetBundle", "file_list.txt", "saved"], assets.Call<string[]>("list", "").Order());
            Assert.Empty(assets.Call<string[]>("list", "nowhere"));
            Assert.Throws<JavaException>(() => assets.Call<JavaObject>("open", "missing.txt"));
            Assert.Throws<JavaException>(() => assets.Call<JavaObject>("open", "../outside.txt"));
        }
        finally
        {
            Application.End();
            Directory.Delete(folder, recursive: true);
        }
    }

    [JavaName("test.Shop")]
    private sealed class Shop
    {
        private static readonly Shop Instance = new();

        public float brightness;
        public string last = "";

        public static Shop getInstance() => Instance;

        public string pay(double amount) => last = $"double {amount}";

        public string pay(long amount) => last = $"long {amount}";

        public bool isSame(Shop other) => ReferenceEquals(this, other);

        public Shop? nothing() => null;

        public void fail() => throw new InvalidOperationException("closed");

        public void setListener([JavaName("test.ShopListener")] JavaProxy listener)
        {
            listener.Raise("onLogin", true, "a");
            listener.Raise("onPick", "a", "b");
            listener.Raise("onPick", this);
            listener.Raise("onPick", null, null);
        }

        public override string ToString() => "a shop";
    }

    private sealed class ShopListener() : JavaProxy("test.ShopListener")
    {
        public BlockingCollection<(string, bool)> Heard { get; } = [];

        private void onLogin(bool ok, string account) => Note($"login {ok} {account}");

        private void onPick(string? first, string? second) => Note($"pick {first} {second}");

        private void onPick(JavaObject picked) => Note($"pick object {picked}");

        private void Note(string call) => Heard.Add((call, MainThread.IsCurrent));
    }
}
