/// <summary>What a timed operation of a cut-scene does.</summary>
public enum FrameOperaType
{
    /// <summary>Sets the timeline's speed; 0 holds it.</summary>
    Time = 0,

    /// <summary>Passes a code to the scripts.</summary>
    CallBack = 1,

    /// <summary>Names a button whose click sets the timeline's speed.</summary>
    ButtonTime = 2,

    /// <summary>Activates an object if the value is 1, and deactivates it otherwise.</summary>
    ActiveChange = 3,

    /// <summary>Scales an object in about a pivot.</summary>
    ControlSize = 4,

    /// <summary>Commands a video player: 1 starts it, 2 pauses, 3 resumes, anything else stops.</summary>
    Video = 5,
}
