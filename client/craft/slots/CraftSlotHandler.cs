namespace Korvo.Game.Craft;

using Korvo.Game.DTO;

/// <summary>
/// The running crafts. Views hold the slots and the records of the crafts, so these objects are not replaced until the
/// craft ends.
/// </summary>
public sealed class CraftSlotHandler(CraftSlot.Factory slotFactory)
{
    public event Action OnUpdated;

    /// <summary>The slots of all crafts. Each craft gets a new slot, which is removed when it ends.</summary>
    public readonly List<CraftSlot> CraftSlots = [];

    /// <summary>A copy of the list.</summary>
    public List<CraftSlot> ActiveCraftSlots => [.. CraftSlots];
    public int CountActiveSlots => CraftSlots.Count;

    public bool IsCraftExist(string craftUid) => GetCraftSlot(craftUid) != null;

    public CraftSlot GetCraftSlot(string craftUid) => CraftSlots.Find(slot => slot.CraftUid == craftUid);

    [Unused]
    public CraftSlot GetCraftSlotByResult(string resultTemplate) =>
        CraftSlots.Find(slot => slot.craftItem.MainItemResult.ItemId == resultTemplate);

    public CraftSlot GetCraftSlotByRecipeTemplate(string recipeId) =>
        CraftSlots.Find(slot => slot.craftItem.ItemId == recipeId);

    [Unused]
    public CraftSlot GetCraftSlotByBaseArtifactId(string baseId) =>
        CraftSlots.Find(slot => slot.craftItem.MainItemResult is ItemArtifact gear && gear.BaseId == baseId);

    public void AddCraft(CraftDto craftData, CraftItem craftItem)
    {
        GetAvailableSlot().SetCraftData(craftItem, craftData);
        OnUpdated?.Invoke();
    }

    public void UpdateCraft(CraftDto craftData, int efficiency)
    {
        var slot = GetCraftSlot(craftData.Uid);
        if (slot == null)
            return;

        slot.craftItem.BuildingEfficiency = efficiency;
        slot.craftProgressData.UpdateData(craftData);
        OnUpdated?.Invoke();
    }

    /// <summary>Updates the progress of several crafts, but not the efficiency of their buildings.</summary>
    public void UpdateCraft(List<CraftDto> craftDatas)
    {
        foreach (var craft in craftDatas)
            GetCraftSlot(craft.Uid)?.craftProgressData.UpdateData(craft);
        OnUpdated?.Invoke();
    }

    public void UpdateBuildingEfficiency(string houseType, int efficiency)
    {
        var slots = CraftSlots.FindAll(slot => slot.craftProgressData.HouseType == houseType);
        foreach (var slot in slots)
            slot.craftItem.BuildingEfficiency = efficiency;
        if (slots.Count > 0)
            OnUpdated?.Invoke();
    }

    public void RemoveCraft(string craftUid)
    {
        if (CraftSlots.Remove(GetCraftSlot(craftUid)))
            OnUpdated?.Invoke();
    }

    /// <summary>Removes the crafts that the list lacks. Raises no event: PlayerDataUpdateSignal follows.</summary>
    public void RemoveOldCrafts(List<CraftDto> currentCraftList) =>
        CraftSlots.RemoveAll(slot => !currentCraftList.Exists(craft => craft.Uid == slot.CraftUid));

    /// <summary>Creates the slot for a new craft. Old slots are not used again.</summary>
    CraftSlot GetAvailableSlot()
    {
        var slot = slotFactory.Create();
        CraftSlots.Add(slot);
        return slot;
    }
}
