namespace Player;

/// <summary>Reports the omissions in a game's files that would otherwise leave a black screen or an empty log without a reason.</summary>
internal sealed class SetupCheck
{
    /// <summary>Scripts have this long to give a new scene its camera, or to swap one for another.</summary>
    private const int MaxFramesWithoutCamera = 30;

    private Scene? scene;
    private int framesWithoutCamera;

    public static void CheckProgram(GameProgram game)
    {
        if (game.Scenes.Length == 0)
            throw new GameException("game.asset names no scene to start with: its \"scenes\" needs one from the program's folders.");
        if (!game.Development)
            Log.Info("Only errors are logged, since game.asset doesn't have \"development\": true.");
    }

    // Only a warning: a scene with a SceneDriver is played without scripts on purpose.
    public static void CheckFirstScene()
    {
        if (Brennik.GameRoot.Instance == null)
            Log.Warning($"No script will run: the first scene '{Scenes.Active.Name}' has no active object with the component Brennik.GameRoot.");
    }

    /// <summary>Call it after each frame.</summary>
    public void CheckCamera()
    {
        if (scene != Scenes.Active)
            (scene, framesWithoutCamera) = (Scenes.Active, 0);
        // A scene that has had one may do without for a while, as under a full-screen page.
        if (Camera.Main != null)
            framesWithoutCamera = MaxFramesWithoutCamera;
        if (framesWithoutCamera == MaxFramesWithoutCamera || ++framesWithoutCamera != MaxFramesWithoutCamera)
            return;
        if (Array.Exists(scene.Roots, static root => root.GetComponentInChildren<Renderer>() is MeshRenderer or SkinnedMeshRenderer))
            Log.Warning($"The scene '{scene.Name}' has models, but there is no enabled Camera with the tag \"{Camera.MainTag}\" to draw them.");
    }
}
