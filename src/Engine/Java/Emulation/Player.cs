namespace Engine.JavaEmulation;

/// <summary>Holds the activity that the program runs in.</summary>
[JavaName("com.brennik.player.Player")]
internal static class Player
{
    public static readonly Activity currentActivity = new();
}
