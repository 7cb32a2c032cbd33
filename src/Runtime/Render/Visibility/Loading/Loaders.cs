using SrpEngine.LOD;

namespace SrpEngine.Modules;

/// <summary>Holds the loaders that scripts provide, and hands the one in force to scene LOD and actor LOD.</summary>
[ScriptType]
[OutlivesRestart]
public sealed class Loaders : IRenderModule
{
    private static Loaders? impl;

    // Shared by all holders, so that a late answer never matches a newer load.
    private static int loadSession;

    private bool isAbMode = true;
    private IAssetLoader? editorLoader = new AssetEditorLoader();
    private IAssetLoader? abLoader;
    private IAssetLoader? lodLoader;

    /// <summary>A new holder replaces <see cref="Instance"/>.</summary>
    [ScriptMember]
    public Loaders()
    {
        impl = this;
        UpdateLoader();
    }

    [ScriptMember] public static Loaders Instance => impl ?? new Loaders();

    /// <summary>Hands out the loader again, since the modules drop it when they are disposed.</summary>
    [ScriptMember] public void Initialize() => UpdateLoader();

    /// <summary>Forgets the scripts' loaders, whose functions don't survive a restart.</summary>
    [ScriptMember]
    public void Dispose()
    {
        isAbMode = true;
        editorLoader = new AssetEditorLoader();
        abLoader = lodLoader = null;
        UpdateLoader();
    }

    [ScriptMember] public bool IsABMode() => isAbMode;

    /// <summary>The next session number of any loader.</summary>
    [ScriptMember] public int IncSession() => ++loadSession;

    [ScriptMember]
    public void SetIsABMode(bool isAbMode)
    {
        this.isAbMode = isAbMode;
        UpdateLoader();
    }

    [ScriptMember]
    public void SetEditorLoader(IAssetLoader? loader)
    {
        editorLoader = loader;
        UpdateLoader();
    }

    /// <summary>Sets the general loader, which serves wherever no other is set.</summary>
    [ScriptMember]
    public void SetABLoader(IAssetLoader? loader)
    {
        abLoader = loader;
        UpdateLoader();
    }

    [ScriptMember]
    public void SetLodLoader(IAssetLoader? loader)
    {
        lodLoader = loader;
        UpdateLoader();
    }

    private void UpdateLoader()
    {
        var chosen = (isAbMode ? lodLoader : editorLoader) ?? abLoader;
        LODs.Instance.SetAssetLoader(chosen);
        Actors.Instance.SetAssetLoader(chosen);
    }
}
