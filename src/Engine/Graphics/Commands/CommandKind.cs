namespace Engine;

internal enum CommandKind : byte
{
    SetTarget, Clear, TakeTarget, ReleaseTarget, Blit, SetGlobalValue, SetGlobalTexture, SetGlobalVectors, SetGlobalMatrices,
    SwitchKeyword, SetView, SetViewport, SetScissor, EndScissor, InvertCulling, DrawMesh, BeginGroup, EndGroup,
    SetComputeValue, SetComputeTexture, SetComputeVectors, SetComputeMatrices, Dispatch,
}
