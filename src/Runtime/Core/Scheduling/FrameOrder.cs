namespace Brennik;

/// <summary>The execution order within each phase of a frame; all other components are 0 and run in order of creation.</summary>
public static class FrameOrder
{
    public const int Scheduler = -500;
    public const int RenderHost = -400;
    public const int SdkScheduler = -300;
    public const int GameRoot = -200;
    public const int LuaLooper = -100;

    /// <summary>Before the riders, since a model that hovers gets its height in the same phase.</summary>
    public const int Movement = -20;

    /// <summary>Before the weapons and effects that follow a rider in the same phase.</summary>
    public const int Rider = -10;

    /// <summary>After whatever moves the followed actor in the same phase, or the camera would lag a frame behind it.</summary>
    public const int CameraRig = 100;

    public const int CameraShake = 110;

    /// <summary>After the camera, or they would be beside their targets whenever it moves.</summary>
    public const int ScreenFollowers = 120;

    /// <summary>After their objects and the camera that they are culled against have moved.</summary>
    public const int BlobShadows = 200;

    public const int BlobShadowBatches = 210;
    public const int EventDispatcher = 1000;
}
