using Packer;
using Scripting;
using SrpEngine;

namespace Runtime.Tests.Host;

/// <summary>A client whose scripts are written by the test, packed as those of a game are and started by the root component.</summary>
public abstract class HostTest : RuntimeTest
{
    private readonly string game = Directory.CreateTempSubdirectory("brennik-game-").FullName;

    protected string Game => game;

    /// <summary>The folder of the game's sources.</summary>
    protected string Sources => game;

    protected static ScriptState State => GameRoot.Instance!.LuaState!;

    /// <summary>Starts the client with this as its first script.</summary>
    protected void Play(string startup, string assetKey = "", string packSettings = "{}")
    {
        Write("lua/lib/startup.lua", startup);
        Write("pack.json", packSettings);
        GamePacker.Pack(new PackOptions(game, Output) { AssetKey = assetKey });
        Scenes.Register(new FirstScene());
        Scenes.Load(0).Completed += static _ => SRPEngine.OnRuntimeInitializeOnLoadMethod();
        Frame.Run();
        Frame.Run();
    }

    protected void Write(string name, string text)
    {
        var path = Path.Join(game, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    protected static object? Lua(string code) => State.Run(code, "=test");

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(game, recursive: true);
    }

    private sealed class FirstScene : SceneAsset
    {
        public override IReadOnlyList<GameObject> Build() => [Carrying<EventDispatcher>("EventDispatcher"), Carrying<GameRoot>("GameRoot")];

        private static GameObject Carrying<T>(string name) where T : Component
        {
            var root = GameObject.CreateInert(name);
            root.AddComponent<T>();
            return root;
        }
    }
}
