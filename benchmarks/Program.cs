using Benchmarks;

Log.Filter = LogKind.Warning;
Report.Begin();
ProgramStart.Run(program: args[0], package: args[1]);
ScriptCalls.Run();
GroundRays.Run();
PooledSpawns.Run();
MessageReading.Run();
Display.Open("Bench", 1334, 768, offscreen: true);
CrowdedScene.Run();
AssetLoading.Run();
Display.Close();
