namespace Engine;

/// <summary>What a packed game says about itself: the asset "game" among those that the program has from its start on.</summary>
public sealed class GameProgram : DataAsset
{
    /// <summary>Shown in the window's frame.</summary>
    public string Title = "Brennik";

    public string Version = "";

    /// <summary>The game is still being made: its log says everything, not only errors.</summary>
    public bool Development;

    /// <summary>The program's own scenes; the first one starts the game.</summary>
    public SceneAsset[] Scenes = [];

    /// <summary>Draws everything; none leaves it to the engine's built-in path.</summary>
    public RenderPipelineAsset? Pipeline;
}
