namespace SrpEngine;

/// <summary>Remembers the names of objects, since reading one can be slow.</summary>
public sealed class ObjectNames : Singleton<ObjectNames>
{
    public const int MAX_SLOT_SIZE = 8192;

    private readonly Dictionary<int, int> slotIndexDic = new(MAX_SLOT_SIZE);
    private readonly string[] nameSlots = new string[MAX_SLOT_SIZE];
    private int curSlotIndex;

    /// <summary>The name that the object had when it was first asked for, or last set here.</summary>
    public string GetObjectName(EngineObject obj)
    {
        if (slotIndexDic.TryGetValue(obj.InstanceId, out var slot))
            return nameSlots[slot];
        // Once all slots are taken, the cache starts over.
        if (curSlotIndex == MAX_SLOT_SIZE)
        {
            slotIndexDic.Clear();
            curSlotIndex = 0;
        }
        slotIndexDic[obj.InstanceId] = curSlotIndex;
        return nameSlots[curSlotIndex++] = obj.Name;
    }

    public void SetObjectName(EngineObject obj, string name)
    {
        if (slotIndexDic.TryGetValue(obj.InstanceId, out var slot))
            nameSlots[slot] = name;
        obj.Name = name;
    }
}
