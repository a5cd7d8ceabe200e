namespace Korvo.Remote;

/// <summary>The chest that the clan fills by fighting its boss.</summary>
public sealed class ClanChestModel : RemoteModel
{
    public int ChestLevel;
    public List<ChanceShortItemDto> CurrentChest;
    public List<ChanceShortItemDto> NextChest;

    /// <summary>The damage done to the boss.</summary>
    public int PlayerWounds,
        ClanWounds,
        WoundsToNextChest,
        CurrentChestWounds;
    public bool WasInBattle;
    public bool CanCollectChest;
    public List<ShortItemDto> Price;
    public long NextResetTime;
    public int PreviousChestLevel;
    public string BossVisualId;
}

public sealed class ClanChestLootModel : RemoteModel
{
    public List<InventoryItemDto> ClanChestLoot;
}
