namespace Korvo.Game.Player;

using Korvo.Game.Craft;

/// <summary>The building and the craft slot where a worker works.</summary>
public sealed class WorkerSlotData
{
    public string BuildingName = "";

    /// <summary>The type of the building. Empty or null while the worker is free.</summary>
    public string BuildingType { get; private set; }
    public int SlotIndex { get; private set; }
    public CraftSlot CraftSlot { get; private set; }

    [Unused]
    public bool IsInSlot => CraftSlot != null;
    public bool IsBusy => CraftSlot?.IsCaftExist ?? false;
    public bool IsCraftInProcess => CraftSlot?.IsCraftInProcess ?? false;

    [Unused]
    public bool IsCanTakeCraft => CraftSlot?.IsCanTakeResult ?? false;
    public int CraftTime => CraftSlot?.ElapsedSeconds ?? 0;

    public void SetBuilding(string buildingType, int slotIndex)
    {
        BuildingType = buildingType;
        SlotIndex = slotIndex;
        // Both belonged to the previous building.
        CraftSlot = null;
        BuildingName = "";
    }

    [Unused]
    public void SetCraftSlot(CraftSlot craftSlot, string buildingName)
    {
        CraftSlot = craftSlot;
        BuildingName = buildingName;
    }
}
