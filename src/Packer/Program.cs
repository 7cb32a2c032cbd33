using Packer;

Packer.Command[] commands = [new PackCommand(), new WatchCommand(), new ServeCommand(), new ChatCommand(), new ServersCommand()];
var command = Array.Find(commands, command => command.Name == args.FirstOrDefault());
if (command is null)
{
    foreach (var known in commands)
        Console.Error.WriteLine($"packer {known.Name} {known.Help}");
    return 2;
}
return Packer.Command.Attempt(() => command.Run(new Arguments(args.AsSpan(1))));
