namespace Engine;

/// <summary>The project settings of a packed game: the built-in asset "game".</summary>
public sealed class GameProgram : DataAsset
{
    /// <summary>Shown in the window's title bar; it also names the folder of the player's data.</summary>
    public string Title = "Brennik";

    public string Company = "";

    public string Version = "";

    /// <summary>Whether this is a development build, which logs everything and not only errors.</summary>
    public bool Development;

    /// <summary>Whether a run keeps what it has logged in "Log/DiagnosisLog.txt" in the player's data, for players to send.</summary>
    public bool LogFile;

    /// <summary>The program's own scenes; the first one starts the game.</summary>
    public SceneAsset[] Scenes = [];

    /// <summary>The render pipeline; null selects the engine's built-in renderer.</summary>
    public RenderPipelineAsset? Pipeline;

    /// <summary>The shader variants that are compiled ahead of their first use.</summary>
    public ShaderVariantList? Shaders;
}
