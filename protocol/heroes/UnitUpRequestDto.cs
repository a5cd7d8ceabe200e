namespace Korvo.Remote;

/// <summary>Invites a hero, or buys levels, a star or a rarity for him.</summary>
public sealed class UnitUpRequestDto : RemoteRequest
{
    public const string LEVEL_UP_CMD_EVENT = "levelup";
    public const string STAR_UP_CMD_EVENT = "starup";
    public const string RARITY_UP_CMD_EVENT = "rarityup";

    public string UnitId;

    /// <summary>The level, star or rarity that the hero is to reach.</summary>
    public int Level;
    public string EventCmd;
}

/// <summary>Requests a preview of a hero at a higher level or rarity.</summary>
public sealed class CharacterGetLevelUpDataRequest : RemoteRequest
{
    public string Uid;
    public int NextLevel;
}

/// <summary>Requests the price of as many levels as the player can pay now, up to ten.</summary>
public sealed class CharacterGetLevelsUpCostRequest : RemoteRequest
{
    public string UnitId;
    public int CurrentLevel;
}

public sealed class UnitLevelUpTenOrLessModel : RemoteModel
{
    public List<ShortItemDto> TotalCost;

    /// <summary>The level that the hero would reach, in spite of the name.</summary>
    public int TotalLevels;
}

public sealed class NextLevelDataResponse : RemoteModel;
