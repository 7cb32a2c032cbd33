namespace Brennik;

// The hot-fix query, once in the life of the process.
public sealed partial class GameRoot
{
    private const int FramesBeforeQuery = 30;

    private bool startFixRequest;
    private int countDown;

    /// <summary>What this process knows of a hot fix.</summary>
    [OutlivesRestart] internal static HotFix Fix { get; set; } = new();

    /// <summary>The address at which the root would ask for a fix now.</summary>
    [ScriptMember] public static string GetFixQueryUrl() => HotFix.GetFixQueryUrl();

    private void ArmFixCountdown()
    {
        startFixRequest = true;
        countDown = FramesBeforeQuery;
    }

    private void CountDownToFix()
    {
        if (!startFixRequest || countDown-- > 1)
            return;
        startFixRequest = false;
        try
        {
            Fix.SendFixRequest();
        }
        catch (Exception e)
        {
            Log.Warning($"The query for a hot fix could not be sent: {e.Message}");
        }
    }
}
