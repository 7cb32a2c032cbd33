using System.Text;

namespace Brennik;

/// <summary>Polls the update server's build stamp, which tells a developer that a newer build is available.</summary>
internal sealed class BuildStampPoll
{
    private const float Interval = 10f; // seconds of real time
    private const int MaxStampLength = 64;

    private string url = "";
    private bool isRequesting;

    /// <summary>The real time of the next poll; 0 if none is scheduled.</summary>
    private float nextReqBuildTime;

    /// <summary>The last valid response.</summary>
    public string BuildTime { get; private set; } = "";

    /// <summary>The first stamp seen, which is that of the build in use.</summary>
    public string CurUseSvnTime { get; private set; } = "";

    public string NewSvnTime { get; private set; } = "";

    public void Start(string updateUrl)
    {
        url = DeveloperRequests.Join(updateUrl, "auto_build_time.txt");
        RequestBuildTime();
    }

    public void Update()
    {
        if (nextReqBuildTime > 0f && Time.RealNow > nextReqBuildTime)
            RequestBuildTime();
    }

    private void RequestBuildTime()
    {
        nextReqBuildTime = 0f;
        if (isRequesting)
            return;
        isRequesting = true;
        DeveloperRequests.Get(url, Accept);
    }

    /// <summary>An empty response ends the polling. A failure or an error page is not a stamp, and is tried again.</summary>
    private void Accept(byte[]? content)
    {
        isRequesting = false;
        if (content is [])
            return;
        nextReqBuildTime = Time.RealNow + Interval;
        var text = Encoding.UTF8.GetString(content ?? []).Trim();
        var stamp = text.Split(',')[0].Trim();
        if (stamp.Length is 0 or > MaxStampLength || stamp.Any(static character => character is < ' ' or '<' or '\ufffd'))
            return;
        BuildTime = text.Split('\n')[0];
        NewSvnTime = stamp;
        if (CurUseSvnTime.Length == 0)
            CurUseSvnTime = stamp;
    }
}
