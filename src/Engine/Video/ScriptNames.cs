using Engine;

// The delegate constructors of the video player's events.
[assembly: ScriptForeignType(typeof(Action<VideoPlayer>), "Engine.Video.VideoPlayer.EventHandler")]
[assembly: ScriptForeignType(typeof(Action<VideoPlayer, long>), "Engine.Video.VideoPlayer.FrameReadyHandler")]
[assembly: ScriptForeignType(typeof(Action<VideoPlayer, string>), "Engine.Video.VideoPlayer.ErrorHandler")]
