/// <summary>An operation that runs when a cut-scene's timeline reaches its time.</summary>
[Saved, ScriptOpen]
public struct FrameOpera
{
    /// <summary>Seconds from the start of the timeline.</summary>
    public double frame;

    public FrameOperaType operaType;

    /// <summary>The speed, code, final scale or command; see <see cref="FrameOperaType"/>.</summary>
    public float value;

    /// <summary>The seconds that scaling in takes.</summary>
    public float param1;

    /// <summary>The pivot of scaling in, as "x,y,z".</summary>
    public string? param2;

    /// <summary>The minimum scale, or a video's width.</summary>
    public float param3;

    /// <summary>The vertical offset of scaling in, or a video's height.</summary>
    public float param4;

    /// <summary>The seconds for which a button's click effect shows; 0 stands for the default.</summary>
    public float btnEffTime;

    public GameObject? obj;
}
