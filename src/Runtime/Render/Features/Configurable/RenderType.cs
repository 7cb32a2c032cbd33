namespace SrpEngine;

/// <summary>Where a <see cref="ScriptableRenderFeature"/> draws: into a named texture, or over the camera's image.</summary>
public enum RenderType { GenerateRT, ProcessIRT }
