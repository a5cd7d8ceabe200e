namespace Korvo.Remote;

/// <summary>The chest that the clan fills by fighting its boss.</summary>
public sealed class ClanChestModel : RemoteModel
{
    public int ChestLevel;
    public List<ChanceShortItemDto> CurrentChest;
    public List<ChanceShortItemDto> NextChest;

    /// <summary>
    /// The wounds of the boss so far, by the player and by the clan. Then the numbers of wounds at which the current
    /// chest and the previous one are full.
    /// </summary>
    public int PlayerWounds,
        ClanWounds,
        WoundsToNextChest,
        CurrentChestWounds;
    public bool WasInBattle;
    public bool CanCollectChest;
    public List<ShortItemDto> Price;

    /// <summary>When the next boss arrives, in Unix seconds.</summary>
    public long NextResetTime;

    /// <summary>The chest of the last boss, which the player can collect now; 0 without one.</summary>
    public int PreviousChestLevel;
    public string BossVisualId;
}

public sealed class ClanChestLootModel : RemoteModel
{
    public List<InventoryItemDto> ClanChestLoot;
}
