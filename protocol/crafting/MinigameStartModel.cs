namespace Korvo.MiniGame;

/// <summary>The items that the player can forge by hand now.</summary>
public sealed class MinigameStartModel
{
    public List<MinigameModel> Minigames;
}

public sealed class MinigameModel
{
    public string Uuid;

    /// <summary>The recipe of the item.</summary>
    public string TemplateId;
    public ShortItemDto BaseQuality;

    /// <summary>The possible results: the item in each rarity that can be reached.</summary>
    public List<ShortItemDto> Items;
}

/// <summary>Ends a forge game. The result is the id of the forged item, or null if the player has given up.</summary>
public sealed class MiniGameResultModel : RemoteRequest
{
    public string Uuid;
    public string Result;
    public List<string> ItemUIDs;
}

public sealed class MinigameCollectResultModel : RemoteModel
{
    public List<InventoryItemDto> Reward;
}
