namespace SrpEngine;

/// <summary>What steps and features need of a camera.</summary>
[Flags]
public enum AttributeFlag
{
    None = 0,

    /// <summary>The camera draws into an intermediate texture, so that its colour can be sampled.</summary>
    Intermediate = 1,

    /// <summary>The depth of the opaque scene as a texture; asks for <see cref="Intermediate"/> too.</summary>
    DepthMap = 2,

    /// <summary>Only one feature of this type runs at each pass event.</summary>
    SingleInPassEvent = 4,

    /// <summary>A second depth texture that holds transparent objects too; asks for <see cref="Intermediate"/> as well.</summary>
    IncludeTransparentDepthMap = 8,

    /// <summary>The depth texture has to be there before the opaque objects are drawn.</summary>
    ExpensivePreDepthMap = 16,

    AnyDepth = DepthMap | IncludeTransparentDepthMap | ExpensivePreDepthMap,
}
