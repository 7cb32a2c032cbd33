using SrpEngine.WebGL;

namespace Brennik;

// What the root does in each frame, and what it passes on to the scripts.
public sealed partial class GameRoot
{
    protected override void OnFrame()
    {
        CountDownToFix();
        LuaState?.CollectReleased();
        ReferenceDict.Update();
        FontTextureReBuild.Instance.Update();
        MaterialMgr.Instance.Update();
        RuntimeGUIMgr.Instance.Update();
        DownloadBufferMgr.Update();
        ShaderWarmup.Update();
    }

    protected override void OnGui()
    {
        if (DownloadBufferMgr.IsDebug)
            DownloadBufferMgr.OnGUI();

        // The scripts drive the developer tools themselves, but the login comes before them, and after a failed start nobody else does.
        if (!HasEnteredPlay || HasStartFailed)
            RuntimeGUIMgr.Instance.Draw();
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (LuaState is not null)
            gameFocus?.Call(focused);
    }

    protected override void OnPauseChanged(bool paused)
    {
        if (LuaState is not null)
            gamePause?.Call(paused);
    }

    protected override void OnQuit()
    {
        RuntimeGUIMgr.Instance.OnApplicationQuit();
        SrpEngine.Modules.NetConnection.EndAll();
        // What goes with the scenes calls no script any more, such as a list whose drag ends: their world is gone.
        LuaState?.IsPaused = true;
    }

    private void OnLowMemory()
    {
        if (LuaState is not null)
        {
            Events.Try(() => Collectgarbage("collect"));
            LuaState.CollectReleased();
        }
        GC.Collect();
    }
}
