/*
 * Selects a recorded command's operation and, with it, the meaning of its shared fields.
 */
namespace Engine;

internal enum CommandKind : byte
{
    /// <summary>
    /// Id holds the mip level for SetTarget but the pass for Blit.
    /// </summary>
    SetTarget, Clear, AcquireTarget, ReleaseTarget, Blit, SetGlobalValue, SetGlobalTexture, SetGlobalVectors, SetGlobalMatrices,
    SetKeyword, SetView, SetViewport, SetScissor, EndScissor, InvertCulling, DrawMesh, BeginGroup, EndGroup,
    SetComputeValue, SetComputeTexture, SetComputeVectors, SetComputeMatrices, Dispatch, DispatchIndirect,
    DrawIndirect, CopyTexture, SetCounter, CopyCounter, RequestReadback,
}
