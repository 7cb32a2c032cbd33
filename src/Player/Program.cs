using Player;

try
{
    var options = Options.Parse(args);
    if (options.WantsHelp)
    {
        Console.WriteLine(Options.Help);
        return 0;
    }
    StartupProfile.Start(options.Data);
    using var session = new Session(options);
    return session.Run();
}
catch (Exception e) when (e is ArgumentException or DisplayException or GameException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
