namespace Brennik;

/// <summary>Gives each module its logger and decides where log lines go.</summary>
[OutlivesRestart]
public static class LogSystem
{
    private static readonly LogDestination Destination = new();
    private static readonly Dictionary<string, Logger> Loggers = new(StringComparer.Ordinal);

    private static int logFlag;

    /// <summary>The one logger of that name; thread-safe.</summary>
    public static Logger GetLogger(string moduleName)
    {
        lock (Loggers)
        {
            if (!Loggers.TryGetValue(moduleName, out var logger))
            {
                logger = new Logger(Destination, moduleName);
                Loggers.Add(moduleName, logger);
            }
            return logger;
        }
    }

    public static void AddAppender(ILogAppender appender) => Destination.AddAppender(appender);

    /// <returns>Whether the appender was there.</returns>
    public static bool RemoveAppender(ILogAppender appender) => Destination.RemoveAppender(appender);

    public static void ClearAppenders() => Destination.ClearAppenders();

    /// <summary>Whether this activity is to be logged; nothing is at the start.</summary>
    public static bool IsLogAct(LogActType type) => (logFlag & (1 << (int)type)) != 0;

    public static void SetLogAct(LogActType type, bool on)
    {
        if (on)
            logFlag |= 1 << (int)type;
        else
            logFlag &= ~(1 << (int)type);
    }

    public static void UnActAllLog() => logFlag = 0;
}
