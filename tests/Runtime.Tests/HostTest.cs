using System.Text.Json;
using Scripting;
using SrpEngine;

namespace Runtime.Tests;

/// <summary>A client whose scripts are written by the test, packed as those of a game are and started by the root component.</summary>
public abstract class HostTest : RuntimeTest
{
    /// <summary>The folder of the game's sources.</summary>
    protected string Sources { get; } = Directory.CreateTempSubdirectory("brennik-game-").FullName;

    /// <summary>The scripts of the client, which starts if need be.</summary>
    protected ScriptState State
    {
        get
        {
            if (GameRoot.Instance == null)
                Play("");
            return GameRoot.Instance!.LuaState!;
        }
    }

    /// <summary>Starts the client with this as its first script.</summary>
    /// <param name="startup">The script.</param>
    /// <param name="assetKey">What protects the bundles.</param>
    /// <param name="packSettings">If they are left out, each folder that the test has written becomes a bundle of the same name.</param>
    protected void Play(string startup, string assetKey = "", string? packSettings = null)
    {
        Write("lua/lib/startup.lua", startup);
        Write("pack.json", packSettings ?? DefaultPackSettings());
        PackGame(Sources, assetKey);
        Scenes.Register(new FirstScene());
        Scenes.Load(0).Completed += static _ => SRPEngine.OnRuntimeInitializeOnLoadMethod();
        Frame.Run();
        Frame.Run();
    }

    /// <summary>Opens the bundle of a folder that the test has written. Starts the client and its asset system if need be.</summary>
    protected Bundle OpenBundle(string folder)
    {
        if (GameRoot.Instance == null)
            Play("");
        if (!AssetManager.HasManifest)
        {
            AssetManager.LoadLocalManifest("AssetBundle");
            RunUntil(static () => AssetManager.HasManifest);
        }
        return AssetManager.LoadBundleLocal(folder)!;
    }

    /// <summary>Puts an instance of a prefab into the scene. Scripts find it in a global variable named like the file.</summary>
    /// <param name="file">Such as "props/coin.prefab".</param>
    protected GameObject Load(string file)
    {
        var instance = EngineObject.Instantiate(OpenBundle(Path.GetDirectoryName(file)!).Load<GameObject>(Path.GetFileName(file))!);
        State[Path.GetFileNameWithoutExtension(file)] = instance;
        return instance;
    }

    protected void Write(string name, string text)
    {
        var path = Path.Join(Sources, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    protected object? Lua(string code) => State.Run(code, "=test");

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(Sources, recursive: true);
    }

    private string DefaultPackSettings()
    {
        var folders = Directory.GetDirectories(Sources).Select(static path => Path.GetFileName(path)!).Where(static name => name != "lua");
        return JsonSerializer.Serialize(new { bundles = folders.ToDictionary(static name => name) });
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
