namespace Korvo.Game.Player;

/// <summary>Where a worker works.</summary>
public sealed class WorkerSlotData
{
    /// <summary>Empty, or null, while the worker is free.</summary>
    public string BuildingType { get; private set; }
    public int SlotIndex { get; private set; }

    public void SetBuilding(string buildingType, int slotIndex) => (BuildingType, SlotIndex) = (buildingType, slotIndex);
}
