namespace Korvo.MiniGame;

/// <summary>The forge games that the player may play now.</summary>
public sealed class MinigameStartModel
{
    public List<MinigameModel> Minigames;
}

public sealed class MinigameModel
{
    public string Uuid;

    /// <summary>The recipe that it is for.</summary>
    public string TemplateId;
    public ShortItemDto BaseQuality;

    /// <summary>What may come out, one item for each rarity.</summary>
    public List<ShortItemDto> Items;
}

/// <summary>Reports how a forge game went; without a result, that it was given up.</summary>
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
