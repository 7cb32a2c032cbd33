namespace SrpEngine;

/// <summary>What is measured while the game runs.</summary>
[Saved]
public sealed class PipelineAnalyzeSetting
{
    /// <summary>The finest samples that are taken, see <see cref="ProfilingLevel"/>; 0 for null.</summary>
    public int profillingLevel;
    public LuaMemorySetting luaMemorySetting = new();
    public RendererProfilerSetting rendererProfilerSetting = new();

    [Saved]
    public sealed class LuaMemorySetting
    {
        public int runCount = 100;
        public MinMaxFloat precisionRange = new(1000f, 100000f);
        public MinMaxFloat memoryRange = new(8f, 512f);
    }

    [Saved]
    public sealed class RendererProfilerSetting
    {
        public bool openProfiler;
        public int screenTile = 8;

        /// <summary>Seconds from the end of one run to the start of the next.</summary>
        public float timeInterval = 1f;
    }
}
