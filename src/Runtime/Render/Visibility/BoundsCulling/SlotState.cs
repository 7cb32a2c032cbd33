namespace SrpEngine.Modules;

/// <summary>Where a culling slot is in its cycle.</summary>
internal enum SlotState
{
    Free = 0,
    Using = 1,

    /// <summary>Copied into the job list and waiting for the job's result.</summary>
    CullJobing = 2,
}
