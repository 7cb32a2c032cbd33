using SrpEngine;

/// <summary>The quality settings of lens flares.</summary>
public class LensFare : BaseFeatureSetting;
