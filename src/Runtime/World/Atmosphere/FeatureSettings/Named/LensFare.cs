using SrpEngine;

/// <summary>The quality settings of lens flares.</summary>
[Saved]
public class LensFare : BaseFeatureSetting;
