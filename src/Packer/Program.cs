using Packer;

Packer.Command[] commands = [new PackCommand(), new ServeCommand(), new ChatCommand(), new ServersCommand()];
var command = Array.Find(commands, command => command.Name == args.FirstOrDefault());
if (command is null)
{
    foreach (var known in commands)
        Console.Error.WriteLine($"packer {known.Name} {known.Help}");
    return 2;
}
try
{
    return command.Run(new Arguments(args.AsSpan(1)));
}
catch (Exception e) when (e is PackException or IOException or UnauthorizedAccessException)
{
    foreach (var line in e.Message.Split('\n'))
        Console.Error.WriteLine($"error: {line}");
    return 1;
}
