using Benchmarks;

GroundRays.Run();
ScriptCalls.Run();
Display.Open("Bench", 1334, 768, offscreen: true);
CrowdedScene.Run();
AssetLoading.Run();
Display.Close();
