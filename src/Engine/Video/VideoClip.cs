namespace Engine;

/// <summary>An MP4 or WebM file held in memory; it is only decoded when a <see cref="VideoPlayer"/> plays it.</summary>
[ScriptType("Engine.Video.VideoClip")]
public sealed class VideoClip : EngineObject
{
    /// <param name="name">The clip's name.</param>
    /// <param name="file">Taken over, not copied.</param>
    public VideoClip(string name, byte[] file)
    {
        Name = name;
        File = file;
    }

    internal byte[] File { get; }
}
